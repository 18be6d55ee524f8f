#include "engine/physics/simple_colliders.hpp"
#include "game/items/drops/drop_coins.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/gates/gates_interaction_validator_base.hpp"
#include "game/world/props/dead_player_coins_interactable.hpp"
#include "game/world/travel/revive_fountain.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
using Pile = DeadPlayerCoinsInteractable;

struct Latch : GatesInteractionValidatorBase {
  bool IsOpen = false;
  int Asked = 0;
  GatesValidationState State() const override { return GatesValidationState(IsOpen); }
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor>) override {
    ++Asked;
    co_return ValidationMetaData{LocString("Master", "Need a Key")};
  }
};

struct WorldTest : HeroTest {
  void SetUp() override {
    HeroTest::SetUp();
    Spawn("PopupOverlay");
  }
  static int64_t Gold() { return HeroSave().Wallet[CurrencyType::Gold].Amount.Value().ToWhole(); }
  static void SetGold(int gold) { HeroSave().Wallet[CurrencyType::Gold].Amount = gold; }
};
}  // namespace

TEST_F(WorldTest, GatesAskTheirLocksInTurnAndStayOpen) {
  Gates& gates = *Spawn("Gates", {0, 0, 1.2f}).Find<Gates>();
  Latch &first = Create("first").Add<Latch>(), &second = Create("second").Add<Latch>();
  gates.InteractionValidators().Add(&first);
  gates.InteractionValidators().Add(&second);
  Step(0.2);
  Tap(Interact);
  Step(1);
  EXPECT_EQ(std::pair(first.Asked, second.Asked), std::pair(1, 0));
  EXPECT_FALSE(gates.CanInteract());
  Push({0, 1});
  Step(1.5);
  Push({});
  Step(0.5);
  EXPECT_LT(Position().Z, 1.2f);

  first.IsOpen = second.IsOpen = true;
  Hero().Object().SetLayer(Layers::Index("invulnerable-player"));  // the hero has only just dodged
  Tap(Interact);
  Step(5);
  EXPECT_TRUE(gates.IsOpened());
  EXPECT_EQ(Layers::Name(Hero().Object().Layer()), "player-controller");
  Push({0, 1});
  Step(2);
  Push({});
  EXPECT_GT(Position().Z, 3);

  Gates& again = *Spawn("Gates", {10, 0, 0}).Find<Gates>();  // with the same GUID, as after a reload
  Step(0.2);
  EXPECT_FALSE(again.CanInteract());
  EXPECT_FALSE(again.Tf().FindChild("bar")->Object().ActiveSelf());
}

TEST_F(WorldTest, GatesThatOpenWhileTheyRefuseAreNotOfferedAgain) {
  Gates& gates = *Spawn("Gates", {0, 0, 1.2f}).Find<Gates>();
  gates.InteractionValidators().Add(&Create("latch").Add<Latch>());
  Step(0.2);
  Tap(Interact);
  Step(0.5);
  gates.Open().Detach();
  Step(2.5);
  EXPECT_FALSE(gates.CanInteract());
}

TEST_F(WorldTest, WhoIsKilledOnHisWayToTheGatesDoesNotOpenThem) {
  Gates& gates = *Spawn("Gates", {0, 0, 1.2f}).Find<Gates>();
  Step(0.2);
  Tap(Interact);
  Step(0.2);
  Hero().Health()->Kill();
  EXPECT_TRUE(StepUntil([&] { return gates.CanInteract(); }));
  EXPECT_FALSE(gates.IsOpened());
}

TEST_F(WorldTest, AFountainIsActivatedAtTheTouchAndThenOffersRest) {
  auto& fountain = Clone(*Load<Template>("ReviveFountain")->Get<ReviveFountain>(), Place::At({0, 0, 2}));
  HeroSave().Progress.ActiveFountain.Fountain = Guid::FromText("another");
  Step(0.2);
  EXPECT_EQ(fountain.Interactions()[0]->Name().Resolve(), "Wake");
  EXPECT_FALSE(fountain.Action());
  Tap(Interact);
  EXPECT_FALSE(fountain.IsActive());
  Step(3);
  EXPECT_EQ(HeroSave().Progress.ActiveFountain.Position.Value(), (Vec3{0, 0, 2}));
  EXPECT_EQ(fountain.Interactions()[0]->Name().Resolve(), "Rest");
  EXPECT_EQ(fountain.Title().Resolve(), "Your fountain");
  EXPECT_TRUE(fountain.CanInteract() && fountain.Action());
}

TEST_F(WorldTest, CoinsPayExactlyWhatWasDropped) {
  for (int count : {0, 5, 50, 99, 100, 1000}) {
    SetGold(0);
    DropCoins::Drop(count, {3, 1, 3}).Detach();
    DropCoins::Drop(count, {3, 1, 3}, CurrencyType::Gold, true).Detach();
    Step(4);
    EXPECT_EQ(Gold(), count);
  }
  DropCoins::Drop(50, {3, 1, 3}).Detach();
  Step(0.1);
  Scenes::FindAll<DropCoins>().back()->Object().Destroy();  // as when the hero rests before the coins have arrived
  Step(0.1);
  EXPECT_EQ(Gold(), 1050);
}

TEST_F(WorldTest, TheGoldOfTheDeadComesBackOnce) {
  RestoreGoldCache& cache = HeroSave().DeathCache.CurrentGoldToRestore;
  cache.Amount = 12;  // from an earlier death
  SetGold(37);
  Finish(Pile::PlaceNew({0, 0, 5}));
  EXPECT_EQ(Gold(), 0);
  EXPECT_EQ(cache.Amount.Value(), 37);
  Finish(Pile::CancelDeathDrop(&Hero().Interactor()));
  EXPECT_EQ(Gold(), 37);
  EXPECT_EQ(cache.Amount.Value(), 12);
  Step(3);

  cache.PositionUnknown = true;
  Finish(Pile::Respawn({0, 0, 0.8f}));
  Step(0.2);
  Tap(Interact);
  ASSERT_TRUE(StepUntil([] { return Gold() > 37; }));
  EXPECT_EQ(Gold() + cache.Amount.Value().ToWhole(), 49) << "a game that ends here has lost nothing";
  Pile::Instances()[0]->Object().Destroy();  // as when the player leaves while the gold is being paid
  Step(0.5);
  EXPECT_EQ(Gold(), 49);
  EXPECT_EQ(cache.Amount.Value(), 0);
}

TEST_F(WorldTest, ATriggerIsOnWhileTheHeroIsInside) {
  SceneObject& volume = Create("volume");
  volume.Tf().SetPosition({0, 1, 6});
  auto& box = volume.Add<BoxCollider>();
  box.SetSize({4, 4, 4});
  box.SetTrigger(true);
  auto& trigger = volume.Add<GenericPlayerTrigger>();
  for (auto [z, isInside] : {std::pair(6.f, true), {0.f, false}, {6.f, true}}) {
    Hero().Mover().Warp({0, 0, z});
    Step(0.1);
    EXPECT_EQ(trigger.Activator.IsActive(), isInside) << z;
  }
  trigger.SetEnabled(false);
  EXPECT_FALSE(trigger.Activator.IsActive());
}
