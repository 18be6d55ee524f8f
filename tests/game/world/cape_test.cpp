// The starter world as a whole.
#include "game/app/rewards/rewards_receiver_interface.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/travel/debug_teleport_point.hpp"
#include "game/world/travel/revive_fountain.hpp"
#include "game/world/travel/revive_fountain_point.hpp"
#include "tests/game/support/whole_game_test.hpp"

using CapeTest = WholeGameTest;

TEST_F(CapeTest, TheTempleNeedsItsKeyAndItsFountainCallsTheHeroBack) {
  BootToWorld();
  Facade::Player->Health()->SetImmortal(true);
  Finish(DebugTeleportPoint::Teleport("Gate"), 30);
  Gates& gates = *Scenes::FindAll<Gates>().at(0);
  gates.Interact(gates, Facade::Player->Interactor());
  Step(3);
  EXPECT_FALSE(gates.IsOpened());
  Facade::RewardsReceiver->ReceiveItemRandomized(*Load<ItemData>("Item-TempleKey"));
  gates.Interact(gates, Facade::Player->Interactor());
  Step(3);
  EXPECT_TRUE(gates.IsOpened());

  auto isInTemple = [](auto fountain) { return fountain->Tf().Position().Z > 0; };
  const Ref<ReviveFountain> fountain = *std::ranges::find_if(ReviveFountain::Instances(), isInTemple);
  const Vec3 place = fountain->Tf().Position();
  const Guid guid = fountain->Guid();
  fountain->Activate();
  Finish(DebugTeleportPoint::Teleport("Fountain"), 30);
  EXPECT_TRUE(StepUntil([&] { return !fountain; }, 30)) << "the temple stays loaded";
  Finish(ReviveFountainPoint::TeleportAction(guid), 30);
  EXPECT_NEAR(Distance(Facade::Player->Tf().Position(), place), 3.4, 0.5);
}
