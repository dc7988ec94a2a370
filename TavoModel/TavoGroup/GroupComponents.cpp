/*
 * Gives a group a level and an offset worked out from its members, and moves the members when
 * either is changed or the group is pasted at another height. Members are first sorted into those
 * with a level and an offset and all others. The lowest level and smallest offset are derived from
 * the first kind, new places are planned for them, and only then is anything written. The others
 * have no such parameters and are shifted bodily afterwards. Pasting looks at direct members only,
 * while the panel also goes through groups within the group.
 */
#include "TavoModel/TavoGroup/GroupComponents.h"

#include <algorithm>

#include "RukView/ILevel.h"
#include "RukView/StoreyChange.h"
#include "TavoModel/MepElement/ValueRefusal.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/ElementMove.h"
#include "ZundModel/IGroup.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::GroupCopyPasteComponent)
ZUND_REGISTER_CLASS(tavo::GroupParametersCustomizer)
ZUND_REGISTER_CLASS(tavo::GroupParameterGroupBehavior)

namespace tavo
{
    namespace
    {
        // A height told as a level and a distance from it: level elevation plus Offset gives the
        // elevation.
        struct Place
        {
            ElementId LevelId;
            double Offset = 0;
        };

        // Present and LevelElevation are read once in GetMembers and not refreshed by SetPlace, so
        // plans made from them rest on the state before the move.
        struct Member
        {
            IElementParameters* Parameters = nullptr;
            Place Present;
            std::optional<double> LevelElevation; // none for a level that is gone

            // Only for a member whose LevelElevation is set; Raise tests that first.
            double GetElevation() const { return *LevelElevation + Present.Offset; }
        };

        std::optional<double> FindElevation(const IDocument* document, const ElementId& levelId)
        {
            double elevation = 0;
            return ruk::LevelUtils::GetLevelElevation(document, levelId, elevation) ? std::optional(elevation) : std::nullopt;
        }

        // Ids holds the whole set asked for, even ids whose element was not found or was later
        // dropped from Others. IsHeld uses it to tell inside from outside.
        struct Members
        {
            IDocument* Document = nullptr;
            std::set<ElementId> Ids;
            std::vector<Member> OnLevels;
            std::vector<IElement*> Others; // texts, wires, rooms, regions
        };

        Members GetMembers(IDocument* document, const std::set<ElementId>& ids)
        {
            Members members{document, ids, {}, {}};
            for (const ElementId& id : members.Ids)
            {
                IElement* const pElement = members.Document->GetElement(id);
                if (!pElement)
                {
                    Warn(L"pElement不能为空");
                    continue;
                }
                IElementParameters* const parameters = pElement->GetElementParameters();
                const OwnerPtr<IParameter> level = parameters->GetParameterByUid(GetParamDef_ReferenceLevelParameter()->GetUid());
                const OwnerPtr<IParameter> offset = parameters->GetParameterByUid(GetParamDef_OffsetParameter()->GetUid());
                // It takes a position and both parameters to count as standing on a level.
                // SetPlace relies on this and fetches the two parameters without testing them
                // again.
                if (!pElement->GetElementPosition() || !IParameter::IsValidParameter(level) || !IParameter::IsValidParameter(offset))
                    members.Others.push_back(pElement);
                else
                    members.OnLevels.push_back({parameters,
                                                {level->GetValueAsElementId(), offset->GetValueAsDouble()},
                                                FindElevation(members.Document, level->GetValueAsElementId())});
            }
            return members;
        }

        void AddMemberIds(const IGroup& group, std::set<ElementId>& ids)
        {
            // An id already in the set is not followed again, so a group met twice is walked once
            // and the recursion ends.
            for (const ElementId& id : group.GetMemberIds())
                if (const IGroup* const inner = ids.insert(id).second ? ObjectCast<IGroup>(group.GetDocument()->GetElement(id)) : nullptr)
                    AddMemberIds(*inner, ids);
        }

        // Those of groups within it, too.
        Members GetAllMembers(const IGroup& group)
        {
            std::set<ElementId> ids;
            AddMemberIds(group, ids);
            return GetMembers(group.GetDocument(), ids);
        }

        // The group's level is the lowest of its members', its offset the smallest: they may come from different members.
        std::optional<ElementId> FindLevelId(const Members& members)
        {
            const Member* lowest = nullptr;
            // Members whose level is gone are passed over. On equal elevations the first one met
            // stays, as a later one must be lower by more than the tolerance.
            for (const Member& member : members.OnLevels)
                if (member.LevelElevation && (!lowest || MathUtils::IsLessThan(*member.LevelElevation, *lowest->LevelElevation, Constants::DOUBLE_EPS)))
                    lowest = &member;
            return lowest ? std::optional(lowest->Present.LevelId) : std::nullopt;
        }
        double FindOffset(const Members& members)
        {
            // Needs at least one member in OnLevels, since the minimum of an empty range is
            // undefined; callers make sure of it. Members whose level is gone count here, unlike
            // in FindLevelId.
            return std::ranges::min(members.OnLevels, {}, [](const Member& member) { return member.Present.Offset; }).Present.Offset;
        }

        // On the highest storey that is not above it, or on the lowest of all; none without storeys.
        std::optional<Place> FindPlace(const IDocument* document, double elevation)
        {
            const std::vector<ruk::ILevel*> levels = ruk::LevelUtils::GetStoreyLevelsFromLowToHigh(document);
            if (levels.empty())
                return Warn(L"pLevelArr为空");
            const ruk::ILevel* found = levels.front();
            // Relies on the order from low to high: the last storey that passes wins. With storeys
            // at 0, 3000 and 6000, an elevation of 4200 gives the one at 3000 with offset 1200,
            // while -500 passes none and gives the lowest with offset -500.
            for (const ruk::ILevel* const level : levels)
                if (!MathUtils::IsLessThan(elevation, level->GetElevation(), Constants::DOUBLE_EPS))
                    found = level;
            return Place{found->GetElementId(), elevation - found->GetElevation()};
        }

        void SetPlace(const Member& member, const Place& place)
        {
            const OwnerPtr<IParameter> level = member.Parameters->GetParameterByUid(GetParamDef_ReferenceLevelParameter()->GetUid());
            level->SetValueAsElementId(place.LevelId);
            // The offset was reckoned from the new level, so if the level is refused the offset is
            // left alone; written against the old level it would put the member at a wrong height.
            // An unchanged level is not written at all.
            if (place.LevelId != member.Present.LevelId && !member.Parameters->SetParameter(level.get()))
                return;
            const OwnerPtr<IParameter> offset = member.Parameters->GetParameterByUid(GetParamDef_OffsetParameter()->GetUid());
            offset->SetValueAsDouble(place.Offset);
            member.Parameters->SetParameter(offset.get());
        }

        // A wire that hangs on something outside stays, like the text of a pipe that does.
        bool IsHeld(const IElement& element, const std::set<ElementId>& ids)
        {
            // A text is held only by a valid host outside the ids. One without a host, or whose
            // host is in the group, moves along.
            if (const IMepAnnotationText* const text = TavoAndZundElementConverter::ToMepAnnotationText(&element))
                return text->GetHostElementId().IsValid() && !ids.contains(text->GetHostElementId());
            const IWire* const wire = TavoAndZundElementConverter::ToWire(&element);
            // One connection to an element outside the ids is enough to hold the wire. Anything
            // that is neither text nor wire gives false.
            return wire && std::ranges::any_of(wire->GetConnectorManager()->GetConnectors(), [&](const OwnerPtr<IConnector>& connector) {
                       return std::ranges::any_of(std::as_const(*connector).GetAllConnectedConnectors(),
                                                  [&](const IConnector* partner) { return !ids.contains(partner->GetOwnerElement()->GetElementId()); });
                   });
        }

        // The storeys lie so far apart as the group's old level and its new one.
        void RaiseOthers(const Members& members, double distance, double storeyDistance)
        {
            const ruk::StoreyChange change(members.Document, storeyDistance);
            for (IElement* const element : members.Others)
            {
                if (IsHeld(*element, members.Ids))
                    continue;
                // What the storey change reports for the element is taken off, so that it does not
                // rise twice. With a distance of 3200 and 3000 reported, 200 is left to move.
                const Vector3d left(0, 0, distance - change.Raise(*element));
                // Elements without a transformation component have their position and graphics
                // moved instead.
                if (IElementTransformationComponent* const component = element->GetTransformationComponent())
                    component->Transform(Matrix4d::MakeTranslate(left));
                else
                    MovePositionAndGraphics(*element, left);
            }
        }

        // Every member rises by the distance. Those on the group's level go to the new one, the others to the storey at their height. All places are
        // known before the first member moves.
        bool Raise(const Members& members, double distance, const ElementId& levelId, const ElementId& newLevelId)
        {
            const std::optional<double> newElevation = FindElevation(members.Document, newLevelId);
            if (!newElevation)
                return Warn(L"获取标高失败");
            // Each pass of the loop adds one place or leaves the method, so places and OnLevels
            // match index by index below.
            std::vector<Place> places;
            for (const Member& member : members.OnLevels)
            {
                std::optional<Place> place;
                // With the level gone there is no elevation to reckon from, so the member keeps
                // its level id and only its offset grows.
                if (!member.LevelElevation)
                    place = {member.Present.LevelId, member.Present.Offset + distance};
                else if (member.Present.LevelId == levelId)
                    place = {newLevelId, member.GetElevation() + distance - *newElevation};
                else
                    place = FindPlace(members.Document, member.GetElevation() + distance);
                // Without storeys the whole move is given up here, before any member has been
                // touched.
                if (!place)
                    return false;
                places.push_back(*place);
            }
            for (size_t i = 0; i < places.size(); ++i)
                SetPlace(members.OnLevels[i], places[i]);
            // The old level's elevation is dereferenced untested: levelId must come from
            // FindLevelId, which picks only levels that have one.
            RaiseOthers(members, distance, *newElevation - *FindElevation(members.Document, levelId));
            return true;
        }

        bool IsDefinedBy(const IParameter& parameter, const IParameterDefinition* definition)
        {
            return parameter.GetParameterDefinitionUid() == definition->GetUid();
        }
    } // namespace

    // --- copying ---

    bool GroupPasteHelper::TranslateAlongZDirection(const IPasteMoveContext& context)
    {
        if (!m_pDocument)
            return Warn(L"pDocument为空");
        const IGroup* const pGroup = ObjectCast<IGroup>(m_pDocument->GetElement(m_GroupId));
        if (!pGroup)
            return Warn(L"pGroup为空");
        // Direct members only, unlike the panel's GetAllMembers.
        Members members = GetMembers(m_pDocument, pGroup->GetMemberIds());
        // They leave Others but stay in Ids, so a text hosted by one of them still counts as
        // inside the group and is moved.
        std::erase_if(members.Others, [](const IElement* element) { // wires and groups within it have helpers of their own
            const IElementCopyPasteComponent* const component = element->GetElementCopyPasteComponent();
            return component && component->GetPasteHelper();
        });
        const std::optional<ElementId> levelId = FindLevelId(members);
        if (!levelId)
            return Warn(L"获取标高失败");
        const double distance = context.GetVerticalDistance();
        // The group's own height picks the new level. With level 0, smallest offset 500 and a
        // distance of 3000 it comes to 3500, which lies on the storey at 3000. FindOffset may be
        // called because a level was found, so OnLevels is not empty.
        const std::optional<Place> raised = FindPlace(m_pDocument, *FindElevation(m_pDocument, *levelId) + FindOffset(members) + distance);
        return raised && Raise(members, distance, *levelId, raised->LevelId);
    }

    OwnerPtr<IPasteHelper> GroupCopyPasteComponent::GetPasteHelper() const
    {
        if (!m_pOwnerElement)
            return Warn(L"pElement为空");
        // The helper gets the id and looks the group up when it is used.
        return std::make_unique<GroupPasteHelper>(m_pOwnerElement->GetDocument(), m_pOwnerElement->GetElementId());
    }

    // --- panel ---

    OwnerPtr<IParameter> GroupParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        const IGroup* const pGroup = ObjectCast<IGroup>(m_pOwnerElement);
        if (!pGroup)
            return Warn(L"pGroup不能为空");
        const UniIdentity uid = IParameterDefinitionLibrary::GetUidOfId(definitionId);
        const bool isLevel = uid == GetParamDef_ReferenceLevelParameter()->GetUid();
        // A parameter the group does not derive gets an invalid parameter object, without a
        // warning.
        if (!isLevel && uid != GetParamDef_OffsetParameter()->GetUid())
            return IParameter::CreateInvalidParameter();
        const Members members = GetAllMembers(*pGroup);
        const std::optional<ElementId> levelId = FindLevelId(members);
        // An offset can be shown even if all the members' levels are gone; a level cannot.
        if (members.OnLevels.empty() || (isLevel && !levelId))
            return Warn(isLevel ? L"opReferenceLevelParameter为空" : L"opOffsetParameter为空");
        // The first member's parameter serves only as a form to fill in with the group's value. It
        // is not passed to SetParameter, so the member keeps its own.
        OwnerPtr<IParameter> parameter = members.OnLevels.front().Parameters->GetParameterByUid(uid);
        isLevel ? parameter->SetValueAsElementId(*levelId) : parameter->SetValueAsDouble(FindOffset(members));
        return parameter;
    }

    bool GroupParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        if (!parameter)
            return Warn(L"param is null.");
        // Keeps a message from an earlier attempt from being taken for this one's.
        if (error)
            error->clear();
        const IGroup* const pGroup = ObjectCast<IGroup>(m_pOwnerElement);
        if (!pGroup)
            return Warn(L"pGroup不能为空");
        const Members members = GetAllMembers(*pGroup);
        if (members.OnLevels.empty())
            return false;
        if (IsDefinedBy(*parameter, GetParamDef_ReferenceLevelParameter()))
        {
            const std::optional<ElementId> levelId = FindLevelId(members);
            const std::optional<double> newElevation = FindElevation(pGroup->GetDocument(), parameter->GetValueAsElementId());
            if (!levelId || !newElevation)
            {
                if (error)
                    *error = WrongLevel;
                return Warn(L"获取标高失败");
            }
            // Choosing a level raises the group by the difference between the two levels. From 0
            // to 3000, a member at offset 500 on the old level keeps 500 on the new one.
            const double distance = *newElevation - *FindElevation(pGroup->GetDocument(), *levelId);
            return Raise(members, distance, *levelId, parameter->GetValueAsElementId());
        }
        const double distance = parameter->GetValueAsDouble() - FindOffset(members);
        // An offset equal to the present one, within the tolerance, also returns false, and
        // nothing is written.
        if (!IsDefinedBy(*parameter, GetParamDef_OffsetParameter()) || !WriteOrTellWhy(error, [&] { return IsHeight(distance); }) ||
            MathUtils::IsZero(distance, Constants::DOUBLE_EPS))
            return false;
        // All shift by the same amount, so their differences remain: offsets 500 and 800 with 700
        // entered become 700 and 1000. The level id is unchanged, so SetPlace writes the offset
        // alone.
        for (const Member& member : members.OnLevels)
            SetPlace(member, {member.Present.LevelId, member.Present.Offset + distance});
        // The levels stay as they are, hence a storey distance of 0.
        RaiseOthers(members, distance, 0);
        return true;
    }

    void GroupParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"pParamDefUids为空"));
        // Adds to the list without emptying it. GetNativeParameter turns these numbers back into
        // uids.
        for (const IParameterDefinition* const definition : {GetParamDef_ReferenceLevelParameter(), GetParamDef_OffsetParameter()})
            definitionIds->push_back(IParameterDefinitionLibrary::GetIdOfUid(definition->GetUid()));
    }

    void GroupParameterGroupBehavior::AdjustParameterGroup(const std::vector<ParameterGroup>& groups, std::vector<ParameterGroup>& adjusted) const
    {
        adjusted.clear();
        // Two fixed slots put the level before the offset, whatever order the parameters come in.
        // A slot stays null if its parameter does not turn up, and the last one wins if it turns
        // up twice.
        std::vector<OwnerPtr<IParameter>>& shown = adjusted.emplace_back(L"约束", std::vector<OwnerPtr<IParameter>>(2)).second;
        for (const auto& [name, parameters] : groups)
            for (const auto& parameter : parameters)
                if (!parameter)
                    Warn(L"parameter为空");
                else if (IsDefinedBy(*parameter, GetParamDef_ReferenceLevelParameter()))
                    shown[0] = parameter->Clone();
                else if (IsDefinedBy(*parameter, GetParamDef_OffsetParameter()))
                    shown[1] = parameter->Clone();
    }
} // namespace tavo
