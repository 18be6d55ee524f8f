// What becomes of a hero who has died.
#include "engine/ui/ui_driver.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {
struct Defeat : WholeGameTest {
  void TearDown() override { Ui.reset(), EndGame(); }
  void Die() {
    Facade::Player->Health()->Kill();
    ASSERT_TRUE(StepUntil([&] { return Ui->Has("Defeat/title"); }));
    Step(0.5);
  }
  static void AwaitRespawn(int spawns) {
    EXPECT_TRUE(StepUntil([&] { return Gameplay::SpawnsThisSession == spawns; }, 30));
    AwaitWorld();
    EXPECT_TRUE(Facade::Player->Health()->IsAlive() && Gameplay::RespawnedAfterDeath);
  }
  std::optional<UiDriver> Ui{std::in_place};
};
}  // namespace

TEST_F(Defeat, CrystalsRaiseHimWhereHeFellIfHeHasEnough) {
  BootToWorld();
  auto& crystals = HeroSave().Wallet[CurrencyType::Crystal].Amount;
  crystals = 10;
  Die();
  EXPECT_EQ(Ui->Read("Defeat/price"), "11");
  Ui->Click("Defeat/paid");
  EXPECT_FALSE(Facade::Player->Health()->IsAlive());

  crystals = 25;
  Ui->Click("Defeat/paid");
  Step(3);
  EXPECT_TRUE(Facade::Player->Health()->IsAlive());
  EXPECT_EQ(crystals.Value(), 14);
  EXPECT_FALSE(WindowManager::ActiveWindows.Any());
  EXPECT_EQ(Gameplay::SpawnsThisSession, 1);
}

TEST_F(Defeat, GoingOnLeadsToTheFountainWithANewHud) {
  BootToWorld();
  HeroSave().Wallet[CurrencyType::Gold].Amount = 70;
  Ui->Press(PadControl::LeftShoulder);
  Die();
  EXPECT_TRUE(Ui->Read("Defeat/message").contains("70"));
  Ui->Press(PadControl::ButtonSouth);  // the focus is on what costs nothing
  AwaitRespawn(2);
  EXPECT_TRUE(Ui->Has("Hud/openMenu"));

  Facade::Player->ReviveDisabler.Activate("test");
  Die();
  EXPECT_FALSE(Ui->Has("Defeat/paid") || Ui->Has("Defeat/rewardedAd"));
  EXPECT_EQ(Ui->Read("totalDeathCount"), "2");
  Ui->Click("cantReviveContinue");
  AwaitRespawn(3);
}
