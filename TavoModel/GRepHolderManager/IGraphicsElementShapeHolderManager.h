// Straight curves of equal section and length look the same wherever they stand: their graphics are built once for each
// document, and each curve draws them through a reference.
#pragma once

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/ExternalObject.h"

namespace tavo
{
    // Describes one shared shape. Keys that are equal have equal hashes.
    class IGraphicsElementShapeHolderKey : public zund::IDbObject
    {
    public:
        static const char* ClassType()
        {
            static const char* const type = zund::UniqueString::Find("IGraphicsElementShapeHolderKey");
            return type;
        }
        void* QueryObject(const char* classType) const override
        {
            return zund::QueryObjectAndBases<IGraphicsElementShapeHolderKey, zund::IDbObject>(this, classType);
        }
        virtual bool IsEqual(const IGraphicsElementShapeHolderKey* other) const = 0;
        virtual uint64_t GetHashValue() const = 0;
        virtual uint64_t GetHolderTableKeyValue() const = 0;        // stored in documents: it never changes for a kind of shape
        virtual bool IsDrawnBySingleViews() const { return false; } // then no element refers to the shape
        virtual zund::OwnerPtr<IGraphicsElementShapeHolderKey> Clone() const = 0;
    };

    class IGraphicsElementShapeHolderManager : public zund::IExternalObject
    {
    public:
        static const char* ClassType()
        {
            static const char* const type = zund::UniqueString::Find("IGraphicsElementShapeHolderManager");
            return type;
        }
        void* QueryObject(const char* classType) const override
        {
            return zund::QueryObjectAndBases<IGraphicsElementShapeHolderManager, zund::IExternalObject>(this, classType);
        }
        static IGraphicsElementShapeHolderManager* Get(const zund::IDocument* document);
        virtual zund::ElementId CreateGraphicsElementShapeHolder(zund::OwnerPtr<IGraphicsElementShapeHolderKey> key,
                                                                 zund::OwnerPtr<zund::IGraphicsElementShape> shape) = 0;
        virtual bool HasGraphicsElementShapeHolder(const IGraphicsElementShapeHolderKey* key) const = 0;
        virtual zund::ElementId GetGraphicsElementShapeHolderId(const IGraphicsElementShapeHolderKey* key) const = 0;
    };

    // What the keys of all curve kinds hash and compare by.
    uint64_t HashHolderKeyText(std::wstring_view text); // the same on every machine: it is stored
    std::wstring FormatHolderKeySize(double size);      // three significant digits, the same for equal sizes
    bool AreHolderKeySizesEqual(double a, double b);    // also when they differ by rounding
} // namespace tavo
