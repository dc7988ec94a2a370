// What products know of types: which of them an element can get, and what follows when it got one.
#pragma once

namespace zund
{
    class IElement;

    // Takes part in all changes from one type to another, however they are made, for as long as it lives.
    class TypeChangeHandler
    {
    public:
        TypeChangeHandler();
        virtual ~TypeChangeHandler();
        TypeChangeHandler(const TypeChangeHandler&) = delete;
        TypeChangeHandler& operator=(const TypeChangeHandler&) = delete;

        virtual bool CanHaveType(const IElement&, const IElement&) const { return true; } // the element, and the type that it is to get
        virtual void FollowType(IElement&, const IElement&) const {}                      // the element, and the type that it had
    };
} // namespace zund
