#include "TavoModelInterface/IMepAnnotationText.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& IMepAnnotationText::GetImplementationUid()
    {
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IMepAnnotationText")};
        return uid;
    }

    IMepAnnotationText* IMepAnnotationText::Create(const MepAnnotationTextInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateMepAnnotationText(input);
    }

    IMepAnnotationTextType* IMepAnnotationTextType::Create(const MepAnnotationTextTypeInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateMepAnnotationTextType(input);
    }

    zund::ElementId IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(zund::IDocument* document, bool isInTransaction)
    {
        return TavoIModelFactory::GetOrNone().CreateAndGetMepAnnotationTypeId(document, isInTransaction);
    }
} // namespace tavo
