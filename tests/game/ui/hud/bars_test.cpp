// Bars by themselves: the delayed part, the lock and the mark.
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/ui/windows/hud/bars/ui_health_bar.hpp"
#include "tests/game/combat/combat_test.hpp"

namespace {
// Checks a single health bar, cloned out of the HUD's template so that no hero or window drives
// it. The fixture starts it at 100 of 100, and the tests then set values by hand and step time to
// watch the delayed part, the locked part, the mark and the fill's colour.
struct Bar : GameTest {
  void SetUp() override {
    GameTest::SetUp();
    Health = Clone(Load<Template>("Hud-Controls")->Root().FindBelow<UIHealthBar>(true)->Object()).Find<UIHealthBar>();
    Health->SetMaxValue(100);
    Health->SetValue(100);
  }
  Ref<UIHealthBar> Health;
};
}  // namespace

TEST_F(Bar, EachDropIsFollowedTwoSecondsLater) {
  EXPECT_EQ(Health->MovedValue(), 100);
  Health->SetValue(80);
  Step(1);
  Health->SetValue(60);
  // The drops come at 0 s and 1 s. At 1.9 s the first is not yet due, at 2.7 s the delayed part
  // has reached 80, and at 3.7 s it has reached 60, so each drop keeps its own delay.
  Step(0.9);
  EXPECT_EQ(Health->MovedValue(), 100);
  Step(0.8);
  EXPECT_EQ(Health->MovedValue(), 80);
  Step(1);
  EXPECT_EQ(Health->MovedValue(), 60);

  Health->SetValue(30);
  Health->SetValue(90);  // a rise past the delayed part discards the earlier drops
  EXPECT_EQ(Health->MovedValue(), 90);
  Step(3);
  EXPECT_EQ(Health->MovedValue(), 90);
}

TEST_F(Bar, ADialTurnsWithItsValueAndHasNoMark) {
  Configure(*Health, R"({"radial": true, "shrinkingDelay": 0})");
  auto turnedTo = [&](const char* part, float degrees) {
    return Distance(Health->Tf().FindChild(part)->Up(), Quat::Euler(0, 0, degrees) * Vec3::Up) < 0.001f;
  };
  Health->SetMaxValue(1);
  Health->SetValue(1);
  Health->SetValue(0.25f);
  // The full dial stands at 315 degrees and a quarter at 180. Even without a delay the moved part
  // still shows the old value right after the drop, and needs some frames to arrive.
  EXPECT_TRUE(turnedTo("track/main", 180) && turnedTo("track/moved", 315));
  Step(0.6);
  EXPECT_TRUE(turnedTo("track/moved", 180));
  Health->ShowThresholdMark(0.5f, Color::White);
  EXPECT_FALSE(Health->Tf().FindChild("track/ThresholdMark"));
}

TEST_F(Bar, ShowsItsLockedPartAndItsMarkAndGetsItsColourBack) {
  Health->SetValue(70);
  Health->SetLockedMaxValue(20);
  // Locking 20 of 100 leaves a maximum of 80 in the label.
  EXPECT_EQ(Health->FindBelow<UiText>()->Text(), "70/80");
  EXPECT_TRUE(Health->Tf().FindChild("track/locked")->Object().ActiveSelf());
  Health->ShowThresholdMark(30, Color::White);
  // The mark is placed by the whole bar, 30 / 100 = 0.3, and not by the 80 that are left unlocked.
  EXPECT_FLOAT_EQ(Health->Tf().FindChild("track/ThresholdMark")->Find<UiRect>()->AnchorMin().X, 0.3f);

  const Color own = Health->TryGetFill()->Tint();
  Health->BlinkFill(Color::White, 1);
  Step(0.4);
  EXPECT_NE(Health->TryGetFill()->Tint(), own);
  Health->ResetFillColor();
  Step(0.4);
  EXPECT_EQ(Health->TryGetFill()->Tint(), own);
}
