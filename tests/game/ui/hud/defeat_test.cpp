// What becomes of a hero who has died.
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/usable/revive_token_data.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/support/whole_game_test.hpp"
#include "tests/support/scripted_clients.hpp"

namespace {
struct Token : ItemData, IReviveTokenData {
  int Order = 0, Left = 0;
  int TokensSortingOrder() const override { return Order; }
  int AvailableCount() const override { return Left; }
  void ConsumeCount() override { --Left; }
};

struct Defeat : WholeGameTest {
  void TearDown() override {
    Ui.reset();
    EndGame();
  }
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
  static Ptr<Token> AddToken(std::string name, int order, int count) {
    const auto token = Assets::Create<Token>(std::move(name));
    Configure<ItemData>(*token, R"({"icon": "icon-sun"})");
    token->Order = order;
    token->Left = count;
    Facade::Items.Add(Guid::New(), token);
    return token;
  }
  void ExpectRisen(const Recorded& event) {
    EXPECT_TRUE(StepUntil([] { return Facade::Player->Health()->IsAlive(); }));
    Step(3);
    EXPECT_FALSE(WindowManager::ActiveWindows.Any());
    EXPECT_EQ(Gameplay::SpawnsThisSession, 1);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(std::ranges::count(SentEvents(), event), 1);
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
  const UiRect& purse = *Ui->Find("Defeat/crystals/content").Find<UiRect>();
  const Vec2 atRest = purse.AnchoredPosition();
  Ui->Click("Defeat/paid");
  Step(0.1);
  EXPECT_FALSE(Facade::Player->Health()->IsAlive());
  EXPECT_NE(purse.AnchoredPosition(), atRest) << "it shakes";
  Ui->Click("Defeat/paid");
  Step(1);
  EXPECT_EQ(purse.AnchoredPosition(), atRest);

  crystals = 25;
  Ui->Click("Defeat/paid");
  ExpectRisen({"Revive_Crystals"});
  EXPECT_EQ(crystals.Value(), 14);
}

TEST_F(Defeat, TheFirstTokenThatHeHasRaisesHimAndWithoutOneAnAdDoes) {
  BootToWorld();
  const auto dear = AddToken("Token-Golden", 2, 5), cheap = AddToken("Token-Clay", 1, 3);
  AddToken("Token-Spent", 0, 0);
  Die();
  EXPECT_FALSE(Ui->Has("Defeat/rewardedAd"));
  EXPECT_EQ(Ui->Read("tokensCount"), "1/3");
  Ui->Click("useReviveToken");
  ExpectRisen({"Revive_Token", {{"itemName", "Clay"}}});
  EXPECT_EQ(cheap->Left, 2);

  dear->Left = cheap->Left = 0;
  Step(5);
  Die();
  EXPECT_FALSE(Ui->Has("useReviveToken"));
  Ui->Click("Defeat/rewardedAd");
  ExpectRisen({"Revive_Rewarded"});
}

TEST_F(Defeat, GoingOnLeadsToTheFountainWithANewHud) {
  BootToWorld();
  HeroSave().Wallet[CurrencyType::Gold].Amount = 70;
  Ui->Press(PadControl::LeftShoulder);
  Die();
  EXPECT_TRUE(Ui->Read("Defeat/message").contains("70"));
  Ui->Press(PadControl::ButtonEast);  // a press that was still meant as an attack
  Step(0.5);
  Ui->Press(PadControl::ButtonSouth);  // the choice that costs nothing has the focus
  AwaitRespawn(2);
  EXPECT_TRUE(Ui->Has("Hud/openMenu"));

  Facade::Player->ReviveDisabler.Activate("test");
  Die();
  EXPECT_FALSE(Ui->Has("Defeat/paid") || Ui->Has("Defeat/rewardedAd"));
  EXPECT_EQ(Ui->Read("totalDeathCount"), "2");
  Ui->Click("cantReviveContinue");
  AwaitRespawn(3);
}
