// An element's model graphics.
#pragma once

#include "ZundModel/ElementPart.h"
#include "ZundModel/Regeneration.h"

namespace zund
{
    class IGraphicsElementShape;

    // Graphics that undo states and copies share until one of them is changed. Its stored form stands beside the shape's class.
    class SharedGraphicsShape
    {
    public:
        const IGraphicsElementShape* Get() const { return m_Shape.get(); }
        IGraphicsElementShape* GetForWrite();                                 // unshares it first
        void Set(OwnerPtr<IGraphicsElementShape> shape, IDocument* document); // the one in which references to shared shapes are looked up
        OwnerPtr<IGraphicsElementShape> Clone() const;

    private:
        friend struct NdbField<SharedGraphicsShape>;
        std::shared_ptr<IGraphicsElementShape> m_Shape;
        bool m_HasDocument = false; // a loaded shape gets it when its element is attached
    };
    template <>
    struct NdbField<SharedGraphicsShape> : NdbValueField<SharedGraphicsShape>
    {
        static void Visit(SharedGraphicsShape& field, NdbFieldVisitor& visitor);
        static NdbValue Save(const SharedGraphicsShape& field);
        static bool Load(SharedGraphicsShape& field, const NdbValue& value);
    };

    class IElementModelShape : public ElementPart
    {
        ZUND_PERSISTED(zund::IElementModelShape, zund::NdbObjectSchematic, "3C595BA4-F583-40C6-AAC1-0E72E09F8CBE")
        ZUND_PROPERTY(zund::SharedGraphicsShape, Shape)

    public:
        // Null until built. It may be shared with undo states and copies: whoever changes it sets a changed clone.
        const IGraphicsElementShape* GetGraphicsElementShape() const { return m_Shape.Get(); }
        void SetGraphicsElementShape(OwnerPtr<IGraphicsElementShape> shape); // marks the datum below and raises the model-shape-change event
        void ShareGraphicsElementShape(const SharedGraphicsShape& shape);    // likewise
        OwnerPtr<IGraphicsElementShape> CloneGraphicsElementShape() const;
        RegenDataId GetGraphicsShapeRdId() const;
        void PrepareModelShape() {}
    };
} // namespace zund
