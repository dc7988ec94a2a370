// The regenerator keeps a change's cost that of its neighbours: it remembers who was ever seen reading a datum, asks
// only those (and whatever was touched in the transaction) for their calculators, and runs what the changes reach.
#include "ZundModel/Regeneration.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <deque>
#include <limits>
#include <map>
#include <memory_resource>
#include <optional>
#include <unordered_map>
#include <unordered_set>

#include "ZundModel/IDocument.h"

using namespace zund;

namespace
{
    constexpr size_t RoomSize = size_t(1) << 18;
    constexpr uint64_t RunsNow = std::numeric_limits<uint64_t>::max(); // ran in the present regeneration: nothing is newer until that ends

    auto& s_CalculatorNames = *new std::unordered_set<std::wstring>();

    struct CalculatorKey
    {
        ElementId Element;
        RegenDataId Output;
        const std::wstring* Name = nullptr; // one text for all equal names
        bool operator==(const CalculatorKey&) const = default;
    };
    struct CalculatorKeyHash
    {
        size_t operator()(const CalculatorKey& key) const
        {
            return std::hash<RegenDataId>()(key.Output) * 31 + std::hash<ElementId>()(key.Element); // few calculators share an output
        }
    };

    // The elements that read one datum; most data have one reader.
    class ReaderList
    {
    public:
        void Add(const ElementId& id)
        {
            if (!m_First.IsValid())
                m_First = id;
            if (m_First == id)
                return;
            if (!m_Others)
                m_Others = std::make_unique<std::vector<ElementId>>();
            if (!m_Others->empty() && m_Others->back() == id)
                return;
            if (m_Others->size() == m_Others->capacity())
            {
                std::sort(m_Others->begin(), m_Others->end());
                m_Others->erase(std::unique(m_Others->begin(), m_Others->end()), m_Others->end());
                m_Others->reserve(2 * m_Others->size() + 2);
            }
            m_Others->push_back(id);
        }
        std::vector<ElementId> Get() const
        {
            std::vector<ElementId> ids{m_First};
            if (m_Others)
                ids.insert(ids.end(), m_Others->begin(), m_Others->end());
            return ids;
        }

    private:
        ElementId m_First;
        std::unique_ptr<std::vector<ElementId>> m_Others; // may repeat some
    };

    struct AskedCalculator
    {
        CalculatorKey Key;
        OwnerPtr<ICalculator> Calculator;
        std::vector<RegenDataId> Inputs;
    };

    struct ReachedElement
    {
        uint64_t TouchedAt = 0;
        bool IsNew = false;
    };

    // What is known until the transaction ends.
    struct TransactionMemory
    {
        explicit TransactionMemory(std::vector<std::byte>& room) : Pool(room.data(), room.size()) {}

        std::pmr::monotonic_buffer_resource Pool; // what belongs together lies together

        std::pmr::unordered_map<RegenDataId, uint64_t> Changes{&Pool};                   // when each datum changed last
        std::pmr::unordered_map<CalculatorKey, uint64_t, CalculatorKeyHash> Runs{&Pool}; // when each calculator ran last
        std::pmr::unordered_map<ElementId, ReachedElement> Reached{&Pool};               // touched, or asked for its calculators
        std::vector<ElementId> ReachedIds;
        std::vector<ElementId> NewIds;

        // Since the last regeneration of all that was due began, each once.
        uint64_t LastBeganAt = 0;
        std::vector<RegenDataId> NewChanges;
        std::vector<ElementId> NewTouches;
        bool IsOnlyNewAsked = false; // what was reached before can't be due

        // Of the regenerations that run.
        std::vector<uint64_t*> PresentRuns;
        std::vector<RegenDataId> PresentChanges;
    };

    struct Memory
    {
        // The readers of a document that was opened. All elements are asked at the first regeneration; and, where calculators were
        // closed then, since moves were pending, again when its transaction is over.
        enum class EnReaders
        {
            Known,
            Unknown,
            AskedOnce
        };

        IDocument* Document = nullptr;
        std::vector<std::byte> Room = std::vector<std::byte>(RoomSize); // for most transactions: large blocks that come and go stir up the heap
        std::optional<TransactionMemory> Transaction{std::in_place, Room};
        uint64_t Clock = 0;
        uint64_t SettledAt = 0; // nothing was due then
        int Depth = 0;          // regenerations that run, one within the other

        // A deleted element may come back by undo, so what it read stays known.
        std::unordered_map<RegenDataId, ReaderList> Readers;
        EnReaders ReadersState = EnReaders::Known;
        bool HaveCalculatorsOpened = false; // in this transaction

        void Change(const RegenDataId& datum)
        {
            uint64_t& changedAt = Transaction->Changes[datum];
            if (changedAt <= Transaction->LastBeganAt)
                Transaction->NewChanges.push_back(datum);
            changedAt = ++Clock;
            if (Depth > 0)
                Transaction->PresentChanges.push_back(datum);
        }

        ReachedElement& Reach(const ElementId& id)
        {
            const auto [position, isFirst] = Transaction->Reached.try_emplace(id);
            if (isFirst)
                Transaction->ReachedIds.push_back(id);
            return position->second;
        }

        void Touch(const ElementId& id, bool isNew)
        {
            ReachedElement& element = Reach(id);
            if (element.TouchedAt <= Transaction->LastBeganAt)
                Transaction->NewTouches.push_back(id);
            element.TouchedAt = ++Clock;
            if (!isNew || element.IsNew)
                return;
            element.IsNew = true;
            Transaction->NewIds.push_back(id);
        }

        // Passes on each of the element's calculators with the data that it reads, which are remembered.
        template <class Action>
        void AskForCalculators(const IElement& element, const Action& take)
        {
            const IElementRegenerationComponent* const component = element.GetElementRegenerationComponent();
            if (component && !component->CanHaveCalculators())
                return;
            const ElementId id = element.GetElementId();
            ICalculatorCollection collection;
            element.CollectCalculators(collection);
            std::vector<RegenDataId> inputs;
            for (OwnerPtr<ICalculator>& calculator : collection.TakeCalculators())
            {
                inputs.clear();
                calculator->ReportInputDataIds(&inputs);
                for (const RegenDataId& input : inputs)
                    if (input.OwnerElementId.IsValid() && input.OwnerElementId != id)
                        Readers[input].Add(id);
                take(calculator, inputs);
            }
        }

        std::vector<AskedCalculator> AskForCalculators(const ElementId& id)
        {
            std::vector<AskedCalculator> asked;
            if (const IElement* const element = Document->GetElement(id))
                AskForCalculators(*element, [&](OwnerPtr<ICalculator>& calculator, std::vector<RegenDataId>& inputs) {
                    const CalculatorKey key{id, calculator->GetRegenDataId(), &*s_CalculatorNames.insert(calculator->GetCalculatorName()).first};
                    asked.push_back({key, std::move(calculator), std::move(inputs)});
                });
            return asked;
        }

        void AskAllElements(bool areReachedAsked)
        {
            for (const IElement* const element : Document->GetAllElements())
                if (!areReachedAsked || !Transaction->Reached.contains(element->GetElementId()))
                    AskForCalculators(*element, [](const OwnerPtr<ICalculator>&, const std::vector<RegenDataId>&) {});
        }
    };

    class ParentCollector final : public IElementParentReporter
    {
    public:
        void ReportWeak(const ElementId& id) override { Ids.push_back(id); }
        void ReportStrong(const ElementId& id) override { Ids.push_back(id); }
        std::vector<ElementId> Ids;
    };

    struct Step
    {
        enum class EnState
        {
            Idle,
            Due,
            Ordered,
            Done // or given up by its element
        };

        CalculatorKey Key;
        OwnerPtr<ICalculator> Calculator;
        std::vector<RegenDataId> Inputs;
        EnState State = EnState::Idle;
        bool IsWanted = true;
        bool IsWaitingForProducers = false;
        size_t NextInput = 0;
        size_t Number = 0;       // in the order in which the steps were made
        size_t Batch = 0;        // the steps that were ordered together
        size_t Position = 0;     // in that order
        size_t KnownReaders = 0; // the steps numbered below took part when its readers were looked for
    };

    // One regeneration.
    class Regeneration
    {
    public:
        explicit Regeneration(Memory& memory)
            : m_Memory(memory), m_SeenChanges(memory.Transaction->PresentChanges.size()), m_SeenNewIds(memory.Transaction->NewIds.size())
        {
            ++memory.Depth;
        }
        ~Regeneration()
        {
            if (--m_Memory.Depth > 0)
                return;
            ++m_Memory.Clock;
            for (uint64_t* const run : m_Memory.Transaction->PresentRuns)
                *run = m_Memory.Clock;
            m_Memory.Transaction->PresentRuns.clear();
            m_Memory.Transaction->PresentChanges.clear();
        }
        Regeneration(const Regeneration&) = delete;
        Regeneration& operator=(const Regeneration&) = delete;

        void RunAllDue()
        {
            TransactionMemory& transaction = *m_Memory.Transaction;
            transaction.LastBeganAt = m_Memory.Clock;
            const std::vector<ElementId> touches = std::exchange(transaction.NewTouches, {});
            const std::vector<RegenDataId> changes = std::exchange(transaction.NewChanges, {});
            const std::vector<ElementId>& ids = std::exchange(transaction.IsOnlyNewAsked, true) ? touches : transaction.ReachedIds;
            for (size_t i = 0; i < ids.size(); ++i)
                Ask(ids[i], true);
            for (const RegenDataId& datum : changes)
                AskReaders(datum, true);
            Run();
        }

        void RunElements(const std::vector<ElementId>& ids)
        {
            for (const ElementId& id : ids)
                Ask(id);
            m_IsClosed = true;
            m_IsAllDue = true;
            std::vector<Step*> others;
            for (Step& step : m_Steps)
                if (step.State == Step::EnState::Idle)
                    others.push_back(&step);
            for (Step* const step : others)
                step->State = Step::EnState::Due;
            m_Due.insert(m_Due.begin(), others.begin(), others.end()); // rings begin at what is due anyway
            Run();
        }

        void RunProducersOf(const RegenDataId& datum)
        {
            m_IsWantedByItself = false;
            std::vector<RegenDataId> wanted{datum};
            while (!wanted.empty())
            {
                const RegenDataId next = wanted.back();
                wanted.pop_back();
                Ask(next.OwnerElementId);
                for (Step* const producer : m_Producers[next])
                {
                    if (std::exchange(producer->IsWanted, true))
                        continue;
                    wanted.insert(wanted.end(), producer->Inputs.begin(), producer->Inputs.end());
                    if (IsDue(producer->Key, producer->Inputs))
                        MakeDue(*producer);
                }
            }
            m_IsClosed = true;
            Run();
        }

    private:
        struct Answer
        {
            uint64_t At = 0;
            bool IsLeftOut = false;
            std::vector<Step*> Steps;
        };

        bool IsDue(const CalculatorKey& key, const std::vector<RegenDataId>& inputs) const
        {
            const auto run = m_Memory.Transaction->Runs.find(key);
            const uint64_t lastRun = run == m_Memory.Transaction->Runs.end() ? 0 : run->second;
            if (lastRun == 0)
            {
                const auto reached = m_Memory.Transaction->Reached.find(key.Element);
                if (reached != m_Memory.Transaction->Reached.end() && reached->second.IsNew)
                    return true;
            }
            return std::any_of(inputs.begin(), inputs.end(), [&](const RegenDataId& input) {
                const auto change = m_Memory.Transaction->Changes.find(input);
                return change != m_Memory.Transaction->Changes.end() && change->second > lastRun && input != key.Output;
            });
        }

        void MakeDue(Step& step)
        {
            if (step.State != Step::EnState::Idle || !step.IsWanted)
                return;
            step.State = Step::EnState::Due;
            m_Due.push_back(&step);
        }

        // Takes the element's present calculators, unless it is unchanged since it was asked. An element of which nothing is due
        // can be left out until a change reaches it: most of a large transaction is in that state after its first regeneration.
        // Lists of ids may grow meanwhile, so theirs are copied.
        void Ask(ElementId id, bool isOnlyIfDue = false)
        {
            if (m_IsClosed && !m_Answers.contains(id))
                return;
            Answer& answer = m_Answers[id];
            const bool isUnchanged = answer.At > m_Memory.Reach(id).TouchedAt;
            if (isUnchanged && (isOnlyIfDue || !answer.IsLeftOut))
                return;
            answer.At = ++m_Memory.Clock;
            std::vector<AskedCalculator> calculators = m_Memory.AskForCalculators(id);
            const auto isDue = [this](const AskedCalculator& asked) { return IsDue(asked.Key, asked.Inputs); };
            answer.IsLeftOut = isOnlyIfDue && answer.Steps.empty() && std::none_of(calculators.begin(), calculators.end(), isDue);
            if (answer.IsLeftOut)
                return;
            const std::vector<Step*> formerSteps = std::exchange(answer.Steps, {});
            for (AskedCalculator& asked : calculators)
            {
                Step& step = m_Steps.emplace_back();
                step.Number = m_Steps.size() - 1;
                step.Key = asked.Key;
                step.Calculator = std::move(asked.Calculator);
                step.Inputs = std::move(asked.Inputs);
                step.IsWanted = m_IsWantedByItself;
                answer.Steps.push_back(&step);

                const auto run = m_Memory.Transaction->Runs.find(step.Key);
                if (run != m_Memory.Transaction->Runs.end() && run->second == RunsNow)
                {
                    step.State = Step::EnState::Done;
                    continue;
                }
                for (const RegenDataId& input : step.Inputs)
                    if (input != step.Key.Output)
                        m_Readers[input].push_back(&step);
                m_Producers[step.Key.Output].push_back(&step);

                const auto former = std::find_if(formerSteps.begin(), formerSteps.end(), [&](const Step* other) { return other->Key == step.Key; });
                const bool wasDue = former != formerSteps.end() && ((*former)->State == Step::EnState::Due || (*former)->State == Step::EnState::Ordered);
                if (former != formerSteps.end())
                    step.IsWanted = (*former)->IsWanted;
                if (wasDue || m_IsAllDue || IsDue(step.Key, step.Inputs))
                    MakeDue(step);
            }
            for (Step* const former : formerSteps)
                former->State = Step::EnState::Done;
        }

        void AskReaders(RegenDataId datum, bool areOnlyIfDue = false)
        {
            Ask(datum.OwnerElementId, areOnlyIfDue);
            const auto readers = m_Memory.Readers.find(datum);
            if (readers != m_Memory.Readers.end())
                for (const ElementId& id : readers->second.Get())
                    Ask(id, areOnlyIfDue);
            if (m_Memory.ReadersState == Memory::EnReaders::Known || m_IsClosed || !m_AskedNeighbours.insert(datum.OwnerElementId).second)
                return;
            const IElement* const element = m_Memory.Document->GetElement(datum.OwnerElementId);
            if (!element)
                return;
            ParentCollector neighbours;
            element->ReportParents(neighbours);
            for (const ElementId& id : neighbours.Ids)
                Ask(id);
        }

        void Run()
        {
            OrderDueSteps();
            for (size_t next = 0; next < m_Order.size(); ++next)
                if (m_Order[next]->State == Step::EnState::Ordered)
                    RunAfterProducers(*m_Order[next]);
        }

        // Orders what is due together with all that its outputs reach: producers first. A ring begins where a change came in.
        //
        // An example: a beam ends at a column, and the column ends below the beam, so each reads what the other writes. The column's
        // foot is moved, and the column is due. It comes first; the beam reads it and comes second; the column reads the beam, but has
        // its place already: there the ring is cut. So the column runs by the beam as it was, then the beam by the new column, and
        // neither runs again. Had the beam been changed, it would run first.
        void OrderDueSteps()
        {
            struct Visit
            {
                Step* Visited;
                const std::pmr::vector<Step*>* Readers;
                size_t NextReader;
            };
            std::vector<Visit> visits;
            std::vector<Step*> readersFirst;
            const auto enter = [&](Step& step) {
                step.State = Step::EnState::Ordered;
                AskReaders(step.Key.Output);
                visits.push_back({&step, &m_Readers[step.Key.Output], 0});
            };
            while (!m_Due.empty())
            {
                Step* const start = m_Due.back();
                m_Due.pop_back();
                if (start->State != Step::EnState::Due)
                    continue;
                enter(*start);
                while (!visits.empty())
                {
                    Visit& visit = visits.back();
                    if (visit.NextReader == visit.Readers->size())
                    {
                        visit.Visited->KnownReaders = m_Steps.size();
                        readersFirst.push_back(visit.Visited);
                        visits.pop_back();
                        continue;
                    }
                    Step* const reader = (*visit.Readers)[visit.NextReader++];
                    if (reader->IsWanted && (reader->State == Step::EnState::Idle || reader->State == Step::EnState::Due))
                        enter(*reader);
                }
            }
            ++m_LastBatch;
            for (auto step = readersFirst.rbegin(); step != readersFirst.rend(); ++step)
            {
                (*step)->Batch = m_LastBatch;
                (*step)->Position = m_Order.size();
                m_Order.push_back(*step);
            }
        }

        // The next producer of one of the step's inputs that must still run; null when there is none.
        Step* FindWaitingProducer(Step& step)
        {
            for (; step.NextInput < step.Inputs.size(); ++step.NextInput)
            {
                const auto producers = m_Producers.find(step.Inputs[step.NextInput]);
                if (producers == m_Producers.end())
                    continue;
                for (Step* const producer : producers->second)
                {
                    const bool wasPutLater = producer->Batch == step.Batch && producer->Position >= step.Position && producer->KnownReaders > step.Number;
                    const bool closesRing = producer->IsWaitingForProducers || wasPutLater;
                    if (producer->State == Step::EnState::Ordered && !closesRing)
                        return producer;
                }
            }
            return nullptr;
        }

        void RunAfterProducers(Step& wanted)
        {
            std::vector<Step*> waiting{&wanted};
            while (!waiting.empty())
            {
                Step& step = *waiting.back();
                step.IsWaitingForProducers = true;
                if (Step* const producer = FindWaitingProducer(step))
                {
                    waiting.push_back(producer);
                    continue;
                }
                waiting.pop_back();
                step.IsWaitingForProducers = false;
                if (step.State == Step::EnState::Ordered)
                    Execute(step);
            }
        }

        void Execute(Step& step)
        {
            step.State = Step::EnState::Done;
            uint64_t& lastRun = m_Memory.Transaction->Runs[step.Key];
            if (lastRun == RunsNow || !m_Memory.Document->GetElement(step.Key.Element))
                return;
            lastRun = RunsNow;
            m_Memory.Transaction->PresentRuns.push_back(&lastRun);
            step.Calculator->Execute();
            m_Memory.Change(step.Key.Output);
            TakeInWhatCame(step.Key.Output);
        }

        // Marks and new elements that a calculator brought.
        void TakeInWhatCame(const RegenDataId& output)
        {
            for (; m_SeenNewIds < m_Memory.Transaction->NewIds.size(); ++m_SeenNewIds)
                Ask(m_Memory.Transaction->NewIds[m_SeenNewIds]);
            for (; m_SeenChanges < m_Memory.Transaction->PresentChanges.size(); ++m_SeenChanges)
            {
                const RegenDataId datum = m_Memory.Transaction->PresentChanges[m_SeenChanges];
                if (datum != output) // its readers were asked when the order was made
                    AskReaders(datum);
                const auto readers = m_Readers.find(datum);
                if (readers == m_Readers.end())
                    continue;
                for (Step* const reader : readers->second)
                    MakeDue(*reader);
            }
            OrderDueSteps();
        }

        std::array<std::byte, 8192> m_FirstOfPool; // small regenerations need no more
        std::pmr::monotonic_buffer_resource m_Pool{m_FirstOfPool.data(), m_FirstOfPool.size()};

        Memory& m_Memory;
        size_t m_SeenChanges;
        size_t m_SeenNewIds;
        bool m_IsClosed = false;        // no further elements take part
        bool m_IsAllDue = false;        // marked or not
        bool m_IsWantedByItself = true; // else only what was chosen runs
        std::pmr::deque<Step> m_Steps{&m_Pool};
        std::pmr::unordered_map<ElementId, Answer> m_Answers{&m_Pool};
        std::pmr::unordered_set<ElementId> m_AskedNeighbours{&m_Pool};
        std::pmr::unordered_map<RegenDataId, std::pmr::vector<Step*>> m_Readers{&m_Pool};
        std::pmr::unordered_map<RegenDataId, std::pmr::vector<Step*>> m_Producers{&m_Pool};
        std::vector<Step*> m_Due;
        std::vector<Step*> m_Order;
        size_t m_LastBatch = 0;
    };
} // namespace

int IRegeneratorDataIdCreator::CreateRegenDataId(const std::wstring& kindName, const std::wstring& className)
{
    static auto& numbers = *new std::map<std::pair<std::wstring, std::wstring>, int>();
    return numbers.try_emplace({kindName, className}, static_cast<int>(numbers.size())).first->second;
}

struct IRegenerator::State : Memory
{
    bool IsRegenerationWanted = false; // a calculator asked for it
    std::vector<RegenDataId> Marks;
    std::vector<RegenDataId> PlatformMarks;
};

IRegenerator::IRegenerator(IDocument* document) : m_State(std::make_unique<State>())
{
    m_State->Document = document;
}

IRegenerator::~IRegenerator() = default;

bool IRegenerator::MarkRegenDataId(const RegenDataId& id)
{
    if (!id.OwnerElementId.IsValid())
        return false;
    m_State->Marks.push_back(id);
    m_State->Change(id);
    return true;
}

void IRegenerator::MarkByPlatform(const RegenDataId& id)
{
    if (!id.OwnerElementId.IsValid())
        return;
    m_State->PlatformMarks.push_back(id);
    m_State->Change(id);
}

void IRegenerator::Regenerate()
{
    if (IsRegenerating())
    {
        m_State->IsRegenerationWanted = true; // joins the one that runs, or follows it
        return;
    }
    if (m_State->ReadersState == Memory::EnReaders::Unknown)
    {
        m_State->AskAllElements(true); // the regeneration begins with asking those that were reached
        m_State->ReadersState = Memory::EnReaders::AskedOnce;
    }
    Regeneration(*m_State).RunAllDue();
    m_State->IsRegenerationWanted = false;
    m_State->SettledAt = m_State->Clock;
}

void IRegenerator::RegenerateChanges()
{
    if (m_State->SettledAt != m_State->Clock || m_State->ReadersState == Memory::EnReaders::Unknown)
        Regenerate();
}

void IRegenerator::RegenerateElement(const ElementId& id)
{
    RegenerateElements({id});
}

void IRegenerator::RegenerateElements(const std::vector<ElementId>& ids)
{
    Regeneration(*m_State).RunElements(ids);
    if (!IsRegenerating() && std::exchange(m_State->IsRegenerationWanted, false))
        Regenerate();
}

void IRegenerator::RegenerateRegenData(const RegenDataId& id)
{
    Regeneration(*m_State).RunProducersOf(id);
    if (!IsRegenerating() && std::exchange(m_State->IsRegenerationWanted, false))
        Regenerate();
}

bool IRegenerator::IsRegenerating() const
{
    return m_State->Depth > 0;
}

void IRegenerator::OnElementAdded(const IElement& element)
{
    m_State->Touch(element.GetElementId(), true);
}

void IRegenerator::OnElementChanged(const IElement& element)
{
    m_State->Touch(element.GetElementId(), false);
}

void IRegenerator::OnElementRemoved(const ElementId& id)
{
    m_State->Transaction->Reached.erase(id);
}

// Before anything has changed: a change can close calculators for a while, and then all elements would have to be asked again.
void IRegenerator::FindReaders()
{
    if (m_State->ReadersState != Memory::EnReaders::Unknown || m_State->SettledAt != m_State->Clock || IsRegenerating())
        return;
    m_State->AskAllElements(false);
    m_State->ReadersState = Memory::EnReaders::Known;
}

void IRegenerator::OnTransactionEnded(bool isRolledBack)
{
    if (m_State->ReadersState == Memory::EnReaders::AskedOnce)
    {
        if (!isRolledBack && m_State->HaveCalculatorsOpened)
            m_State->AskAllElements(false);
        m_State->ReadersState = isRolledBack ? Memory::EnReaders::Unknown : Memory::EnReaders::Known;
    }
    m_State->HaveCalculatorsOpened = false;
    m_State->Transaction.emplace(m_State->Room); // emptying tables that were large once would cost their former size
    ClearMarkLists();
}

void IRegenerator::OnCalculatorsOpened()
{
    ++m_State->Clock;
    m_State->HaveCalculatorsOpened = true;
    m_State->Transaction->IsOnlyNewAsked = false;
}

void IRegenerator::ForgetReaders()
{
    m_State->ReadersState = Memory::EnReaders::Unknown;
    m_State->Transaction->IsOnlyNewAsked = false;
}

const std::vector<RegenDataId>& IRegenerator::GetMarks() const
{
    return m_State->Marks;
}

const std::vector<RegenDataId>& IRegenerator::GetPlatformMarks() const
{
    return m_State->PlatformMarks;
}

void IRegenerator::ClearMarkLists()
{
    m_State->Marks.clear();
    m_State->PlatformMarks.clear();
}
