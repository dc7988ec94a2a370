#include "TavoModelInterface/TavoTransformContext.h"

namespace tavo
{
    TavoTransformContext& TavoTransformContext::Get()
    {
        static auto& context = *new TavoTransformContext();
        return context;
    }
} // namespace tavo
