/*
 * Checks the curves, gradients, paths, Béziers and noise of the math code against values that can
 * be worked out by hand. Those that are kept as JSON are also read and written back, and malformed
 * text must throw. The tests share no state, so their order does not matter.
 */
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/math/baked_path.hpp"
#include "engine/math/bezier.hpp"
#include "engine/math/gradient.hpp"
#include "engine/math/noise.hpp"
#include "engine/math/smooth_path.hpp"

TEST(Curves, GoThroughTheirKeysWithTheirSlopesAndOnAsToldOutside) {
  // A key is time, value, slope in and slope out. Halfway between two flat keys lies their mean,
  // (2 + 6) / 2 = 4; the slope of 4 out of the second key lifts 3.1 to about 6.32.
  Curve curve{{{1, 2, 0, 0}, {3, 6, 0, 4}, {4, 6, 0, 0}}};
  EXPECT_EQ(curve(1), 2);
  EXPECT_EQ(curve(2), 4);
  EXPECT_EQ(curve(3), 6);
  EXPECT_GT(curve(3.1f), 6.3f);
  EXPECT_EQ(curve(-5), 2);
  EXPECT_EQ(curve(9), 6);

  Curve rise = Curve::Linear(0, 0, 2, 4);
  rise.Before = CurveEnd::PingPong;
  rise.After = CurveEnd::Repeat;
  // The curve lasts 2, with value = 2 * time. Before it, -3.5 mirrors to 3.5 and then to 4 - 3.5 =
  // 0.5, giving 1; after it, 7 wraps to 1, giving 2.
  for (auto [time, value] : {std::pair(0.5f, 1.f), {-0.5f, 1.f}, {-3.5f, 1.f}, {2.5f, 1.f}, {7.f, 2.f}})
    EXPECT_NEAR(rise(time), value, 1e-5f) << time;

  Curve step = Curve::Straight(std::array<Vec2, 4>{{{0, 1}, {1, 1}, {1, 5}, {2, 5}}});
  EXPECT_EQ(step(0.99f), 1);
  // Two keys at the same time make a jump, and at that very time the later key counts.
  EXPECT_EQ(step(1), 5);
  EXPECT_EQ(Curve()(3), 0);
  EXPECT_EQ(Curve::Constant(7)(3), 7);
}

TEST(Curves, AreTextInTheirShortestForm) {
  for (std::string_view text : {"[[0,1],[10,3],[20,0]]", "[]", "[[0,1,0,0],[10,3,0,2]]",
                                R"({"keys":[[0,0],[1,1]],"before":"Hold","after":"PingPong"})"})
    EXPECT_EQ(WriteJson(ReadJson<Curve>(text)), text);
  // In turn: a key without a value, keys of two and four numbers mixed, keys that are no lists,
  // times that go backwards, and a time that is no number.
  for (std::string_view text : {"[[0]]", "[[0,1],[1,1,0,0]]", "[0,1]", "[[4,2],[0,0]]", R"([["a",1]])"})
    EXPECT_THROW(ReadJson<Curve>(text), std::runtime_error) << text;
}

TEST(Gradients, BlendColoursAndAlphasAtPlacesOfTheirOwn) {
  auto fire = ReadJson<Gradient>(R"([[0.5,"#ff0000"],[1,"#0000ff00"]])");
  EXPECT_EQ(fire.At(0.2f), Color(1, 0, 0, 1));
  // Halfway from 0.5 to 1 both the colour and the alpha are halved. The first colour names no
  // alpha and so is opaque.
  EXPECT_EQ(fire.At(0.75f), Color(0.5f, 0, 0.5f, 0.5f));
  EXPECT_EQ(WriteJson(fire), R"([[0.5,"#ff0000ff"],[1,"#0000ff00"]])");
  auto steps =
      ReadJson<Gradient>(R"({"colors":[[0.5,"#ff0000ff"],[1,"#0000ffff"]],"alphas":[[1,0.5]],"stepped":true})");
  EXPECT_EQ(steps.At(0.4f), Color(1, 0, 0, 0.5f));
  // When stepped, a colour holds up to its own place, so just past 0.5 the next one already
  // applies. The single alpha applies everywhere.
  EXPECT_EQ(steps.At(0.6f), Color(0, 0, 1, 0.5f));
  EXPECT_EQ(ReadJson<Gradient>(WriteJson(steps)), steps);
  EXPECT_EQ(Gradient().At(0.5f), Color::White);
}

TEST(Curves, ASmoothPathMeetsItsPointsAtAnEvenSpeed) {
  SmoothPath straight({{0, 0, 0}, {1, 0, 0}, {9, 0, 0}});
  // Half the way is half the length, 9 / 2 = 4.5; going by the count of points would give the
  // middle one, at 1.
  EXPECT_NEAR(straight.At(0.5f).X, 4.5f, 0.05f);
  EXPECT_EQ(straight.At(1), Vec3(9, 0, 0));
  SmoothPath bent({{0, 0, 0}, {5, 5, 0}, {10, 0, 0}});
  EXPECT_NEAR(Distance(bent.At(0.5f), {5, 5, 0}), 0, 0.01f);
  EXPECT_EQ(SmoothPath({{1, 2, 3}}).At(0.7f), Vec3(1, 2, 3));
}

TEST(Curves, ABakedPathTurnsWithItsWay) {
  auto path = ReadJson<BakedPath>("[[0,0,0],[10,0,0],[10,0,10],[0,0,10],[0,0,0]]");
  // The square's sides add up to 40, and the smooth way through its corners is longer than those
  // straight lines.
  EXPECT_GT(path.Length, 40);
  EXPECT_NEAR(Distance(path.At(0.5f).Position, {10, 0, 10}), 0, 0.1f);
  EXPECT_NEAR(Distance(path.At(0.125f).Rotation * Vec3::Forward, Vec3::Right), 0, 0.2f);
  EXPECT_NEAR(Distance(path.At(1.5f).Position, path.At(0.5f).Position), 0, 1e-3f);
  EXPECT_EQ(ReadJson<BakedPath>(WriteJson(path)), path);
  EXPECT_THROW(ReadJson<BakedPath>("[[0,0,0]]"), std::runtime_error);
}

TEST(Curves, BeziersLeaveTowardsTheirInnerPoints) {
  EXPECT_EQ(Bezier(Vec2{0, 0}, {1, 2}, {2, 0}, 0.5f), Vec2(1, 1));
  // The weights at a half are 1, 3, 3 and 1 over 8: x = (12 + 4) / 8 = 2 and y = (12 + 12) / 8 =
  // 3.
  EXPECT_EQ(Bezier(Vec2{0, 0}, {0, 4}, {4, 4}, {4, 0}, 0.5f), Vec2(2, 3));
  EXPECT_EQ(BezierSlope(Vec2{0, 0}, {0, 4}, {4, 4}, {4, 0}, 0), Vec2(0, 12));
}

TEST(Noise, IsSmoothAndFillsItsRange) {
  float least = 1, most = 0, steepest = 0;
  double sum = 0;
  for (int i = 0; i < 100000; ++i) {
    float x = float(i % 400) * 0.05f - 10, y = float(i / 400) * 0.13f - 10;
    float value = PerlinNoise(x, y);
    least = std::min(least, value);
    most = std::max(most, value);
    sum += value;
    steepest = std::max(steepest, std::abs(PerlinNoise(x + 0.01f, y) - value));
  }
  EXPECT_LT(least, 0.1f);
  EXPECT_GT(most, 0.9f);
  EXPECT_NEAR(sum / 100000, 0.5, 0.02);
  // Over a step of 0.01 this allows a slope of at most 3, so a jump between cells would show.
  EXPECT_LT(steepest, 0.03f);
  EXPECT_EQ(PerlinNoise(3, -7), 0.5f);
}
