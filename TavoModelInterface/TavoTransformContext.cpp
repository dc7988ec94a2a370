#include "TavoModelInterface/TavoTransformContext.h"

namespace tavo
{
    TavoTransformContext& TavoTransformContext::Get()
    {
        static TavoTransformContext context;
        return context;
    }
} // namespace tavo
