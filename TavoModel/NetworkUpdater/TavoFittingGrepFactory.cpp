/*
 * Finds the graphics and joints that a fitting or device would have with given sizes, by writing
 * these into a hidden instance of its type and copying what it then shows. A request goes through
 * GetTemplate, which makes that instance, or replaces it when its type has changed, and then to
 * GetGRep, which touches it only for a key that isn't kept yet. After each change to the instance
 * its shape is noted again, because GetTemplate takes an unknown shape as a sign that the kept
 * graphics are out of date. The pointers handed out belong to the template and end when it is
 * replaced.
 */
#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/MepInstance/HiddenFitting.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/Family.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Json = nlohmann::ordered_json;

    namespace
    {
        double Round(double angle)
        {
            constexpr double degree = Constants::MATH_PI / 180; // whole ones stay exact
            // A degree is split into a whole number of steps, each no finer than the tolerance.
            // With a tolerance of 0.001, say, 0.01745 / 0.001 is cut to 17, so 17 steps make
            // exactly one degree and an angle of 90 degrees falls on a step.
            constexpr double step = degree / static_cast<int>(degree / TavoConstants::TavoAngleRadianTolerance);
            return std::round(angle / step) * step;
        }

        // Angles that differ in the last bits, as they do during a drag, are one.
        FittingSizes GetRoundedSizes(const IMepFitting& fitting, const FittingJoints& joints)
        {
            FittingSizes sizes = FittingSizes::For(fitting, joints);
            // Only the angles are rounded; widths, heights and the offset go into the key as they
            // are, and there the last bit counts.
            for (auto& [id, angle] : sizes.Angles)
                angle = Round(angle);
            return sizes;
        }

        // OwnValues stays empty here, as GetGRep adds it. A round section is entered by its width
        // alone, so its height can't lead to a second entry for the same graphics.
        TavoFittingParameterKey GetKey(const FittingSizes& sizes)
        {
            TavoFittingParameterKey key{{}, sizes.Angles, {}, sizes.IsMirrored, {}};
            for (const FittingSizes::Section& section : sizes.Sections)
                key.SectionDatas[section.ConnectorId] =
                    section.Type == SectionType::Round ? MepNetworkSectionData(section.Width) : MepNetworkSectionData(section.Width, section.Height);
            if (sizes.Offset)
                key.ValuePairs[1] = *sizes.Offset;
            return key;
        }

        // GetTemplate compares the whole list exactly and in order, so one changed value, or one
        // parameter more or less, is enough to have the hidden fitting made anew.
        std::vector<double> GetValues(const IElement& type)
        {
            std::vector<double> values;
            for (const OwnerPtr<IParameter>& parameter : type.GetElementParameters()->GetAllParameters())
                if (parameter->GetParameterValueStorage()->GetStorageType() == static_cast<int>(ParameterStorageType::Double))
                    values.push_back(parameter->GetValueAsDouble());
            return values;
        }

        const SharedGraphicsShape& GetShape(const IMepInstance& instance)
        {
            return instance.GetInstance()->GetSymbolGRepComponent()->GetSharedShape();
        }

        std::vector<uint32_t> MeasureUpdates(IMepFitting& fitting)
        {
            // Gives 10 to 59, which is doubled below, so widths and heights are even numbers from
            // 20 to 118. Changing them each round keeps an update from finding the sizes already
            // there.
            const auto getSize = [] { return std::rand() % 50 + 10; };
            std::vector<uint32_t> times;
            for (int i = 0; i < 20; ++i)
            {
                const uint32_t start = GetTickCount();
                FittingSizes sizes;
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(fitting).GetOwnerElement()))
                    if (const OwnerPtr<ISectionData> section = connector ? connector->GetSectionData() : nullptr)
                        sizes.Sections.push_back({connector->GetConnectorId(), section->GetSectionType(), 2. * getSize(), 2. * getSize()});
                sizes.WriteTo(fitting);
                // Rounds that yield no graphics are left out, so the list may hold fewer than 20
                // times. They are in milliseconds and no finer than the system tick, so short
                // updates may show as 0.
                if (HiddenFitting::CopyGraphics(fitting))
                    times.push_back(GetTickCount() - start);
            }
            return times;
        }
    } // namespace

    bool TavoFittingParameterKey::operator<(const TavoFittingParameterKey& other) const
    {
        // Each member that tells two fittings apart has to be in both lists and in the same order.
        // One left out would let a fitting get the graphics of another.
        return std::tie(SectionDatas, Angles, ValuePairs, IsMirrored, OwnValues) <
               std::tie(other.SectionDatas, other.Angles, other.ValuePairs, other.IsMirrored, other.OwnValues);
    }

    TavoFittingGrepFactory* TavoFittingGrepFactory::Get()
    {
        static TavoFittingGrepFactory factory;
        return &factory;
    }

    void TavoFittingGrepFactory::On(IDocumentEventArgs* args)
    {
        IDocument* const document = GetServedDocument(args);
        if (document && args->GetEventKind() == IDocumentEventArgs::Opened && PerformanceTest.IsOn)
            DoPerformanceTest(document);
    }

    TavoFittingGrepFactory::Values TavoFittingGrepFactory::GetOwnValues(const IMepInstance& instance)
    {
        // The order of the parameters matters: GetGRep puts only the values into its key, without
        // the definitions that they belong to.
        Values values;
        for (const OwnerPtr<IParameter>& parameter : instance.GetElement()->GetElementParameters()->GetFamilyParameters())
            if (parameter && parameter->GetParameterValueStorage()->GetStorageType() == static_cast<int>(ParameterStorageType::Double))
                values.emplace_back(parameter->GetParameterDefinitionUid(), parameter->GetValueAsDouble());
        return values;
    }

    TavoFittingGrepFactory::Template* TavoFittingGrepFactory::GetTemplate(const IInstanceType& type)
    {
        IDocument* const document = type.GetDocument();
        // Makes an empty entry for a type that is new here. Its FittingId then leads to no
        // instance of the type, so the branch below fills it.
        Template& known = m_Templates.Get(document)[type.GetElementId()];
        const std::vector<double> typeValues = GetValues(type);
        const IMepInstance* hidden = Converter::ToMepInstance(std::as_const(*document).GetElement(known.FittingId));
        const bool isOfType = hidden && hidden->GetElement()->GetBasicInformation()->GetTypeId() == type.GetElementId();
        if (!isOfType || known.TypeValues != typeValues || GetShape(*hidden).Get() != known.Shape.Get())
        {
            // Deleted only if it is still an instance of this type; the id might otherwise lead to
            // an element that isn't ours.
            if (isOfType)
                document->DeleteElement(known.FittingId);
            // This also drops all graphics kept for the type, and with them each pointer that
            // GetGRep has returned for it. If no instance can be made, the entry stays without one
            // and the next call tries again.
            known = {HiddenFitting::Create(document, type.GetElementId()), typeValues, {}, true, {}, {}};
            hidden = Converter::ToMepInstance(std::as_const(*document).GetElement(known.FittingId));
            if (!hidden)
                return Warn(L"fittingId无效");
            known.OwnValues = GetOwnValues(*hidden);
            known.Shape = GetShape(*hidden);
        }
        return &known;
    }

    void TavoFittingGrepFactory::PutBack(Template& known, IMepInstance& hidden)
    {
        // Nothing has been written since the instance was made or last put back, so the costly
        // update can be spared.
        if (known.IsAsNew)
            return;
        for (const auto& [definitionUid, value] : known.OwnValues)
            TavoElementUtils::SetParameterValue(hidden.GetElement(), definitionUid, value);
        FittingSizes().WriteTo(hidden);
        // The copy itself isn't needed. The shape is noted after this call, or the next
        // GetTemplate would take the change for a family that was loaded again and throw away what
        // is kept.
        HiddenFitting::CopyGraphics(hidden);
        known.Shape = GetShape(hidden);
        known.IsAsNew = true;
    }

    const TavoFittingGrep* TavoFittingGrepFactory::GetGRep(Template& known, IMepInstance& hidden, const FittingSizes& sizes, const IMepInstance* present)
    {
        // An instance that is there brings its own values; otherwise those of a new one count.
        // Both the key and the hidden instance get the same list.
        const Values values = present ? GetOwnValues(*present) : known.OwnValues;
        TavoFittingParameterKey key = GetKey(sizes);
        for (const auto& [definitionUid, value] : values)
            key.OwnValues.push_back(value);
        if (const auto made = known.Greps.find(key); made != known.Greps.end())
            return &made->second;
        const IElement* const element = std::as_const(hidden).GetElement();
        for (const auto& [definitionUid, value] : values)
            TavoElementUtils::SetParameterValue(element, definitionUid, value);
        // Comes after the own values, so that the wanted size holds where both set the same
        // parameter.
        sizes.WriteTo(hidden);
        // Braces evaluate from left to right, so the joints are read after the graphics have been
        // copied.
        TavoFittingGrep grep{HiddenFitting::CopyGraphics(hidden), FittingJoint::OfAll(hidden)};
        // Set before the graphics are checked, so that PutBack also undoes an attempt that failed.
        // Such an attempt isn't kept, and the same sizes are tried again next time.
        known.IsAsNew = false;
        known.Shape = GetShape(hidden);
        if (!grep.Graphics)
            return Warn(L"opGraphicsNodeGroup为空");
        const Vector3d place = element->GetElementPosition()->GetPointByIndex(0);
        // Graphics and joints move together to the origin: with the instance at (100, 0, 0), a
        // joint at (150, 0, 0) comes to (50, 0, 0). Directions don't change.
        grep.Graphics->Transform(Matrix4d::MakeTranslate(-place));
        for (std::optional<FittingJoint>& connector : grep.Connectors)
            if (connector)
                connector->Point = connector->Point - place;
        // Entries of a map stay in place when others are added, so earlier pointers remain valid.
        return &known.Greps.emplace(std::move(key), std::move(grep)).first->second;
    }

    const TavoFittingGrep* TavoFittingGrepFactory::GetFittingGRep(const IInstanceType* type, const FittingJoints& joints, const IMepInstance* present)
    {
        if (!type)
            return Warn(L"pType为空");
        Template* const known = GetTemplate(*type);
        IMepFitting* const fitting = known ? Converter::ToMepFitting(type->GetDocument()->GetElement(known->FittingId)) : nullptr;
        if (!fitting)
            return nullptr;
        // Joints are matched to connectors by index, so their numbers have to agree; an end
        // without a joint still needs its empty entry.
        if (ConnectorUtils::GetAllConnectors(std::as_const(*fitting).GetOwnerElement()).size() != joints.size())
            return Warn(L"数据不一致");
        // Has to come before the sizes are worked out, since without a present fitting they are
        // read from the hidden one, which may still have those of the last request.
        PutBack(*known, *fitting);
        const IMepFitting* const presentFitting = present ? Converter::ToMepFitting(present->GetElement()) : nullptr;
        return GetGRep(*known, *fitting, GetRoundedSizes(presentFitting ? *presentFitting : *fitting, joints), present);
    }

    const TavoFittingGrep* TavoFittingGrepFactory::GetResizedGRep(const IMepInstance& present, const FittingSizes& sizes)
    {
        const auto* const type = ObjectCast<IInstanceType>(present.GetElement()->GetBasicInformation()->GetTypeElement());
        Template* const known = type ? GetTemplate(*type) : nullptr;
        // GetTemplate returns null unless the instance exists, hence no second check. It is
        // converted to an instance rather than a fitting, as it may be a device.
        return known ? GetGRep(*known, *Converter::ToMepInstance(type->GetDocument()->GetElement(known->FittingId)), sizes, &present) : nullptr;
    }

    void TavoFittingGrepFactory::DoPerformanceTest(IDocument* document)
    {
        if (!document)
            return void(Warn(L"pDoc为空"));
        using Categories = TavoCategoryUniIdentities;
        // A family gets one entry for each pass in which its fitting could be made, up to ten.
        // Families of the same name share a list.
        std::map<std::wstring, Json> results; // by family
        for (int pass = 0; pass < 10; ++pass)
            for (const UniIdentity& category :
                 {Categories::BICU_PIPE_FITTING, Categories::BICU_HVAC_DUCT_FITTING, Categories::BICU_CABLETRAY_FITTING, Categories::BICU_CONDUIT_FITTING})
                for (const IFamily* const family : TavoDocumentUtils::GetFamliesByCategory(document, category))
                {
                    const std::vector<IInstanceType*> instanceTypes = family->GetInstanceTypes();
                    if (instanceTypes.empty())
                    {
                        Warn(L"instanceTypes为空");
                        continue;
                    }
                    const uint32_t start = GetTickCount();
                    const ElementId fittingId = HiddenFitting::Create(document, instanceTypes.front()->GetElementId());
                    const uint32_t duration = GetTickCount() - start;
                    if (IMepFitting* const fitting = Converter::ToMepFitting(document->GetElement(fittingId)))
                        results[family->GetBasicInformation()->GetName()].push_back({{"Create", duration}, {"Update", MeasureUpdates(*fitting)}});
                    // Outside the check above, so that an element that turns out not to be a
                    // fitting is removed as well.
                    if (fittingId.IsValid())
                        document->DeleteElement(fittingId);
                }

        Json report = Json::array();
        // The names are converted because the JSON library expects UTF-8 and throws on other bytes
        // when it writes the text.
        for (const auto& [familyName, data] : results)
            report.push_back({{"familyName", ToUtf8(familyName)}, {"Data", data}});
        OutputDebugStringW((FromUtf8(report.dump()) + L"\n").c_str());
    }
} // namespace tavo
