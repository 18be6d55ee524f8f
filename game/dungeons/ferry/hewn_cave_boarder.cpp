/*
 * Carries a character along with a moving raft and steers it by hand, while its own mover and
 * leash are switched off. Each frame first adds the raft's movement and then a step towards the
 * prey. Once the hero is gone, one of two tasks takes over, a dive or a leap ashore, and the frame
 * update stands still. Destroying the component gives the character back its mover and leash.
 */
#include "game/dungeons/ferry/hewn_cave_boarder.hpp"

#include "engine/navigation/nav.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/dungeons/ferry/hewn_cave_raft.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/spawns/held_enemy.hpp"
#include "game/dungeons/water/hewn_cave_leap.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/humanoids/archers/archer_ai.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(HewnCaveBoarder);

static constexpr Name AboardKey = "aboard";

HewnCaveBoarder& HewnCaveBoarder::Attach(AI& enemy, HewnCaveRaft& raft) {
  auto& boarder = enemy.Object().Add<HewnCaveBoarder>();
  boarder._enemy = &enemy;
  boarder._raft = &raft;
  // Without this, the first frame would take the raft's whole distance from the origin for its
  // movement.
  boarder._deck = raft.Tf().Position();
  enemy.MoverDisabler.Activate(AboardKey);
  enemy.Leash().Off.Activate(AboardKey);
  if (const auto archer = enemy.Find<ArcherAI>()) archer->StandFast(true);
  return boarder;
}

bool HewnCaveBoarder::IsAlive() const { return _enemy && _enemy->Health() && _enemy->Health()->IsAlive(); }

// A character that is leaving no longer counts, so it doesn't hold up the raft during its jump.
bool HewnCaveBoarder::IsAboard() const { return IsAlive() && !_isLeaving && _raft && _raft->IsAboard(Tf().Position()); }

bool HewnCaveBoarder::IsHeroAboard() const {
  return Facade::Player && Facade::Player->Health()->IsAlive() && _raft->IsAboard(Facade::Player->Tf().Position());
}

bool HewnCaveBoarder::IsFollower(const AI& one) {
  return Facade::Player && one.TargetFinder()->FollowTarget() == Ref<SceneObject>(&Facade::Player->Object());
}

void HewnCaveBoarder::OnFrame() {
  constexpr float patience = 3;
  if (_isLeaving) return;
  if (!IsAboard()) {
    Destroy();
    // Only the component goes. OnDestroyed then hands the character back to its own movement.
    return;
  }
  GoWithDeck();
  if (IsHeroAboard()) {
    _away = 0;
    Approach(Prey().Position());
  } else if (IsFollower(*_enemy)) {
    // If there is no ground near the hero yet, the next frame tries again.
    if (const auto ground = GroundByHero()) LeapTo(*ground).Detach();
  } else if ((_away += float(Time::Delta())) > patience) {
    JumpOff().Detach();
  }
}

void HewnCaveBoarder::GoWithDeck() {
  // `_deck` is updated even if the controller is off, so movement that was missed isn't made up
  // later in one jump.
  const Vec3 deck = _raft->Tf().Position(), way = deck - std::exchange(_deck, deck);
  if (const auto legs = _enemy->Controller(); legs && legs->Enabled() && way != Vec3::Zero) legs->Move(way);
}

Transform& HewnCaveBoarder::Prey() const {
  const auto foe = IsFollower(*_enemy) ? _enemy->TargetFinder()->Target() : nullptr;
  // A follower whose target isn't on the raft turns to the hero instead, so it isn't drawn over
  // the edge. The hero must exist here: OnFrame asks only while he is aboard.
  return foe && _raft->IsAboard(foe->Tf().Position()) ? foe->Tf() : Facade::Player->Tf();
}

void HewnCaveBoarder::Approach(Vec3 prey) {
  constexpr float ApproachDistance = 1.3f, ApproachSpeed = 1.6f, TurnSpeed = 360, aside = 0.001f;
  const auto legs = _enemy->Controller();
  if (!_enemy->Enabled() || !legs || !legs->Enabled() || _enemy->IsFrozenOrPetrified()) return;
  const Vec3 way = Flat(prey - Tf().Position());
  const float distance = Length(way), seconds = float(Time::Delta());
  // So close, there is no direction to look in, and the division below would be by almost 0.
  if (distance < aside) return;
  Tf().SetRotation(RotateTowards(Tf().Rotation(), Quat::Look(way), TurnSpeed * seconds));
  // The step ends at the approach distance. With a frame of 0.1 s, a prey 2 m away gives a step of
  // 0.16 m, and one 1.4 m away only the remaining 0.1 m.
  if (distance > ApproachDistance)
    legs->Move(way / distance * std::min(distance - ApproachDistance, ApproachSpeed * seconds));
}

Task<> HewnCaveBoarder::JumpOff() {
  constexpr float JumpOut = 2.2f, below = 0.4f, height = 0.8f, depth = 1.6f, aside = 0.01f;
  constexpr double jumpSeconds = 0.6, sinkSeconds = 1.1;
  // Set before the first wait, or the next frame would start another jump.
  _isLeaving = true;
  HeldEnemy held(*_enemy, "leaving");
  held.Lift(HeldEnemy::Water::SparesIt);
  const Vec3 place = Tf().Position();
  const Vec3 water = _raft->SidePoint(_raft->SideToward(place), JumpOut, place.Y - below);
  if (const Vec3 ahead = Flat(water - place); Length(ahead) > aside) Tf().SetRotation(Quat::Look(ahead));
  co_await Tweens::Jump(Tf(), water, height, 1, jumpSeconds).Ease(Ease::InQuad);
  if (Alive()) co_await Tweens::Move(Tf(), water - Vec3::Up * depth, sinkSeconds).Ease(Ease::InCubic);
  // An enemy that has died on the way down isn't destroyed here.
  if (Alive() && held.IsAlive()) Object().Destroy();
}

std::optional<Vec3> HewnCaveBoarder::GroundByHero() const {
  constexpr float beside = 1.3f, reach = 2;
  if (!Facade::Player->Health()->IsAlive()) return std::nullopt;  // he may have died on deck, and is revived elsewhere
  // The spot is on the side of the hero that faces the follower: with the hero at X 10 and the
  // follower at X 4, it is searched for around X 8.7.
  const Vec3 hero = Facade::Player->Tf().Position(), way = Normalized(Flat(Tf().Position() - hero));
  return Nav::Nearest(hero + way * beside, reach, DungeonNavAreas::Ground());
}

Task<> HewnCaveBoarder::LeapTo(Vec3 ground) {
  _isLeaving = true;
  HeldEnemy held(*_enemy, "leaving");
  held.Lift(HeldEnemy::Water::SparesIt);
  co_await HewnCaveLeap::Across(Tf(), ground);
  if (!Alive() || !held.IsAlive()) co_return;
  // This comes before Destroy, because OnDestroyed makes the place where the character then stands
  // its new home.
  _enemy->Teleport(ground);
  Destroy();
}

void HewnCaveBoarder::OnDestroyed() {
  if (!_enemy || _enemy->Dying()) return;
  _enemy->MoverDisabler.TryDeactivate(AboardKey);
  // The home is set before the leash works again, so that it doesn't start with one from before
  // the ride.
  _enemy->Leash().SetHome(_enemy->Tf().Position());
  _enemy->Leash().Off.TryDeactivate(AboardKey);
  if (const auto archer = _enemy->Find<ArcherAI>()) archer->StandFast(false);
}
