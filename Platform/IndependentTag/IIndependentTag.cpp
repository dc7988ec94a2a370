/*
 * Registers the tag class and its categories with the platform, puts new tags into generic
 * elements and finds them again. A tag is not an element itself: Create hands it to a generic
 * element as its external object, and ToIndependentTag goes the same way back.
 */
#include "IndependentTag/IIndependentTag.h"

#include "ZundModel/Categories.h"

ZUND_REGISTER_CLASS(tag::IIndependentTag)

namespace tag
{
    namespace
    {
        using Uids = IndependentTagCategoryUniIdentities;
        // Initialising this constant makes the calls; its value isn't needed. The && chain stops
        // at the first call that returns false, so later categories are then not added.
        [[maybe_unused]] const bool s_AreCategoriesAdded = zund::ICategoryLibrary::AddBuiltInCategory(Uids::BICU_TAG_PLUMBING, L"给排水标记") &&
                                                           zund::ICategoryLibrary::AddBuiltInCategory(Uids::BICU_TAG_HVAC, L"暖通标记") &&
                                                           zund::ICategoryLibrary::AddBuiltInCategory(Uids::BICU_TAG_ELECTRICAL, L"电气标记") &&
                                                           zund::ICategoryLibrary::AddBuiltInCategory(Uids::BICU_TAG_COMMON, L"标记");
    } // namespace

    IIndependentTag* IIndependentTag::Create(zund::IDocument* document, const zund::ElementId& target)
    {
        auto object = std::make_unique<IIndependentTag>();
        // Taken before the move below, which leaves object empty.
        IIndependentTag* const created = object.get();
        created->m_TargetElementId = target;
        return zund::IGenericElement::Create(document, std::move(object), GetClassId().GetGuid(), zund::OrdinaryElement) ? created : nullptr;
    }

    IIndependentTag* IndependentTagElementConverter::ToIndependentTag(zund::IElement* element)
    {
        // Two casts, as a generic element may hold an external object of another class.
        auto* const genericElement = zund::ObjectCast<zund::IGenericElement>(element);
        return genericElement ? zund::ObjectCast<IIndependentTag>(genericElement->GetExternalObject()) : nullptr;
    }
} // namespace tag
