// A project with a level, and walls and columns to make rooms of: elements that show a solid and nothing else.
#pragma once

#include "RukView/ILevel.h"
#include "Support/ProjectDocument.h"
#include "TavoModel/Space/Space.h"
#include "ZundModel/UserTransaction.h"

namespace sample
{
    class SpaceDocument : public ProjectDocument
    {
    public:
        SpaceDocument();
        zund::IElement* AddWall(double x, double y, double width, double depth, double height = 3000) const; // from one corner on
        std::vector<zund::ElementId> AddRoom(const zund::Vector2d& corner = {}) const; // south, north, west, east: 5,000 by 4,000 outside, 200 thick
        tavo::SpaceInput MakeInput(const std::vector<zund::ElementId>& referenceIds, const zund::Vector3d& point = {1000, 1000, 0}) const; // 3,000 high
        tavo::Space* GetSpace(const zund::ElementId& id) const;

        template <class Action>
        bool Change(Action action) const
        {
            const auto transaction = zund::IUserTransaction::Create(*this, L"Change", false);
            action();
            return transaction->Commit();
        }

        ruk::ILevel* Level = nullptr; // at 0
    };
} // namespace sample
