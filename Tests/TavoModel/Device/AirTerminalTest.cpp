// Air terminals on the side and at the end of a duct.
#include <gtest/gtest.h>

#include "Host/DeviceFamilies.h"
#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoTransformContext.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Gives each test a duct of 300 × 200 along X at height 3000, with one terminal under it and
    // one at its start. Neither is connected yet; the tests do that.
    class AirTerminal : public testing::Test
    {
    protected:
        // The body runs after the member initializers, so the duct already exists here.
        AirTerminal()
        {
            m_Document.Change([&] {
                const ElementId typeId = host::LoadDeviceFamilies(m_Document).at(host::Device::AirTerminal);
                const auto place = [&](const Vector3d& point) {
                    return TavoAndZundElementConverter::ToMepDevice(m_Document->GetElement(host::PlaceDevice(m_Document, typeId, m_Document.LevelId, point)));
                };
                // The duct's lower face is at 3000 - 200 / 2 = 2900.
                m_pBelow = place({2000, 0, 2900});
                m_pAtStart = place({0, 0, 3000});
                // A third of a turn about (1, 1, 1) takes X to Y, Y to Z and Z to X. The axis
                // passes through the terminal's place, which therefore stays.
                Transform(*m_pAtStart, Matrix4d::MakeRotate({0, 0, 3000}, Vector3d(1, 1, 1).Normalize(), Constants::MATH_PI * 2 / 3)); // it blows along X
            });
        }
        void Connect(IMepDevice* terminal, IConnector* connector)
        {
            m_Document.Change([&] { GetConnector(terminal, 0)->ConnectTo(connector); });
        }
        // Serves ducts and devices alike, as both reach their transformation through the owner
        // element. Has to be called within a Change.
        template <class T>
        static void Transform(T& element, const Matrix4d& matrix)
        {
            element.GetOwnerElement()->GetTransformationComponent()->Transform(matrix);
        }
        static Vector3d GetPlace(const IMepDevice& terminal) { return terminal.GetOwnerElement()->GetElementPosition()->GetPointByIndex(0); }

        sample::DuctDocument m_Document;
        // Initialized from m_Document, so it must stay declared after it.
        Duct* const m_pDuct = m_Document.AddDuct(m_Document.MakeRectangular({0, 0, 3000}, {5000, 0, 3000}, 300, 200));
        IMepDevice* m_pBelow = nullptr;
        IMepDevice* m_pAtStart = nullptr;
    };
} // namespace

TEST_F(AirTerminal, FollowsItsDuctOnce)
{
    // The new connector is given by a point on the duct's axis, although the terminal sits 100
    // lower on its face.
    m_Document.Change([&] { GetConnector(m_pBelow, 0)->ConnectTo(m_pDuct->AddCurveConnector({2000, 0, 3000})); });
    const Vector3d place = GetPlace(*m_pBelow);
    const Vector3d move(100, 200, 300);
    m_Document.Change([&] { Transform(*m_pDuct, Matrix4d::MakeTranslate(move)); });
    EXPECT_TRUE(IsNear(GetPlace(*m_pBelow), place + move));
    // Now both are moved, as when a user has selected both. The context names them, so the
    // terminal must not follow the duct on top of its own move: its total is move * 2, not move *
    // 3.
    m_Document.Change([&] {
        TavoTransformContext::Get().SetTransformElementIds({m_pDuct->GetElementId(), m_pBelow->GetElementId()});
        Transform(*m_pDuct, Matrix4d::MakeTranslate(move));
        Transform(*m_pBelow, Matrix4d::MakeTranslate(move));
        // Cleared within the same step, or later steps would still take these two as selected.
        TavoTransformContext::Get().SetTransformElementIds({});
    });
    EXPECT_TRUE(IsNear(GetPlace(*m_pBelow), place + move * 2)) << "selected, too";
    // The height grows from 200 to 400 about the axis, so the lower face sinks by 100 and the
    // terminal with it.
    m_Document.Change([&] { m_pDuct->SetHeight(400); });
    EXPECT_TRUE(IsNear(GetPlace(*m_pBelow), place + move * 2 - Vector3d(0, 0, 100))) << "on the face of the higher duct";
    EXPECT_TRUE(GetConnector(m_pBelow, 0)->IsConnected());
}

TEST_F(AirTerminal, IsJoinedBesideItselfAlsoToALeaningRiser)
{
    DuctInput input = m_Document.MakeRectangular({0, 5000, 0}, {0, 5000, 3000}, 300, 200);
    input.CurveNormal = Vector3d::UnitY;
    Duct* const riser = m_Document.AddDuct(input);
    // Sets the terminal beside the riser at x = 100, half of the side of 200, by moving it by the
    // difference from where it is.
    m_Document.Change([&] { Transform(*m_pBelow, Matrix4d::MakeTranslate(Vector3d(100, 5000, 1000) - GetPlace(*m_pBelow))); });
    m_Document.Change([&] { GetConnector(m_pBelow, 0)->ConnectTo(riser->AddCurveConnector({0, 5000, 1000})); });
    // Leans the riser by 0.03 radians, about 1.7 degrees, around its foot.
    m_Document.Change([&] { Transform(*riser, Matrix4d::MakeRotate({0, 5000, 0}, Vector3d::UnitY, 0.03)); });
    const Vector3d axis = (riser->GetEndPoint() - riser->GetStartPoint()).Normalize();
    // Connectors 0 and 1 are the ends, so 2 is the one added at height 1000. It has to stay 1000
    // along the leaning axis instead of keeping its height.
    EXPECT_TRUE(IsNear(GetConnector(riser, 2)->GetCoordinate().GetOrigin(), riser->GetStartPoint() + axis * 1000));
}

TEST_F(AirTerminal, GoesWithADuctThatIsConnectedOnlyToAirTerminals)
{
    Connect(m_pAtStart, GetConnector(m_pDuct, 0));
    m_Document.Change([&] { GetConnector(m_pBelow, 0)->ConnectTo(m_pDuct->AddCurveConnector({2000, 0, 3000})); });
    const Vector3d atStart = GetPlace(*m_pAtStart), below = GetPlace(*m_pBelow);
    const Vector3d move(100, 200, 300);
    // The terminals are not moved here themselves. Their joints may neither hold the duct back nor
    // break.
    EXPECT_TRUE(m_Document.Change([&] { Transform(*m_pDuct, Matrix4d::MakeTranslate(move)); }));
    EXPECT_TRUE(IsNear(m_pDuct->GetStartPoint(), move + Vector3d(0, 0, 3000)));
    EXPECT_TRUE(IsNear(GetPlace(*m_pAtStart), atStart + move));
    EXPECT_TRUE(IsNear(GetPlace(*m_pBelow), below + move));
    EXPECT_TRUE(GetConnector(m_pAtStart, 0)->IsConnected() && GetConnector(m_pBelow, 0)->IsConnected());
}

TEST_F(AirTerminal, IsMirroredWithTheDuctsThatCarryIt)
{
    Duct* const next = m_Document.AddDuct(m_Document.MakeRectangular({5000, 0, 3000}, {5000, 3000, 3000}, 300, 200));
    // The elbow is made before the terminals are joined, and its id is needed below: it has to be
    // mirrored together with both ducts.
    m_Document.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(m_pDuct, 1), GetConnector(next, 0)); });
    std::vector<IMepDevice*> terminals{m_pBelow};
    const ElementId typeId = m_pBelow->GetElement()->GetBasicInformation()->GetTypeId();
    for (const int side : {1, -1})
        m_Document.Change([&] {
            // Half the width of 300 from the axis, so on the left or right face of the duct.
            const Vector3d place(1000, side * 150, 3000);
            terminals.push_back(
                TavoAndZundElementConverter::ToMepDevice(m_Document->GetElement(host::PlaceDevice(m_Document, typeId, m_Document.LevelId, place))));
            // Turning by 90 degrees about X takes Z to -Y for side 1 and to +Y for side -1, in
            // both cases towards the duct.
            Transform(*terminals.back(), Matrix4d::MakeRotate(place, Vector3d::UnitX, side * Constants::MATH_PI_2));
        });
    for (IMepDevice* const terminal : terminals)
        Connect(terminal, m_pDuct->AddCurveConnector(GetPlace(*terminal)));

    const std::set<ElementId> ductIds{m_pDuct->GetElementId(), next->GetElementId(), m_Document.GetFittings()[0]->GetElementId()};
    // The six cases run one after another on the same document, each starting from the result of
    // the last. This is why the expected end and the frames before are taken anew in each pass.
    for (const bool areSelected : {true, false})
        for (const Vector3d& normal : {Vector3d::UnitX, Vector3d::UnitY, Vector3d::UnitZ})
        {
            SCOPED_TRACE(testing::Message() << normal.GetX() << normal.GetY() << normal.GetZ() << areSelected);
            const Matrix4d mirror = Matrix4d::MakeMirror({}, normal);
            const Vector3d end = Vector3dUtils::TransformPoint(next->GetEndPoint(), mirror);
            std::vector<Coordinate3d> before;
            std::set<ElementId> ids = ductIds;
            for (IMepDevice* const terminal : terminals)
            {
                before.push_back(GetConnector(terminal, 0)->GetCoordinate());
                // When not selected, the terminals get no transformation of their own and have to
                // be carried along by the duct.
                if (areSelected)
                    ids.insert(terminal->GetElementId());
            }
            EXPECT_TRUE(m_Document.Change([&] {
                // Must be set before the first element is transformed, as joined elements may
                // react to each single transformation.
                TavoTransformContext::Get().SetTransformElementIds(ids);
                for (const ElementId& id : ids)
                    EXPECT_TRUE(m_Document->GetElement(id)->GetTransformationComponent()->Transform(mirror));
                TavoTransformContext::Get().SetTransformElementIds({});
            }));
            EXPECT_TRUE(IsNear(next->GetEndPoint(), end));
            for (size_t i = 0; i < terminals.size(); ++i)
            {
                const Coordinate3d throat = GetConnector(terminals[i], 0)->GetCoordinate();
                // Only origin and Z are compared: the mirror image of a right-handed frame is
                // left-handed, so X and Y can't both match.
                EXPECT_TRUE(IsNear(throat.GetOrigin(), Vector3dUtils::TransformPoint(before[i].GetOrigin(), mirror))) << i;
                EXPECT_TRUE(IsNear(throat.GetZ(), Vector3dUtils::TransformVector(before[i].GetZ(), mirror))) << i;
            }
        }
}

TEST_F(AirTerminal, StaysWhenItsDuctAndItsLevelAreDeleted)
{
    for (const bool isTogether : {true, false})
    {
        ElementId levelId;
        DuctInput input = m_Document.MakeRectangular({0, 0, 3000}, {5000, 0, 3000}, 300, 200);
        // A level of its own, since the one of the fixture also carries other elements. The id
        // goes both into the duct's input and to the terminal.
        m_Document.Change([&] { input.LevelId = levelId = ruk::ILevel::Create(m_Document, L"2F", 3000)->GetElementId(); });
        Duct* const duct = m_Document.AddDuct(input);
        IMepDevice* terminal = nullptr;
        m_Document.Change([&] {
            const ElementId typeId = m_pBelow->GetElement()->GetBasicInformation()->GetTypeId();
            terminal = TavoAndZundElementConverter::ToMepDevice(m_Document->GetElement(host::PlaceDevice(m_Document, typeId, levelId, {2000, 0, 2900})));
        });
        m_Document.Change([&] { GetConnector(terminal, 0)->ConnectTo(duct->AddCurveConnector({2000, 0, 3000})); });
        const ElementId ductId = duct->GetElementId();
        m_Document.Change([&] {
            // Either both in one call or the level first and then the duct. With && the duct is
            // deleted only if the level could be.
            isTogether ? m_Document->DeleteElements({ductId, levelId}) : m_Document->DeleteElement(levelId) && m_Document->DeleteElement(ductId);
        });
        // The terminal pointer stays usable because the terminal itself was not deleted.
        EXPECT_TRUE(IsNear(GetPlace(*terminal), {2000, 0, 2900})) << isTogether;
        // Both deletions were made in one step, so a single Undo brings back duct, level and
        // joint.
        UndoRedoUtils::Undo(m_Document);
        EXPECT_TRUE(GetConnector(terminal, 0)->IsConnected());
        EXPECT_TRUE(IsNear(GetPlace(*terminal), {2000, 0, 2900})) << isTogether;
    }
}
