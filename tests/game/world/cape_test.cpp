// The cape, where the game begins, as a whole.
#include "engine/navigation/nav.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/physics/character_controller.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/travel/debug_teleport_point.hpp"
#include "game/world/travel/revive_fountain.hpp"
#include "game/world/travel/revive_fountain_point.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {
using CapeTest = WholeGameTest;

// Draws points from a square of 36 m around the center until one has walkable ground within 3 m.
// There is no limit to the tries, so the center must have such ground near it, or the loop does
// not end.
Vec3 GroundAround(Vec3 center) {
  constexpr float Reach = 18;
  for (;;)
    if (auto ground = Nav::Nearest(center + Vec3{Random::Float(-Reach, Reach), 0, Random::Float(-Reach, Reach)}, 3))
      return *ground;
}

// Moves the body along the guide's path as enemies move, but without frames. Returns false if the body gets stuck.
bool Follow(CharacterController& body, NavAgent& guide, const NavPath& path) {
  constexpr float Stride = 0.2f;
  const Vec3 goal = path.Corners.back();
  body.Tf().SetPosition(path.Corners.front());
  guide.Warp(path.Corners.front());
  guide.SetDestination(goal);
  // The budget counts the strides that are tried, not the ground that is gained, so a blocked body
  // runs out of it too. A path of 20 m allows 45 m, which is 225 strides of 0.2 m.
  for (float metresLeft = 2 * path.Length() + 5; metresLeft > 0; metresLeft -= Stride) {
    const Vec3 here = body.Tf().Position();
    if (Length(Flat(goal - here)) < 1) return true;
    // The guide is drawn to where the body really got to, which may be short of the stride after a
    // collision, so that the next steering target suits the body's true place.
    guide.Move(here - guide.Tf().Position());
    // Each stride goes 0.2 m ahead and as much down, which keeps the body on the ground where the
    // way descends.
    body.Move((Normalized(Flat(guide.SteeringTarget() - here)) - Vec3::Up) * Stride);
  }
  return false;
}
}  // namespace

TEST_F(CapeTest, EveryWayThatIsPlannedCanBeWalked) {
  BootToWorld();
  CharacterController& hero = *Facade::Player->Find<CharacterController>();
  NavAgent& guide = Scenes::Lasting().Create("guide").Add<NavAgent>();
  // Without a speed of its own the guide goes just where Follow puts it.
  guide.Speed = 0;
  for (auto area : {"Fountain", "Grove", "Graves", "Camp", "Gate"}) {
    Finish(DebugTeleportPoint::Teleport(area), 30);
    Step(1);
    // Done anew in each area after the teleport, so that enemies found there neither block the
    // walk nor attack during it.
    for (auto enemy : Scenes::FindAll<AI>()) enemy->Object().SetActive(false);
    const Vec3 center = hero.Tf().Position();
    int walked = 0;
    NavPath path;
    for (int i = 0; i < 60; ++i) {
      const Vec3 from = GroundAround(center), to = GroundAround(center);
      // Pairs without a complete path are skipped, not failed. The count after the loop makes sure
      // that enough of the 60 pairs were really walked.
      if (Nav::FindPath(from, to, NavAreas::All, path) != PathStatus::Complete) continue;
      ASSERT_TRUE(Follow(hero, guide, path))
          << "stuck at x " << hero.Tf().Position().X << ", z " << hero.Tf().Position().Z << " near " << area;
      ++walked;
    }
    EXPECT_GT(walked, 10) << area;
    hero.Tf().SetPosition(center);
  }
}

TEST_F(CapeTest, TheSwordOnTheAltarIsWhole) {
  BootToWorld();
  const auto pickUps = Scenes::FindAll<InteractablePickUp>();
  const auto sword = std::ranges::find(pickUps, "Xiphos", [](auto pickUp) { return pickUp->Object().Name; });
  ASSERT_NE(sword, pickUps.end());
  (*sword)->Interact(**sword, Facade::Player->Interactor());
  Step(1);
  EXPECT_EQ(Facade::Player->Equipment().RightArm().Item()->Durability()->Value(), 1);
}

TEST_F(CapeTest, TheTempleNeedsItsKeyAndItsFountainCallsTheHeroBack) {
  BootToWorld();
  Facade::Player->Health()->SetImmortal(true);
  Finish(DebugTeleportPoint::Teleport("Gate"), 30);
  // With at(0) a world without gates throws here and fails the test.
  Gates& gates = *Scenes::FindAll<Gates>().at(0);
  gates.Interact(gates, Facade::Player->Interactor());
  Step(3);
  EXPECT_FALSE(gates.IsOpened());
  Facade::RewardsReceiver->ReceiveItemRandomized(*Load<ItemData>("Item-TempleKey"));
  gates.Interact(gates, Facade::Player->Interactor());
  Step(3);
  EXPECT_TRUE(gates.IsOpened());

  auto isInTemple = [](auto fountain) { return fountain->Tf().Position().Z > 0; };
  // The Ref turns empty once the fountain is destroyed, which the wait below relies on. Place and
  // guid are copied out now because the fountain cannot be asked for them later.
  const Ref<ReviveFountain> fountain = *std::ranges::find_if(ReviveFountain::Instances(), isInTemple);
  const Vec3 place = fountain->Tf().Position();
  const Guid guid = fountain->Guid();
  fountain->Activate();
  Finish(DebugTeleportPoint::Teleport("Fountain"), 30);
  EXPECT_TRUE(StepUntil([&] { return !fountain; }, 90)) << "the temple stays loaded";
  // The temple has been unloaded by now, so the way back has to work from the guid alone.
  Finish(ReviveFountainPoint::TeleportAction(guid), 30);
  EXPECT_NEAR(Distance(Facade::Player->Tf().Position(), place), 3.4, 0.5);
}
