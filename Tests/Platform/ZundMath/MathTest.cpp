/*
 * Checks the basic geometry types: comparisons with a tolerance, vectors, matrices, frames, boxes
 * and intervals, and how they are stored. Much of it pins down the edge cases that other geometry
 * has to live with, such as zero vectors, infinite limits, NaN and empty boxes. Results of
 * calculations are mostly compared by IsNear, while exact comparisons mark places where a result
 * must be free of rounding. ExpectStoredBitForBit does the same for values that were saved and
 * loaded.
 */
#include "ZundMath/Coordinate3d.h"
#include "ZundMath/MathUtils.h"
#include "ZundDatabase/NdbField.h"

#include "Support/Near.h"

using namespace zund;

namespace
{
    constexpr double Pi = Constants::MATH_PI, Infinity = Constants::MATH_INFINITY;
    constexpr Vector3d X = Vector3d::UnitX, Y = Vector3d::UnitY, Z = Vector3d::UnitZ; // constants while the module loads

    // Works for types that have both NdbField and NdbDoubles. The numbers are compared without a
    // tolerance, since a value that drifted a little with each save would slip past IsNear.
    template <class T>
    void ExpectStoredBitForBit(const T& value)
    {
        T loaded;
        ASSERT_TRUE(NdbField<T>::Load(loaded, NdbField<T>::Save(value)));
        EXPECT_EQ(NdbDoubles<T>::Get(loaded), NdbDoubles<T>::Get(value));
    }
} // namespace

TEST(MathUtils, ALimitThatIsJustReachedIsNotExceeded)
{
    // 10.5, 9.5 and 0.5 are exact in binary, so the difference equals the tolerance precisely and
    // the test does not hang on rounding.
    EXPECT_FALSE(MathUtils::IsGreaterThan(10.5, 10, 0.5));
    EXPECT_TRUE(MathUtils::IsGreaterThan(10.75, 10, 0.5));
    EXPECT_FALSE(MathUtils::IsLessThan(9.5, 10, 0.5));
    EXPECT_TRUE(MathUtils::IsGreaterThan(Infinity, 1e9, 1));
    // Infinity minus infinity is NaN, so equal infinities need care: neither exceeds the other,
    // and IsEqual must call them equal.
    EXPECT_FALSE(MathUtils::IsGreaterThan(Infinity, Infinity, 1));
    EXPECT_FALSE(MathUtils::IsGreaterThan(std::nan(""), 0, 1));
    EXPECT_TRUE(MathUtils::IsEqual(Infinity, Infinity, 1e-6));
    EXPECT_FALSE(MathUtils::IsEqual(Infinity, -Infinity, 1e-6));
}

TEST(Vector, NormalizingAShortVectorGivesExactlyZero)
{
    // The length is about 4.2e-7. Dividing by it would turn rounding noise into a direction, so
    // the result is zero and callers can test for that.
    Vector3d almostZero(3e-7, 3e-7, 0);
    EXPECT_EQ(almostZero.Normalize().GetLength(), 0);
    EXPECT_EQ(Vector3d(0, 0, 5).Normalize().GetZ(), 1);
    EXPECT_FALSE(Vector3d(0, 0, Infinity).IsValid());
    EXPECT_FALSE(Vector3d(std::nan(""), 0, 0).IsValid());
}

TEST(Vector, AnglesBetweenTwoDirections)
{
    EXPECT_EQ(Vector3dUtils::GetAngle(X * 3, X * 7), 0);
    EXPECT_DOUBLE_EQ(Vector3dUtils::GetAngle(X, -X), Pi);
    EXPECT_EQ(Vector3dUtils::GetAngle(X, Vector3d()), 0);
    EXPECT_TRUE(Vector3dUtils::IsParallel(X, -X * 1000, 1e-6));
    // A zero vector counts as parallel to Y but not as perpendicular to it, and its angle to X is
    // 0.
    EXPECT_TRUE(Vector3dUtils::IsParallel(Vector3d(), Y, 1e-6));
    EXPECT_FALSE(Vector3dUtils::IsPerpendicular(Vector3d(), Y, 1e-6));
    EXPECT_TRUE(Vector3dUtils::IsPerpendicular(X * 1e6, Y * 1e-3, 1e-9));
    // The angle is about 0.001, ten times the tolerance.
    EXPECT_FALSE(Vector3dUtils::IsParallel(X, Vector3d(1000, 1, 0), 1e-4)); // an angle, whatever the lengths
}

TEST(Vector, DirectedAnglesRunFromZeroToAFullTurn)
{
    EXPECT_DOUBLE_EQ(Vector3dUtils::GetAngle(X, Y, Z), Pi / 2);
    // Looking along the opposite axis turns a quarter into the remaining three quarters.
    EXPECT_DOUBLE_EQ(Vector3dUtils::GetAngle(X, Y, -Z), 3 * Pi / 2);
    // The true angle is 5e-7 short of a full turn. It is brought to 0, so that directions which
    // are nearly the same do not come out as far apart.
    EXPECT_EQ(Vector3dUtils::GetAngle(X, Vector3d(1, -5e-7, 0), Z), 0); // just below a full turn
    EXPECT_EQ(Vector3dUtils::GetAngle(X, Z * 2, Z), 0);                 // no part in the plane
    const Vector3d from(3, 1, 7), to(-2, 5, 1), axis(1, 1, 2);
    const Vector3d turned = Vector3dUtils::RotateVectorAroundAxis(from, axis, Vector3dUtils::GetAngle(from, to, axis));
    // The cross product with the axis drops the part along it, which a turn cannot change. Being
    // parallel would also allow the opposite direction, so the dot product below must be positive.
    EXPECT_TRUE(Vector3dUtils::IsParallel(turned.Cross(axis), to.Cross(axis), 1e-9));
    EXPECT_GT(turned.Cross(axis).Dot(to.Cross(axis)), 0);
    EXPECT_DOUBLE_EQ(Vector2dUtils::GetAngle(Vector2d(0, 1), Vector2d(1, 0)), 3 * Pi / 2);
    EXPECT_TRUE(IsNear(Vector2dUtils::Rotate(Vector2d::UnitX, Constants::MATH_3PI_2), Vector2d(0, -1)));
}

TEST(Matrix, TheLeftFactorIsAppliedFirst)
{
    const Matrix4d move = Matrix4d::MakeTranslate(Vector3d(10, 0, 0)), turn = Matrix4d::MakeRotate(Vector3d(), Z * 5, Pi / 2);
    // The origin is moved to (10, 0, 0) and then turned to (0, 10, 0). In the other order the turn
    // leaves it in place. The axis need not have length 1.
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(Vector3d(), move * turn), Vector3d(0, 10, 0)));
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(Vector3d(), turn * move), Vector3d(10, 0, 0)));
    // A vector has a direction but no place, so the move does not affect it.
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformVector(Vector3d(1, 0, 0), turn * move), Vector3d(0, 1, 0)));
    // The plane is x = 1, so 5 lies 4 beyond it and goes to -3. The scaling below stretches the
    // same distance of 4 to 12, which gives 13.
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(Vector3d(5, 5, 5), Matrix4d::MakeMirror(Vector3d(1, 0, 0), X * 2)), Vector3d(-3, 5, 5)));
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(Vector3d(5, 5, 5), Matrix4d::MakeScale(Vector3d(1, 5, 5), 3)), Vector3d(13, 5, 5)));
}

TEST(Matrix, TellsMovesTurnsAndMirrorsApart)
{
    const Matrix4d move = Matrix4d::MakeTranslate(X), scale = Matrix4d::MakeScale(Vector3d(), 2), mirror = Matrix4d::MakeMirror(Vector3d(), Y);
    EXPECT_TRUE(move.GetRotation().IsIdentity());
    EXPECT_FALSE(move.IsIdentity());
    // GetRotation drops the move but keeps the scale, so it need not be a pure turn.
    EXPECT_FALSE(scale.GetRotation().IsIdentity());
    EXPECT_TRUE(mirror.IsMirror());
    EXPECT_FALSE((mirror * mirror).IsMirror());
    EXPECT_TRUE((mirror * mirror).IsIdentity());
    // An axis without length gives the identity, not a matrix full of NaN.
    EXPECT_TRUE(Matrix4d::MakeRotate(X, Vector3d(), 1).IsIdentity());
}

TEST(Coordinate3d, IsRightHandedWhateverItIsMadeFrom)
{
    struct Case
    {
        Vector3d GivenX, GivenY, X, Y;
    };
    // The given x leads and y is brought to a right angle with it. If y is zero or parallel to x,
    // a substitute is found: Y with -Y yields -X, and Z with Z yields X. A missing x is derived
    // from y.
    for (const Case& c : {Case{X * 3, Vector3d(5, 7, 0), X, Y}, Case{X, Vector3d(), X, Y}, Case{Y, -Y, Y, -X}, Case{Z, Z, Z, X}, Case{Vector3d(), Y, X, Y}})
    {
        const Coordinate3d frame(Vector3d(1, 2, 3), c.GivenX, c.GivenY);
        EXPECT_TRUE(IsNear(frame.GetX(), c.X));
        EXPECT_TRUE(IsNear(frame.GetY(), c.Y));
        EXPECT_TRUE(IsNear(frame.GetZ(), c.X.Cross(c.Y)));
    }
    EXPECT_TRUE(IsNear(Coordinate3d(Vector3d(), X).GetX(), Y));
    // Made from a single direction, the frame has a level x axis. A vertical direction leaves that
    // choice open, and the next line settles it as X.
    EXPECT_EQ(Coordinate3d(Vector3d(), Vector3d(1, 2, 3)).GetX().GetZ(), 0);
    EXPECT_TRUE(IsNear(Coordinate3d(Vector3d(), -Z).GetX(), X));
}

TEST(Coordinate3d, MatricesLeadFromAndToItsOwnCoordinates)
{
    // The two directions are 60 degrees apart, so the frame has to straighten them first.
    Coordinate3d frame(Vector3d(10, 20, 30), Vector3d(1, 1, 0), Vector3d(0, 1, 1));
    const Vector3d local(4, 5, 6), world = frame.GetWorldPoint(local);
    EXPECT_TRUE(IsNear(frame.GetLocalPoint(world), local));
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(local, frame.GetWorldMatrix()), world));
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(world, frame.GetLocalMatrix()), local));
    // The world frame's matrix for another frame leads from that frame's coordinates to the world,
    // as GetWorldMatrix does. Swapping the two gives the way back.
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(local, Coordinate3d().GetTransformMatrix(frame)), world));
    EXPECT_TRUE(IsNear(Vector3dUtils::TransformPoint(world, frame.GetTransformMatrix(Coordinate3d())), local));
    // The distance has a sign: points below the frame's plane come out negative.
    EXPECT_DOUBLE_EQ(Coordinate3dUtils::DistanceToXOY(frame, frame.GetWorldPoint(Vector3d(1, 1, -7))), -7);

    const Vector3d x = frame.GetX(), y = frame.GetY();
    frame.Transform(Matrix4d::MakeMirror(Vector3d(), Z));
    EXPECT_TRUE(IsNear(frame.GetX(), Vector3d(x.GetX(), x.GetY(), -x.GetZ())));
    // Mirroring all three axes would leave a left-handed frame. Instead x and y are mirrored and z
    // is formed anew from their cross product.
    EXPECT_TRUE(IsNear(frame.GetZ(), frame.GetX().Cross(Vector3d(y.GetX(), y.GetY(), -y.GetZ()))));
    frame.Set(Vector3d(), frame.GetY(), frame.GetX()); // its own axes
    EXPECT_NEAR(frame.GetX().Dot(frame.GetY()), 0, 1e-12);
}

TEST(Box3d, EmptyAndInfiniteBoxes)
{
    const Box3d all(Vector3d(-Infinity, -Infinity, -Infinity), Vector3d(Infinity, Infinity, Infinity)), unit(Vector3d(), Vector3d(1, 1, 1));
    Box3d merged;
    EXPECT_TRUE(merged.IsEmpty());
    // An empty box lies in nothing and meets nothing, not even the infinite one, and merging it
    // into another changes nothing.
    EXPECT_FALSE(merged.IsIn(all, 1));
    EXPECT_FALSE(merged.IsIntersect(all, 1));
    merged.MergeBox(unit);
    merged.MergeBox(Box3d());
    EXPECT_TRUE(IsNear(merged, unit, 0));
    EXPECT_FALSE(all.IsEmpty());
    EXPECT_TRUE(unit.IsIn(all, 0));
    EXPECT_FALSE(all.IsIn(unit, 0));

    // Leaves a gap of 0.01 to the unit box, which lies between the two tolerances tried.
    merged.Translate(Vector3d(1.01, 0, 0));
    EXPECT_FALSE(merged.IsIntersect(unit, 0.001));
    EXPECT_TRUE(merged.IsIntersect(unit, 0.1));
    // The centre stays at x = 1.51, and half the width grows from 0.5 to 1.5, giving 0.01 to 3.01.
    // In z the box shrinks to 0.25 to 0.75.
    merged.ScaleBasedOnCenterPoint(3, 1, 0.5);
    EXPECT_TRUE(IsNear(merged, Box3d(Vector3d(0.01, 0, 0.25), Vector3d(3.01, 1, 0.75))));
}

TEST(Intervald, AnEmptyOneMeetsNothing)
{
    Intervald range;
    EXPECT_FALSE(range.IsIntersect(Intervald(-Infinity, Infinity), 1));
    // The first value makes the interval 5 to 5, and the second widens it to 2 to 5. Starting from
    // 0 instead of empty would give another middle.
    range.Merge(5);
    range.Merge(2);
    EXPECT_EQ(range.Middle(), 3.5);
    EXPECT_TRUE(range.IsIntersect(Intervald(5.5, 9), 0.5));
    EXPECT_FALSE(range.IsIntersect(Intervald(5.6, 9), 0.5));
}

TEST(StoredValues, ComeBackBitForBit)
{
    // Values like 0.1 have no exact binary form, so they show whether digits get lost. The empty
    // box and 1e300 cover the unusual ends.
    const Coordinate3d frame(Vector3d(0.1, 0.2, 0.3), Vector3d(1, 2, 3), Vector3d(3, 1, 2));
    ExpectStoredBitForBit(frame);
    ExpectStoredBitForBit(frame.GetWorldMatrix());
    ExpectStoredBitForBit(Box3d());
    ExpectStoredBitForBit(Vector2d(-0.1, 1e300));
}
