/*
 * Checks in which order, how often and on which marks a document's regenerator runs the
 * calculators of its elements. An element in these tests holds a list of calculations, and each
 * time the regenerator collects from it, it turns that list into fresh calculators. A calculator
 * that runs writes its name into a list shared through the fixture, so a test marks some data,
 * regenerates and compares the names. Ending a transaction is a separate step that the tests call
 * by hand, because marks and first runs depend on it.
 */
#include "ZundModel/Regeneration.h"

#include <gtest/gtest.h>

#include "ZundModel/IDocument.h"

using namespace zund;

namespace
{
    // One calculator as plain data: a name for the log, the datum it writes and the data it reads.
    // Action may be left empty; the calculator then only logs that it ran.
    struct Calculation
    {
        std::wstring Name;
        RegenDataId Output;
        std::vector<RegenDataId> Inputs;
        std::function<void()> Action;
    };

    // Holds its own copy of the calculation, so a test may empty or extend the element's list
    // while calculators made from it still exist. The element and the log are held by reference
    // and have to outlive it.
    class TestCalculator final : public ICalculator
    {
    public:
        TestCalculator(const IElement& element, const Calculation& calculation, std::vector<std::wstring>& runs)
            : m_Element(element), m_Calculation(calculation), m_Runs(runs)
        {
        }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override
        {
            // Appends and leaves what the list already holds. Duplicates and empty ids go through
            // unfiltered, which the first test relies on.
            ids->insert(ids->end(), m_Calculation.Inputs.begin(), m_Calculation.Inputs.end());
        }
        void Execute() override
        {
            // The name is logged before the action, so whatever the action sets off appears after
            // it in the list.
            m_Runs.push_back(m_Calculation.Name);
            if (m_Calculation.Action)
                m_Calculation.Action();
        }
        std::wstring GetCalculatorName() const override { return m_Calculation.Name; }
        IDocument* GetDocument() const override { return m_Element.GetDocument(); }
        const RegenDataId& GetRegenDataId() const override { return m_Calculation.Output; }
        // Collecting happens through a const element while the interface asks for a mutable
        // target, hence the cast.
        IElement* GetTarget() const override { return const_cast<IElement*>(&m_Element); }

    private:
        const IElement& m_Element;
        Calculation m_Calculation;
        std::vector<std::wstring>& m_Runs;
    };
} // namespace

namespace tests
{
    class CalculatingElement : public IElement
    {
        ZUND_PERSISTED(tests::CalculatingElement, zund::IElement, "5D0F7A61-8C3B-4E92-B1D4-6A27E9F03C81")

    public:
        // Builds calculators from the list as it stands at the call. A calculation that is added,
        // removed or given an action later shows up only at the next collection. Runs is
        // dereferenced here, so it has to be set before the regenerator can ask.
        void CollectCalculators(ICalculatorCollection& calculators) const override
        {
            for (const Calculation& calculation : Calculations)
                calculators.AddCalculator(std::make_unique<TestCalculator>(*this, calculation, *Runs), false);
        }
        // The element's id is part of the datum, so Shape of one element and Shape of another are
        // different data.
        RegenDataId GetDatum(int kind) const { return {GetElementId(), kind, -1}; }
        // The output is a kind of this element's own data, whereas the inputs are complete ids and
        // may belong to other elements. That is how tests link elements.
        void Calculate(const std::wstring& name, int output, std::vector<RegenDataId> inputs, std::function<void()> action = {})
        {
            Calculations.push_back({name, GetDatum(output), std::move(inputs), std::move(action)});
        }

        std::vector<Calculation> Calculations;
        std::vector<std::wstring>* Runs = nullptr;
    };
} // namespace tests
ZUND_REGISTER_CLASS(tests::CalculatingElement)

namespace
{
    using tests::CalculatingElement;
    using Names = std::vector<std::wstring>;
    enum Data
    {
        Size = 1000,
        Place,
        Shape
    };

    struct Regeneration : testing::Test
    {
        CalculatingElement& Add()
        {
            auto element = std::make_unique<CalculatingElement>();
            // Set before the element enters the document, since collecting its calculators needs
            // the log.
            element->Runs = &Runs;
            return static_cast<CalculatingElement&>(*Document.AddElement(std::move(element), OrdinaryElement));
        }
        // What has run since the last call.
        Names Regenerate()
        {
            Regenerator.Regenerate();
            // Hands out the log and leaves it empty, so a calculator that wrongly runs later is
            // seen in the next comparison.
            return std::exchange(Runs, {});
        }
        // All new calculators run once, then a new transaction begins.
        void Settle()
        {
            // The run comes before the end of the transaction: a transaction that ends first takes
            // the pending first runs with it, as the test of an opened document shows.
            Regenerate();
            Regenerator.OnTransactionEnded();
        }

        // Declared before the document, and so destroyed after it, because the elements keep a
        // pointer to this list.
        Names Runs;
        IDocument Document;
        // Bound to the document's own regenerator, so it must stay below Document.
        IRegenerator& Regenerator = *Document.GetRegenerator();
    };
} // namespace

TEST_F(Regeneration, ProducersRunFirstAcrossElementsAndChangesPassThroughCalculatorsThatDoNothing)
{
    CalculatingElement& tag = Add();
    CalculatingElement& fitting = Add();
    CalculatingElement& pipe = Add();
    // The reader is declared first and its inputs include a repeated datum, an empty id and one
    // built by hand. None of these may disturb the order or run the tag twice.
    tag.Calculate(L"tag", Shape, {fitting.GetDatum(Shape), pipe.GetDatum(Size), {}, {ElementId(77), Size, -1}, fitting.GetDatum(Shape)});
    fitting.Calculate(L"fitting shape", Shape, {fitting.GetDatum(Place)});
    fitting.Calculate(L"fitting place", Place, {pipe.GetDatum(Shape)});
    pipe.Calculate(L"pipe", Shape, {pipe.GetDatum(Size)});
    const Names inOrder{L"pipe", L"fitting place", L"fitting shape", L"tag"};
    EXPECT_EQ(Regenerate(), inOrder) << "new elements";
    EXPECT_EQ(Regenerate(), Names());
    Regenerator.OnTransactionEnded();

    EXPECT_FALSE(Regenerator.MarkRegenDataId({}));
    EXPECT_TRUE(Regenerator.MarkRegenDataId(pipe.GetDatum(Size)));
    // Only the pipe's Size was marked and no calculator here has an action that marks its output,
    // yet the three behind the pipe run too.
    EXPECT_EQ(Regenerate(), inOrder);
    Regenerator.MarkRegenDataId(fitting.GetDatum(Place));
    // Place is the output of "fitting place" and the input of "fitting shape", so the run begins
    // at the reader and not at the producer.
    EXPECT_EQ(Regenerate(), (Names{L"fitting shape", L"tag"}));
}

TEST_F(Regeneration, ARingBeginsWhereTheMarkCameInAndEndsAfterOneRound)
{
    std::vector<CalculatingElement*> ring;
    for (int i = 0; i < 4; ++i)
        ring.push_back(&Add());
    // Calculator i reads the Shape of its predecessor: (0 + 3) % 4 = 3, so 0 follows 3 and the
    // ring is closed. Each also marks its own output, which would keep the ring going for good if
    // a calculator could run again in the same regeneration.
    for (int i = 0; i < 4; ++i)
        ring[i]->Calculate(std::to_wstring(i), Shape, {ring[(i + 3) % 4]->GetDatum(Shape), ring[i]->GetDatum(Size)},
                           [this, i, ring] { Regenerator.MarkRegenDataId(ring[i]->GetDatum(Shape)); });
    Settle();
    for (const int start : {2, 0, 3})
    {
        Regenerator.MarkRegenDataId(ring[start]->GetDatum(Size));
        Names expected;
        // For start 2 this gives 2, 3, 0, 1.
        for (int i = 0; i < 4; ++i)
            expected.push_back(std::to_wstring((start + i) % 4));
        EXPECT_EQ(Regenerate(), expected);
        EXPECT_EQ(Regenerate(), Names()) << "the last marks were dropped";
    }
}

TEST_F(Regeneration, WhatACalculatorChangesMakesAndDeletesJoins)
{
    CalculatingElement& device = Add();
    CalculatingElement& wire = Add();
    CalculatingElement& pipe = Add();
    CalculatingElement& tee = Add();
    CalculatingElement& old = Add();
    device.Calculate(L"device", Place, {device.GetDatum(Size)});
    wire.Calculate(L"wire", Shape, {wire.GetDatum(Size)});
    pipe.Calculate(L"pipe", Shape, {device.GetDatum(Place)});
    old.Calculate(L"old", Shape, {device.GetDatum(Place)});
    Settle();
    // Set after Settle, so it takes effect only because the calculators are collected anew. It
    // changes the set of work while that work is under way: a mark, a new element, a deletion and
    // a new calculator on an existing element.
    device.Calculations[0].Action = [&] {
        EXPECT_TRUE(Regenerator.IsRegenerating());
        Regenerator.MarkRegenDataId(wire.GetDatum(Size));
        Add().Calculate(L"label", Shape, {wire.GetDatum(Shape)});
        // The old element reads the device's Place and would be next in line, but must not run
        // once it is deleted.
        Document.DeleteElement(old.GetElementId());
        tee.AnnounceChange(); // is connected to the pipe
        // The calculator is added after the announcement and still has to be found, and to wait
        // for the pipe whose Shape it reads.
        tee.Calculate(L"tee", Shape, {pipe.GetDatum(Shape), tee.GetDatum(Place)});
        Regenerator.MarkRegenDataId(tee.GetDatum(Place));
        // A call from within a running regeneration must not run anything twice; the size of 5
        // below checks that.
        Regenerator.Regenerate();
    };
    Regenerator.MarkRegenDataId(device.GetDatum(Size));
    const Names runs = Regenerate();
    EXPECT_FALSE(Regenerator.IsRegenerating());
    const auto position = [&](const std::wstring& name) { return std::find(runs.begin(), runs.end(), name) - runs.begin(); };
    // Compared as a set, since calculators that don't depend on each other have no fixed order.
    // The two position checks cover the pairs that do.
    EXPECT_EQ(std::set<std::wstring>(runs.begin(), runs.end()), (std::set<std::wstring>{L"device", L"wire", L"label", L"pipe", L"tee"}));
    EXPECT_EQ(runs.size(), 5u);
    EXPECT_LT(position(L"wire"), position(L"label"));
    EXPECT_LT(position(L"pipe"), position(L"tee"));
}

TEST_F(Regeneration, ACalculatorThatWasClosedFollowsOnceItIsOpen)
{
    CalculatingElement& device = Add();
    CalculatingElement& wire = Add();
    wire.Calculate(L"wire", Shape, {device.GetDatum(Place)});
    Settle();
    // Takes the wire's calculators away and returns them, so that the wire has none until the test
    // puts them back.
    const auto close = [&] { return std::exchange(wire.Calculations, {}); };

    Regenerator.MarkRegenDataId(device.GetDatum(Place));
    auto closed = close();
    EXPECT_EQ(Regenerate(), Names());
    wire.Calculations = closed;
    Regenerator.RegenerateChanges();
    EXPECT_EQ(Runs, Names()) << "nothing happened";
    // Putting the list back is not enough: the mark that the closed wire missed is taken up only
    // after this call.
    Regenerator.OnCalculatorsOpened();
    Regenerator.RegenerateChanges();
    EXPECT_EQ(std::exchange(Runs, {}), Names{L"wire"});
    EXPECT_EQ(Regenerate(), Names());

    Regenerator.MarkRegenDataId(device.GetDatum(Place));
    closed = close();
    Regenerate();
    // The transaction ends while the wire is still closed, so its missed mark is gone when the
    // calculators return.
    Regenerator.OnTransactionEnded();
    wire.Calculations = closed;
    EXPECT_EQ(Regenerate(), Names()) << "the marks of a transaction end with it";
}

TEST_F(Regeneration, AMarkOnItsOwnOutputAloneDoesNotRunACalculator)
{
    CalculatingElement& hanger = Add();
    // Reads its own output. The mark on Place therefore names one of its inputs, and still only
    // the other reader, "shape", runs.
    hanger.Calculate(L"place", Place, {hanger.GetDatum(Size), hanger.GetDatum(Place)});
    hanger.Calculate(L"shape", Shape, {hanger.GetDatum(Place)});
    Settle();
    Regenerator.MarkRegenDataId(hanger.GetDatum(Place));
    EXPECT_EQ(Regenerate(), Names{L"shape"});
}

TEST_F(Regeneration, NamedElementsAreRegeneratedMarkedOrNotAndNoOthers)
{
    CalculatingElement& pipe = Add();
    CalculatingElement& insulation = Add();
    CalculatingElement& label = Add();
    label.Calculate(L"label", Shape, {insulation.GetDatum(Shape)});
    insulation.Calculate(L"insulation", Shape, {pipe.GetDatum(Shape)});
    pipe.Calculate(L"pipe", Shape, {pipe.GetDatum(Size)});
    Settle();

    // Nothing is marked here. The ids come in the wrong order, with an empty one, a made-up one
    // and the pipe twice; the pipe must still run once and before the insulation.
    Regenerator.RegenerateElements({insulation.GetElementId(), ElementId(), pipe.GetElementId(), ElementId(999), pipe.GetElementId()});
    EXPECT_EQ(std::exchange(Runs, {}), (Names{L"pipe", L"insulation"}));
    EXPECT_EQ(Regenerate(), Names{L"label"}) << "what the others read waits for the next regeneration";
    Regenerator.RegenerateElements({});
    EXPECT_EQ(Runs, Names());
}

TEST_F(Regeneration, OneDatumIsRegeneratedWithAllOnWhichItDepends)
{
    CalculatingElement& pipe = Add();
    CalculatingElement& fitting = Add();
    fitting.Calculate(L"shape", Shape, {fitting.GetDatum(Place), fitting.GetDatum(Size)});
    fitting.Calculate(L"size", Size, {pipe.GetDatum(Size)});
    fitting.Calculate(L"place", Place, {pipe.GetDatum(Place)});
    pipe.Calculate(L"pipe", Shape, {pipe.GetDatum(Size)});
    Settle();
    for (int round = 0; round < 2; ++round) // without a transaction between them
    {
        Regenerator.MarkRegenDataId(pipe.GetDatum(Size));
        // "size" runs because it reads the marked datum, and "shape" because it reads Size.
        // "place" has no changed input and stays out, and the pipe's own calculator is not needed
        // for this Shape, so it waits for the full regeneration below.
        Regenerator.RegenerateRegenData(fitting.GetDatum(Shape));
        EXPECT_EQ(std::exchange(Runs, {}), (Names{L"size", L"shape"}));
    }
    EXPECT_EQ(Regenerate(), Names{L"pipe"});
}

TEST_F(Regeneration, AnOpenedDocumentsElementsFollowThoseThatTheyRead)
{
    CalculatingElement& level = Add();
    CalculatingElement& pipe = Add();
    pipe.Calculate(L"pipe", Shape, {level.GetDatum(Place)});
    Regenerator.OnTransactionEnded();
    // The transaction ended before any regeneration, so the pipe never had a first run. With the
    // readers forgotten as well, a mark on the level must still lead to the pipe, in each round
    // and also after a rollback.
    Regenerator.ForgetReaders();
    for (const bool isRolledBack : {true, false, false})
    {
        EXPECT_EQ(Regenerate(), Names());
        Regenerator.MarkRegenDataId(level.GetDatum(Place));
        EXPECT_EQ(Regenerate(), Names{L"pipe"});
        Regenerator.OnTransactionEnded(isRolledBack);
    }
}

TEST_F(Regeneration, LongChainsAndWideFansRunInOrder)
{
    // A chain of this length would take a walk that calls itself for each link 10000 calls deep.
    const int count = 10000;
    CalculatingElement* previous = &Add();
    const CalculatingElement& first = *previous;
    CalculatingElement& hub = Add();
    for (int i = 0; i < count; ++i)
    {
        CalculatingElement& next = Add();
        next.Calculate(std::to_wstring(i), Shape, {previous->GetDatum(Shape)});
        // Creates the hub's single calculation in the first pass and leaves it unchanged in later
        // ones, so the inputs pushed below add up to 10000.
        hub.Calculations.resize(1, {L"hub", hub.GetDatum(Shape), {}, {}});
        hub.Calculations[0].Inputs.push_back(next.GetDatum(Shape));
        previous = &next;
    }
    Settle();
    Regenerator.MarkRegenDataId(first.GetDatum(Shape));
    const Names runs = Regenerate();
    // An assertion and not an expectation, because the loop below indexes up to count - 1. The hub
    // adds one run, however many of its inputs changed.
    ASSERT_EQ(runs.size(), count + 1u);
    for (int i = 0; i < count; ++i)
        ASSERT_EQ(runs[i], std::to_wstring(i));
    EXPECT_EQ(runs.back(), L"hub");
}
