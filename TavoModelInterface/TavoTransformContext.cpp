#include "TavoModelInterface/TavoTransformContext.h"

#include "ZundModel/Copying.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        struct CopiesInContext // they are moved together
        {
            CopiesInContext()
            {
                ICopyOperator::SetMoveCallback([](const std::set<ElementId>& ids) { TavoTransformContext::Get().SetTransformElementIds(ids); });
            }
            ~CopiesInContext() { ICopyOperator::SetMoveCallback(nullptr); }
        };
        const CopiesInContext s_CopiesInContext; // for as long as this library is loaded
    }                                            // namespace

    TavoTransformContext& TavoTransformContext::Get()
    {
        static auto& context = *new TavoTransformContext();
        return context;
    }
} // namespace tavo
