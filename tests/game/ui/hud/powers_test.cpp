// What the HUD shows of the hero's powers.
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/mechanics/indicators/mechanic_icon.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
struct SwordPower : UniqueMechanic, IMechanicIconSource {
  MechanicIcon Icon() const override { return {Sword}; }
  Ptr<ItemData> Sword;
};

struct HudPowers : HeroTest {
  void SetUp() override {
    HeroTest::SetUp();
    if (!UiEvents::Current()) Create("Events").Add<UiEvents>();
    Ui.Screen(1920, 1080);
    Spawn("Hud");
    Step(0.1);
    Power = Assets::Create<SwordPower>("power");
    Power->Sword = Load<ItemData>("Item-Xiphos");
  }
  static PlayerUniqueMechanics& Mechanics() { return Hero().UniqueMechanics(); }
  void Show(int current, int max, bool isHighlighted = false) {
    Mechanics().Counters.Set("marks",
                             {.Source = Power, .Current = current, .Max = max, .IsHighlighted = isHighlighted});
    Step(0.1);
  }
  int Pips() const {
    int count = 0;
    while (Ui.Has(fmt::format("marks/pip[{}]", count))) ++count;
    return count;
  }
  UiDriver Ui;
  Ptr<SwordPower> Power;
};
}  // namespace

TEST_F(HudPowers, CountersAreRowsOfPips) {
  Show(12, 15);
  EXPECT_EQ(Pips(), 10) << "no more fit";
  Show(3, 5);
  EXPECT_EQ(Pips(), 5);
  EXPECT_FALSE(Ui.Has("marks/glow"));
  Show(3, 5, true);
  EXPECT_TRUE(Ui.Has("marks/pip[2]/glow"));
  EXPECT_FALSE(Ui.Has("marks/pip[3]/glow"));
  const Color rest = Ui.Find("marks/pip[1]/fill").Find<UiImage>()->Tint();
  Step(0.3);
  EXPECT_NE(Ui.Find("marks/pip[1]/fill").Find<UiImage>()->Tint(), rest) << "they pulse";
  EXPECT_TRUE(Ui.Find("marks/icon/image").Find<UiImage>()->Enabled());
  Show(0, 0);
  EXPECT_FALSE(Ui.Has("marks"));
}

TEST_F(HudPowers, CountersShrinkBeforeWhatStandsToTheirRight) {
  for (const char* key : {"a", "b", "c"}) Mechanics().Counters.Set(key, {.Source = Power, .Current = 1, .Max = 10});
  Step(0.1);
  auto right = [&] { return Ui.RectOf("powers/counters").Max.X; };
  const float width = right();
  Ui.Find("safe").Tf().FindChild("statuses")->FindChild("Fire")->Object().SetActive(true);
  Step(0.1);
  EXPECT_LT(right(), std::min(width, Ui.RectOf("statuses/Fire").Min.X));
}

TEST_F(HudPowers, CooldownsCloseTheirRingsAndGo) {
  Mechanics().Cooldowns.Start(Power, 2);
  Step(1);
  EXPECT_NEAR(Ui.Find("power/progress").Find<UiImage>()->Fill(), 0.5f, 0.02f);
  Step(1.1);
  EXPECT_FALSE(Ui.Has("cooldowns/power"));
}
