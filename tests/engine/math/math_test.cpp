/*
 * Checks the vector, rotation, matrix, bounds, rounding and colour helpers against results worked
 * out by hand. Rotations are judged by where they send a vector or by the angle between them,
 * because one rotation can have several sets of Euler angles. The remaining tests fix the answers
 * for degenerate, overflowing and malformed input.
 */
#include "engine/math/bounds.hpp"
#include "engine/math/color.hpp"

#include <gtest/gtest.h>

static void Same(Vec3 a, Vec3 b) { EXPECT_LT(Distance(a, b), 1e-4f) << a.X << ' ' << a.Y << ' ' << a.Z; }

TEST(Maths, TurnsFollowOneConvention) {
  Same(Quat::AngleAxis(90, Vec3::Up) * Vec3::Forward, Vec3::Right);
  Same(Quat::Euler(90, 0, 0) * Vec3::Forward, -Vec3::Up);
  Same(Quat::Euler(0, 0, 90) * Vec3::Right, Vec3::Up);
  // Euler angles apply the turn about Z first, then X, then Y, so the nested products on the right
  // must be read from the inside out.
  Same(Quat::Euler(30, 40, 50) * Vec3::One,
       Quat::Euler(0, 40, 0) * (Quat::Euler(30, 0, 0) * (Quat::Euler(0, 0, 50) * Vec3::One)));
}

TEST(Maths, RotationsCanBeReadBack) {
  // Pitches of 90 and 270 are included because yaw and roll then turn about the same axis, and the
  // angles read back may differ from those put in.
  for (Vec3 angles : {Vec3{10, 20, 30}, Vec3{350, 180, 90}, Vec3{90, 45, 0}, Vec3{270, 300, 0}, Vec3{0, 0, 180}}) {
    Quat q = Quat::Euler(angles);
    EXPECT_LT(Angle(Quat::Euler(q.ToEuler()), q), 0.2f) << angles.X;
    Quat looks = Quat::Look(q * Vec3::Forward, q * Vec3::Up);
    EXPECT_LT(Angle(looks, q), 0.2f) << angles.X;
  }
  EXPECT_EQ(Quat::Look(Vec3::Zero), Quat::Identity);
  Same(Quat::Look(Vec3::Up) * Vec3::Forward, Vec3::Up);
  Same(Quat::FromTo(Vec3::Up, -Vec3::Up) * Vec3::Up, -Vec3::Up);
}

TEST(Maths, DegenerateInputsHaveAnAnswer) {
  EXPECT_EQ(Normalized(Vec3{1e-6f, 0, 0}), Vec3::Zero);
  EXPECT_EQ(Angle(Vec3::Zero, Vec3::Up), 0);
  EXPECT_EQ(RotateTowards(Quat::Identity, Quat::Identity, 10), Quat::Identity);
  EXPECT_EQ(MoveTowards(Vec3::Up, Vec3::Up, 0), Vec3::Up);
  EXPECT_EQ(InverseLerp(2, 2, 5), 0);
}

TEST(Maths, RoundingSaturatesAndHalvesGoToEven) {
  EXPECT_EQ(RoundToInt(2.5), 2);
  EXPECT_EQ(RoundToInt(-3.5), -4);
  EXPECT_EQ(CeilToInt(1e20), std::numeric_limits<int>::max());
  EXPECT_EQ(FloorToInt(-Infinity), std::numeric_limits<int>::min());
  EXPECT_EQ(RoundToInt(std::nan("")), 0);
}

TEST(Maths, AMatrixUndoesItsInverse) {
  Mat4 m = Mat4::Placed({1, 2, 3}, Quat::Euler(10, 20, 30), {1, 2, 0.5f});
  Same(Inverse(m).Point(m.Point({4, 5, 6})), {4, 5, 6});
  Same(m.Point({0, 1, 0}), Vec3{1, 2, 3} + Quat::Euler(10, 20, 30) * Vec3{0, 2, 0});
  // A quarter turn about Y swaps the extents along X and Z, so {2, 4, 6} becomes {6, 4, 2}.
  Bounds box = Mat4::Placed({5, 0, 0}, Quat::Euler(0, 90, 0)) * Bounds::Around({}, {2, 4, 6});
  Same(box.Size(), {6, 4, 2});
  Same(box.Center(), {5, 0, 0});
}

TEST(Maths, ColoursReadAndWriteAsText) {
  EXPECT_EQ(Color::Parse("#f80")->ToString(), "#ff8800ff");
  EXPECT_EQ(Color::Parse("#12345678")->ToString(), "#12345678");
  for (const char* wrong : {"", "red", "#12", "#12345", "#gggggg", "#123456789"})
    EXPECT_FALSE(Color::Parse(wrong)) << wrong;
}
