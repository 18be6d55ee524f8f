#include "tests/engine/core/core_test_support.hpp"

namespace {
std::string phases(99, ' ');  // allocated from the start, since other tests count allocations in a frame
template <char letter> void Note() {
  if (phases.size() < 99) phases += letter;
}
const FrameSystem systems[] = {{Phase::LateUpdate, 0, &Note<'l'>},
                               {Phase::FixedStep, 0, &Note<'f'>},
                               {Phase::Update, 5, &Note<'v'>},
                               {Phase::Update, 1, &Note<'u'>}};
}  // namespace

TEST_F(Core, AFrameRunsItsPhasesInOrderWithAsManyFixedStepsAsFit) {
  Frames(1, Time::FixedStep * 50);  // less than one fixed step is left over afterwards
  phases.clear();
  Frames(1, Time::FixedStep * 2.001);
  EXPECT_EQ(phases, "ffuvl");
  Frames(1, Time::FixedStep / 10);
  EXPECT_EQ(phases, "ffuvluvl");
}

TEST_F(Core, ScaledWaitsStandStillWhileTheGameIsPaused) {
  Task<> scaled = Wait::Seconds(0.2), menu = Wait::Seconds(0.2, {}, Clock::Unscaled);
  Time::SetScale(0);
  Frames(5);
  EXPECT_TRUE(menu.Done() && !scaled.Done());
  EXPECT_EQ(Time::Delta(), 0);
  Time::SetScale(0.5);
  Frames(3);
  EXPECT_FALSE(scaled.Done());
  Frames(2);
  EXPECT_TRUE(scaled.Done());
  Time::SetScale(1);
}
