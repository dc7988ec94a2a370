// Labels attached to elements.
#pragma once

#include "ZundModel/IGenericElement.h"

namespace tag
{
    struct IndependentTagCategoryUniIdentities
    {
        // This identity and the next two are computed from the text, so changing a string changes
        // the identity; the last one is given by its digits and doesn't depend on its name.
        static constexpr zund::UniIdentity BICU_TAG_PLUMBING{zund::GuidUtils::FromName("BICU_TAG_PLUMBING")};
        static constexpr zund::UniIdentity BICU_TAG_HVAC{zund::GuidUtils::FromName("BICU_TAG_HVAC")};
        static constexpr zund::UniIdentity BICU_TAG_ELECTRICAL{zund::GuidUtils::FromName("BICU_TAG_ELECTRICAL")};
        static constexpr zund::UniIdentity BICU_TAG_COMMON{zund::GuidUtils::FromDigits("352A4869-DB3C-4F31-8B40-54475A99DE04")};
    };

    // Refers to its target by id, but to the element that holds it by a plain pointer, which it
    // doesn't own.
    class IIndependentTag : public zund::NdbObjectSchematic, public zund::IExternalObject
    {
        ZUND_PERSISTED(tag::IIndependentTag, zund::NdbObjectSchematic, "6F2D81B4-0C7E-49A5-B3E8-5D94A1C6F740", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, TargetElementId)

    public:
        // Gives null when the generic element can't be created. Otherwise the tag belongs to the
        // platform side, so the caller must not delete it.
        static IIndependentTag* Create(zund::IDocument* document, const zund::ElementId& target);
        virtual zund::ElementId GetTargetElementId() const { return m_TargetElementId; }

        // Stores the pointer first and then tests it: passing null clears the owner and returns
        // false.
        bool SetOwnerElement(zund::IElement* element) override { return (m_OwnerElement = element) != nullptr; }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        // Changes nothing, so m_TargetElementId keeps its value whatever ids are passed.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return true; }
    };

    class IndependentTagElementConverter
    {
    public:
        static IIndependentTag* ToIndependentTag(zund::IElement* element); // null for every other element
    };
} // namespace tag
