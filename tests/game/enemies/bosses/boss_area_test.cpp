/*
 * Moves the hero in and out of a boss's trigger box and checks what the fight around him shows and
 * allows. The fixture spawns the health banner, builds a boss with three health pools and puts one
 * area on him. The tests then change positions or pools, let frames pass with Step, and read the
 * banner's alpha and bars, the hero's revive disabler and the boss music channel. Entering,
 * leaving and fading take time, so the lengths of the steps are part of what is tested.
 */
#include "engine/physics/simple_colliders.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_group.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/bosses/boss_area_trigger.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"
#include "game/ui/windows/hud/bars/boss_hp_overlay.hpp"
#include "game/ui/windows/hud/bars/ui_health_bar.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// A boss with a main health pool and two parts.
class ThreefoldBoss : public Component, public IBossOverlayData {
 public:
  LocString Title() const override { return {"Master", "Minotaur"}; }
  LocString SubTitle() const override { return {"Master", "Fury of the Sanctuary"}; }
  bool IsAlive() const override { return Main->IsAlive(); }
  Ref<::Health> Health() const override { return Main; }
  std::span<const Ref<::Health>> AdditionalHealths() const override { return Parts; }
  Ref<::Health> Main;
  std::vector<Ref<::Health>> Parts;
};

class BossAreaTest : public EnemyTest {
 protected:
  void SetUp() override {
    EnemyTest::SetUp();
    _banner = Spawn("BossHpOverlay").Find<BossHpOverlay>();
    SceneObject& boss = Create("boss");
    _boss = &boss.Add<ThreefoldBoss>();
    _boss->Main = &Dummy({0, 0, 30});
    _boss->Parts = {&Dummy({3, 0, 30}), &Dummy({-3, 0, 30})};
    // ThreefoldBoss never raises Death by itself, so the death of the main pool is passed on here.
    // Killing one of the parts raises nothing.
    _boss->Main->Death.Add(_boss.Get(), [this](const DamageTakenEventArgs&) { _boss->Death.Raise(); });

    // A box of 10 around z = 20 reaches from z = 15 to 25, so a hero at the origin stands outside
    // it.
    _area = &AreaOf(boss, {0, 0, 20});
    Step(0.1);
  }
  static SceneObject& AreaOf(SceneObject& boss, Vec3 at) {
    SceneObject& area = Create("area");
    area.Add<BoxCollider>().SetSize({10, 10, 10});
    area.Tf().SetPosition(at);
    Configure(area.Add<BossAreaTrigger>(), R"({"bossObject": "0"})", {&boss});
    return area;
  }
  float Alpha() const { return _banner->Find<UiGroup>()->Alpha(); }
  void Enter() {
    Hero().Tf().SetPosition({0, 0, 20});
    Step(0.5);
  }

  Ref<BossHpOverlay> _banner;
  Ref<ThreefoldBoss> _boss;
  Ref<SceneObject> _area;
};

TEST_F(BossAreaTest, TheBannerFollowsEveryPoolWhileTheHeroIsThere) {
  EXPECT_EQ(Alpha(), 0);
  Enter();
  EXPECT_EQ(Alpha(), 1);
  EXPECT_TRUE(Hero().ReviveDisabler.IsActive());
  const auto bars = _banner->FindAllBelow<UIHealthBar>();
  ASSERT_EQ(bars.size(), 3u);
  // The bars keep the order of the pools, main first and then Parts, so bars[2] belongs to
  // Parts[1].
  _boss->Parts[1]->SetValue(_boss->Parts[1]->MaxValue() / 4);
  EXPECT_EQ(bars[0]->Value(), 1);
  EXPECT_EQ(bars[2]->Value(), 0.25f);
  // 1 of 10000 is a share of 0.0001, yet the bar must show more than 0.01. Only a dead pool may
  // look empty.
  _boss->Parts[1]->SetMaxValue(10000);
  _boss->Parts[1]->SetValue(1);
  EXPECT_GT(bars[2]->Value(), 0.01f);
  _boss->Parts[1]->Kill();
  EXPECT_EQ(bars[2]->Value(), 0);

  Hero().Tf().SetPosition({0, 0, 0});
  // One second after he leaves, the hero can already be revived again while the banner is still
  // fully visible. It takes until the next second to vanish.
  Step(1);
  EXPECT_EQ(Alpha(), 1);
  EXPECT_FALSE(Hero().ReviveDisabler.IsActive());
  Step(1);
  EXPECT_EQ(Alpha(), 0);
}

TEST_F(BossAreaTest, OneOfSeveralWhoIsGoneHasNoBar) {
  // Parts keeps its entry for the destroyed pool, so the banner has to skip it: the main pool and
  // one part leave 2 bars.
  _boss->Parts[1]->Object().DestroyNow();
  Enter();
  EXPECT_EQ(Alpha(), 1);
  EXPECT_EQ(_banner->FindAllBelow<UIHealthBar>().size(), 2u);
}

TEST_F(BossAreaTest, ABossWhomTheHeroHasLeftIsNotShownWhenHisLandGoes) {
  Enter();
  SceneObject& next = Create("next");
  auto& nextBoss = next.Add<ThreefoldBoss>();
  nextBoss.Main = &Dummy({0, 0, -30});
  AreaOf(next, {0, 0, -20});
  Hero().Tf().SetPosition({0, 0, -20});
  Step(0.5);
  // The first area goes only after the second has claimed the banner, so its cleanup must not
  // bring the first boss back.
  _area->SetActive(false);
  EXPECT_EQ(_banner->CurrentHealth(), nextBoss.Main);
}

TEST_F(BossAreaTest, HisMusicDoesNotFollowThePlayerIntoHisNextVisit) {
  Spawn("SoundManager");
  SoundManager& sounds = *SoundManager::Instance;
  const auto isHeard = [&] {
    // Other sources below the manager may be playing, so only those routed to the boss music
    // channel count.
    return std::ranges::any_of(sounds.FindAllBelow<SoundSource>(), [&](Ref<SoundSource> source) {
      return source->IsPlaying() && source->Output == sounds.ChannelBossMusic.Group;
    });
  };
  Enter();
  Step(1.5);
  EXPECT_TRUE(isHeard());
  Hero().Tf().SetPosition({0, 0, 0});
  Step(0.5);
  BossAreaTrigger::Initialize();  // the player has gone to the menu and pressed Play at once
  Step(6);
  EXPECT_FALSE(isHeard());
}

TEST_F(BossAreaTest, HisDeathEndsItAll) {
  int killed = 0;
  BossHpOverlay::BossKilled.Add(_banner.Get(), [&killed] { ++killed; });
  Enter();
  // The hero stays inside the area here, so it is the death alone that hides the banner, switches
  // the area off and lifts the revive disabler.
  _boss->Main->Kill();
  Step(2);
  EXPECT_EQ(killed, 1);
  EXPECT_EQ(Alpha(), 0);
  EXPECT_FALSE(_area->ActiveSelf());
  EXPECT_FALSE(Hero().ReviveDisabler.IsActive());
}
}  // namespace
