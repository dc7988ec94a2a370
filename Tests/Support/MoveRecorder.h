// Hears which moves of elements a document announces, and where each element stood at that moment.
#pragma once

#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "ZundModel/IElement.h"

class MoveRecorder : public tavo::IElementTranslateEventHandler
{
public:
    explicit MoveRecorder(const zund::IDocument* document) { tavo::IElementTranslateEventManager::Get()->GetElementTranslateEvent(document)->Add(this); }
    void On(tavo::ElementTranslateEventArgs* args) override
    {
        Moves.push_back(args->GetMoveVector());
        Places.push_back(args->GetElement()->GetElementPosition()->GetPointByIndex(0));
    }
    std::vector<zund::Vector3d> Moves, Places;
};
