/*
 * Builds the smallest document element that counts as a MEP curve and checks how its end points
 * are read and edited. The fixture joins two stubs in one element: one makes it a curve, the other
 * holds the line that gives it a position. Tests obtain the curve through the converter, edit it,
 * then compare both the curve's own end points and the stored line. Both stubs must be registered
 * as persisted classes under GUIDs of their own.
 */
#include <gtest/gtest.h>

#include "Support/Near.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/UserTransaction.h"

using namespace tavo;
using namespace zund;

namespace sample
{
    // Position geometry around a single line, by default 1000 long on the X axis from the origin.
    // Of the overrides only SetGeometry changes that line; the point setter, Translate and
    // Transform refuse, so an edit has to arrive as a whole new line.
    class LineGeometry final : public NdbObjectSchematic, public IPositionGeometry
    {
        ZUND_PERSISTED(sample::LineGeometry, zund::NdbObjectSchematic, "2E0B7C51-4D86-4C1F-9A37-60D1F5B8E401", zund::IPositionGeometry)
        ZUND_PROPERTY(zund::OwnerPtr<zund::ILine3d>, Line, ILine3d::Create(Vector3d(), Vector3d(1000, 0, 0)))

    public:
        OwnerPtr<IPositionGeometry> Clone() const override { return nullptr; }
        // The comma operator stores the element first and then yields true, so setting an owner
        // cannot fail.
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        std::vector<Coordinate3d> GetWorldCoordinateSystems() const override { return {}; }
        std::vector<Coordinate3d> GetLocalCoordinateSystems() const override { return {}; }
        Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const override { return {}; }
        int GetControlPointCount() const override { return 2; }
        // Index 0 is the start and any other index the end, in keeping with the count of 2 above.
        Vector3d GetPointByIndex(int index) const override { return index ? m_Line->GetEndPoint() : m_Line->GetStartPoint(); }
        bool SetPointByIndex(int, const Vector3d&) override { return false; }
        bool Translate(const Vector3d&) override { return false; }
        bool Transform(const Matrix4d&) override { return false; }
        bool SetGeometry(const IGeometry* geometry) override
        {
            // The argument stays with the caller, so a clone is stored. It must not be null and
            // must be a line, as the field holds nothing else.
            FieldForWrite(this, m_Line) = OwnerCast<ILine3d>(geometry->Clone());
            return true;
        }
        const IGeometry* GetGeometry() const override { return m_Line.get(); }
        bool IsSupportedAssociatedPlane(const IPositionAssociatedPlane*) const override { return true; }

    private:
        IElement* m_pOwnerElement = nullptr;
    };

    // Supplies only what the interface demands, mostly null, empty or false answers. The functions
    // that set and read end points are not overridden here, so the tests exercise those that come
    // with IMepCurve. With no connector manager, edits must also work on a curve without
    // connectors.
    class Curve final : public NdbObjectSchematic, public IMepCurve
    {
        ZUND_PERSISTED(sample::Curve, zund::NdbObjectSchematic, "2E0B7C51-4D86-4C1F-9A37-60D1F5B8E402", tavo::IMepCurve)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)

    public:
        bool SetOwnerElement(IElement* element) override { return m_OwnerElement = element, true; }
        IElement* GetOwnerElement() override { return FieldForWrite(this, m_OwnerElement); }
        const IElement* GetOwnerElement() const override { return m_OwnerElement; }
        bool LastHostQuery() const override { return false; }
        ElementId GetBuildingStoreyId() const override { return {}; }
        bool SetBuildingStoreyId(const ElementId&) override { return false; }
        IConnectorManager* GetConnectorManager() override { return nullptr; }
        const IConnectorManager* GetConnectorManager() const override { return nullptr; }
        bool SetConnectorManager(OwnerPtr<IConnectorManager>) override { return false; }
        ElementId GetMepSystemId() const override { return {}; }
        MEPDisciplineId GetMepDiscipline() const override { return MEPDisciplineId::None; }
        RegenDataId GetIndependentParameterUpdateRdId() const override { return {}; }
        void MarkIndependentParameterUpdateRdId() override {}
        IConnector* AddCurveConnector(const Vector3d&) override { return nullptr; }
        bool RemoveCurveConnector(int32_t) override { return false; }
        RegenDataId GetSectionSizeRdId() const override { return {}; }
        void MarkSectionSizeRdId() override {}
        RegenDataId GetPositionRdId() const override { return {}; }
        RegenDataId GetReferencePlaneRdId() const override { return {}; }
        bool SetCurveSimplifyEnum(MepCurveSimplifyEnum) override { return false; }
        MepCurveSimplifyEnum GetCurveSimplifyEnum() const override { return MepCurveSimplifyEnum::Unset; }
    };
} // namespace sample
ZUND_REGISTER_CLASS(sample::LineGeometry)
ZUND_REGISTER_CLASS(sample::Curve)

namespace
{
    // GoogleTest constructs the fixture anew for each test, so every test starts from its own
    // document with an unedited line of length 1000.
    class IMepCurveTest : public testing::Test
    {
    protected:
        IMepCurveTest()
        {
            // The element and its position are created within one transaction, committed before
            // the test body runs and opens any of its own.
            const auto transaction = IUserTransaction::Create(&m_Document, L"Curve", false);
            m_pElement = IGenericElement::Create(&m_Document, std::make_unique<sample::Curve>(), sample::Curve::GetClassId().GetGuid(), OrdinaryElement);
            // The default line of this geometry is the source of the end point (1000, 0, 0) and
            // the length 1000 expected below.
            IElementPosition::Create(m_pElement, std::make_unique<sample::LineGeometry>(), nullptr);
            transaction->Commit();
        }
        // Reaches the stored line itself, because its parameters show more than the two end points
        // do. Call it again after each edit: SetGeometry replaces the line object, so an earlier
        // reference would dangle. The as_const keeps the lookup on const overloads.
        const ILine3d& GetLine() const { return *ObjectCast<ILine3d>(std::as_const(*m_pElement->GetElementPosition()).GetPositionGeometry()->GetGeometry()); }

        IDocument m_Document;
        IGenericElement* m_pElement;
    };
} // namespace

TEST_F(IMepCurveTest, IsWhatItsElementCarries)
{
    IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(m_pElement);
    ASSERT_TRUE(curve);
    EXPECT_EQ(curve->GetElementId(), m_pElement->GetElementId());
    EXPECT_EQ(TavoAndZundElementConverter::ToMepFitting(m_pElement), nullptr);
    // Comparing whole vectors also proves that the element is listed once and that nothing else in
    // the document counts as MEP.
    EXPECT_EQ(TavoElementUtils::GetMepElements(&m_Document), std::vector<IElement*>{m_pElement});
    EXPECT_DOUBLE_EQ(TavoElementUtils::GetLengthOfPositionCurve(curve), 1000);
}

// What is placed from the point of parameter 0, as air terminals are, stays when the curve is drawn out and goes along when it is shifted.
TEST_F(IMepCurveTest, ADrawnOutStartKeepsThePointOfParameterZero)
{
    IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(m_pElement);
    const auto transaction = IUserTransaction::Create(&m_Document, L"Draw", false);
    // Lengthens the line backwards by 500, so the start now lies before the point of parameter 0,
    // which remains at the origin.
    EXPECT_TRUE(curve->SetStartPoint(Vector3d(-500, 0, 0)));
    EXPECT_TRUE(IsNear(GetLine().GetPointByParameter(0), Vector3d(0, 0, 0)));
    // The start passes the origin, leaving parameter 0 outside the segment from 200 to 1000;
    // evaluating it must still give the origin.
    EXPECT_TRUE(curve->SetStartPoint(Vector3d(200, 0, 0)));
    EXPECT_TRUE(IsNear(GetLine().GetPointByParameter(0), Vector3d(0, 0, 0)));
    // Both ends move by (0, 300, 0), so the point of parameter 0 follows from the origin to (0,
    // 300, 0) and does not jump to the new start at (200, 300, 0).
    EXPECT_TRUE(curve->SetStartAndEndPoint(Vector3d(200, 300, 0), Vector3d(1000, 300, 0)));
    EXPECT_TRUE(IsNear(GetLine().GetPointByParameter(0), Vector3d(0, 300, 0)));
    EXPECT_TRUE(IsNear(curve->GetStartPoint(), Vector3d(200, 300, 0)));
    EXPECT_TRUE(IsNear(curve->GetEndPoint(), Vector3d(1000, 300, 0)));
}

TEST_F(IMepCurveTest, RefusesLengthsThatNoCurveMayHave)
{
    IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(m_pElement);
    // The start is at the origin, so each X value is also the length asked for. Zero, 0.9, 1.1e7
    // and infinity must all be refused.
    for (const double end : {0.0, 0.9, 1.1e7, Constants::MATH_INFINITY})
        EXPECT_FALSE(curve->SetEndPoint(Vector3d(end, 0, 0))) << end;
    // A refused edit leaves the old end in place.
    EXPECT_TRUE(IsNear(curve->GetEndPoint(), Vector3d(1000, 0, 0)));
    // Exactly 1 is accepted, which puts the lower limit above 0.9 and no higher than 1.
    EXPECT_TRUE(curve->SetEndPoint(Vector3d(1, 0, 0)));
}
