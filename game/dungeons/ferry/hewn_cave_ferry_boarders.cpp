/*
 * Brings characters onto the raft: enemies out of the water during a leg, and the hero's followers
 * from the shore before it. An enemy is first counted as coming, then spawned, then led over the
 * rim, and at last given a component that moves it on deck. Those coming and those aboard together
 * make the count that stops the raft. How many were sent on each leg is kept in the run's state,
 * so a leg that is pulled again doesn't send them twice.
 */
#include "engine/core/task_groups.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/ferry/hewn_cave_boarder.hpp"
#include "game/dungeons/ferry/hewn_cave_ferry.hpp"
#include "game/dungeons/ferry/hewn_cave_raft.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/held_enemy.hpp"
#include "game/dungeons/water/hewn_cave_leap.hpp"
#include "game/dungeons/water/hewn_cave_water.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

namespace {
// The side from which an enemy boards beside the hero, so that it lands towards the middle of the deck.
int SideBeside(Vec3 hero) {
  // The values are indices into the raft's normals and sides, so their order must match.
  enum { Front, Right, Back, Left };
  // The position is local to the raft. A hero at X 0.5, Z 1 is nearer to the front or back, so the
  // enemy comes beside him, from the left.
  if (std::abs(hero.Z) >= std::abs(hero.X)) return hero.X >= 0 ? Left : Right;
  return hero.Z >= 0 ? Back : Front;
}
}  // namespace

int HewnCaveFerry::Aboard() {
  constexpr double PendingSeconds = 8;  // an enemy that isn't aboard by then no longer counts as coming
  // Drops those who died, left the deck or are just leaving it, so that nothing has to report
  // their end.
  std::erase_if(_aboard, [](const auto& boarder) { return !boarder || !boarder->IsAboard(); });
  std::erase_if(_coming, [](double startedAt) { return Time::Now() - startedAt > PendingSeconds; });
  return int(_aboard.size() + _coming.size());
}

void HewnCaveFerry::BoardIfDue(int leg, float share) {
  const int boarders = HewnCaveFerryRide::BoardersPerLeg(CurrentStage::Floor());
  // A leg without an entry starts at 0.
  int& sent = Puzzle().Boarded[leg];
  // At most one enemy is sent per frame. The number is counted up before Board runs, which gets
  // the old one: the first enemy of a leg is number 0.
  if (sent < boarders && share >= HewnCaveFerryRide::BoardingAt(sent, boarders)) Board(leg, sent++);
}

Ptr<DungeonEnemySetting> HewnCaveFerry::PickBoarder(std::string_view key) const {
  constexpr double ArcherShare = 1. / 3;
  // The roll is made from the block and the enemy's key. 0.2 gives an archer, if there is one, and
  // 0.5 the usual boarder.
  const bool isArcher = _boarderArcher && DungeonRolls::Unit(Placed().BlockGuid, key, "ferry-boarder") < ArcherShare;
  return isArcher ? _boarderArcher : _boarder;
}

void HewnCaveFerry::Board(int leg, int number) {
  constexpr float BoardBeside = 1.3f;
  const std::string key = fmt::format("{}:board:{}:{}", Key(), leg, number);
  // Without a hero, the raft's own position stands in, which is the middle of the deck.
  const Vec3 hero = _raft->Tf().ToLocal((Facade::Player ? Facade::Player->Tf() : _raft->Tf()).Position());
  const int side = SideBeside(hero);
  // Kept in the raft's space, so the place is still right if the raft moves before the enemy has
  // spawned.
  const Vec3 landing = hero + HewnCaveRaft::Normals[size_t(side)] * BoardBeside;

  const auto spawner = BlockSpawn::Ready(Tf(), Placed().Block,
                                         {.Name = fmt::format("[ferry boarder {}-{}]", leg, number),
                                          .Key = key,
                                          .Enemy = PickBoarder(key),
                                          .Place = Pose{_raft->SidePoint(side, 0, _raft->DeckTop()), Tf().Rotation()}},
                                         BlockSpawn::Death::Remembered);
  if (!spawner) return;
  spawner->InstantiateInAwake = true;  // so that the enemy is under water before anybody sees it
  // Counted only once the spawner is ready, or a failed one would hold up the raft. The time also
  // serves as the mark by which Climb finds this entry again.
  const double startedAt = _coming.emplace_back(Time::Now());
  // Added before the spawn starts, so that the event can't be missed.
  spawner->Spawned.Add(this, [this, side, landing, startedAt](SceneObject& enemy) {
    Climb(enemy.Find<AI>(), side, landing, startedAt).Detach();
  });
  spawner->SpawnAsync();
}

Task<> HewnCaveFerry::Climb(Ref<AI> boarder, int side, Vec3 landing, double startedAt) {
  constexpr float outUnder = 0.9f, outAtRim = 0.35f, deckOverWater = 0.35f, keepIn = 0.5f;
  constexpr double splashSeconds = 4;
  // Takes the enemy off the list of those coming at every exit. On success this happens after it
  // has joined `_aboard`, so the count has no gap in which the hero could pull.
  Finally come{[&] { std::erase(_coming, startedAt); }};
  if (!boarder || !_raft) co_return;

  HeldEnemy held(*boarder, "climb");
  held.Lift(HeldEnemy::Water::SparesIt);
  // The second value is the height to use where no water is found, measured down from the deck.
  const float surface = HewnCaveWater::SurfaceAt(_raft->Tf().Position(), _raft->DeckTop() - deckOverWater);
  const Vec3 under = _raft->SidePoint(side, outUnder, surface - HewnCaveLeap::Depth);
  const Vec3 rim = _raft->SidePoint(side, outAtRim, surface + HewnCaveLeap::RimLift);
  Effects::Play(_splash, {{rim.X, surface, rim.Z}, {}}, splashSeconds);
  SoundManager::PlaySfx(rim, _boardSfx);
  // The landing is turned into a world position now and kept a little inside the edge.
  co_await HewnCaveLeap::OutOfWater(boarder->Tf(), under, rim, _raft->DeckPoint(_raft->Tf().ToWorld(landing), keepIn),
                                    _raft->Tf().Position());
  // The enemy may have been killed, or the raft removed, during the climb.
  if (!held.IsAlive() || !_raft) co_return;
  _aboard.push_back(&HewnCaveBoarder::Attach(*boarder, *_raft));
  // Let go only after Attach has switched off the mover, so that it doesn't start up on the deck
  // in between.
  held.LetGo();
  if (Facade::Player) boarder->TargetFinder()->SetTarget(&Facade::Player->Object());
  TellHero("Dungeon Ferry Jammed");
}

// The hero's followers can't cross the water by themselves.
Task<> HewnCaveFerry::TakeFollowersAboard() {
  constexpr float Reach = 12;
  std::vector<Task<>> leaps;
  // Goes through a copy, so that a change to the list during the loop does no harm. Followers who
  // still have the component from an earlier pull are already aboard and are left out.
  for (const Ref<AI> ai : std::vector(AI::Instances()))
    if (ai && ai->Enabled() && ai->Health()->IsAlive() && !ai->Find<HewnCaveBoarder>() &&
        HewnCaveBoarder::IsFollower(*ai) && Distance(ai->Tf().Position(), _raft->Tf().Position()) < Reach)
      leaps.push_back(LeapAboard(ai));
  // All leap at the same time, and the raft sets off when the last one has landed.
  co_await WhenAll(std::move(leaps));
}

Task<> HewnCaveFerry::LeapAboard(Ref<AI> follower) {
  constexpr float keepIn = 0.7f;
  HeldEnemy held(*follower, "leap");
  held.Lift(HeldEnemy::Water::SparesIt);
  // The deck point is worked out once, which is enough because the raft waits for the leaps.
  co_await HewnCaveLeap::Across(follower->Tf(), _raft->DeckPoint(follower->Tf().Position(), keepIn));
  if (held.IsAlive() && _raft) HewnCaveBoarder::Attach(*follower, *_raft);
}

void HewnCaveFerry::SpawnIsletGuard() {
  const bool passesIslet = Ride().IndexOf(HewnCaveFerryRide::Islet1) < 0;
  // The guard is marked as come last, only if no other condition has stopped it. Arrange can
  // therefore run again in the same run without sending a second one.
  if (passesIslet || Puzzle().WasPassed || !_isletGuardPoint || std::exchange(Puzzle().GuardCame, true)) return;
  const auto spawner = BlockSpawn::Ready(*_isletGuardPoint, Placed().Block,
                                         {.Name = "[ferry islet guard]",
                                          .Key = Key() + ":islet-guard",
                                          .Enemy = _isletGuard,
                                          .Place = BlockSpawn::At(_isletGuardPoint),
                                          .GroundReach = BlockSpawn::BesidePoint},
                                         BlockSpawn::Death::Remembered);
  if (spawner) spawner->SpawnAsync();
}
