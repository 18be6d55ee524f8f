/*
 * Aims at one enemy, plays a throw, and at the release blinds those in a cone along the direction
 * fixed at the start. The enemy aimed at only sets that direction: the cone is tested against
 * candidates collected anew when the sand leaves the hand. Activation runs as a detached
 * coroutine, and onSuccess is called only at the release, so a throw that is refused or cut short
 * never reports success. InReach, InCone, AimAt and DustSpeedScale are pure calculations on their
 * arguments, which keeps the rules apart from the scene.
 */
#include "game/masteries/skills/rogue/skill_fistful_of_sand.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/rogue/rogue_skill_nodes.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(Skill_FistfulOfSand);

namespace {
// Squared, so it stands for a distance of 0.01. Closer than that, two positions give no dependable
// direction.
constexpr float SameSpotSquared = 1e-4f;

Vec3 FacingOf(const Player& player) {
  // With the mouse the hero aims where the cursor is, even if his body still faces elsewhere.
  return player.Input().IsMouseControl() ? player.Input().CharacterPlaneDirectionToMouse : player.Tf().Forward();
}

Vec3 DirectionTo(const Player& player, const AI& aim) {
  const Vec3 way = Flat(aim.Tf().Position() - player.Tf().Position());
  // If the enemy stands on the hero's own spot, he throws straight ahead instead of normalizing a
  // vector of almost no length.
  return Normalized(LengthSquared(way) > SameSpotSquared ? way : Flat(player.Tf().Forward()));
}
}  // namespace

void Skill_FistfulOfSand::OnFirstFrame() { LoadEffects().Detach(); }

Task<> Skill_FistfulOfSand::LoadEffects() {
  const auto node = Data.As<RogueMastery_FistfulOfSand>();
  // The second load starts only after the first has finished, so for a while the dust can be ready
  // and the blind look not.
  _dust = co_await node->DustVfx.LoadSafe(&Object());
  _blindLook = co_await node->BlindVfx.LoadSafe(&Object());
}

// Whom he aims at.

bool Skill_FistfulOfSand::InReach(Vec3 hero, const Candidate& enemy, float reach) {
  // The body's radius widens the reach: with radius 0.5 and reach 4, a centre up to 4.5 away
  // counts. Both sides are squared, which saves the root.
  const float most = enemy.Radius + reach;
  return LengthSquared(Flat(enemy.Position - hero)) <= most * most;
}

bool Skill_FistfulOfSand::InCone(Vec3 hero, Vec3 direction, const Candidate& enemy, float reach, float coneDegrees) {
  // The cone's angle is its full width, so 60 degrees allow 30 to each side. Unlike the reach, the
  // angle is measured to the enemy's centre, and a body that only touches the cone's edge isn't
  // hit.
  return InReach(hero, enemy, reach) && Angle(Flat(direction), Flat(enemy.Position - hero)) <= coneDegrees * 0.5f;
}

int Skill_FistfulOfSand::AimAt(Vec3 hero, Vec3 facing, std::span<const Candidate> enemies, int locked, float reach,
                               float frontDot) {
  // An index of -1 or one past the end means no lock. A locked enemy out of reach doesn't fail the
  // aim; the search below then looks for another.
  if (locked >= 0 && locked < int(enemies.size()) && InReach(hero, enemies[size_t(locked)], reach)) return locked;
  const Vec3 front = Normalized(Flat(facing));
  int best = -1;
  float bestDistance = Infinity;
  for (int i = 0; i < int(enemies.size()); ++i) {
    const Candidate& enemy = enemies[size_t(i)];
    const Vec3 way = Flat(enemy.Position - hero);
    const float distance = LengthSquared(way);
    // Nearness is compared by squared distance between centres, although reach counts to the
    // surface. At equal distances the earlier candidate stays.
    if (distance >= bestDistance || !InReach(hero, enemy, reach)) continue;
    // Since `way` isn't normalized, the limit is multiplied by its length: with frontDot 0.5 and a
    // squared distance of 16, the dot product must be at least 2. An enemy on the hero's spot has
    // no direction and counts as in front.
    if (distance > SameSpotSquared && Dot(front, way) < frontDot * std::sqrt(distance)) continue;
    best = i;
    bestDistance = distance;
  }
  return best;
}

void Skill_FistfulOfSand::CollectCandidates(const Player& player, float reach) {
  // Aiming and releasing share this list, so indices into it hold only until the next call.
  _candidates.clear();
  for (const Ref<AI>& enemy : AI::Instances()) {
    if (!MasteryTargeting::IsEnemy(enemy) || enemy->IsFrozenOrPetrified()) continue;
    if (MasteryTargeting::InBodyReach(player, *enemy, reach))
      _candidates.push_back({enemy->Tf().Position(), enemy->ControllerRadius(), enemy});
  }
}

Ref<AI> Skill_FistfulOfSand::AimOf(const Player& player, const RogueMastery_FistfulOfSand& node) {
  CollectCandidates(player, node.Reach());
  const Ref<AI> locked = MasteryTargeting::LockedEnemy(player);
  const auto place = locked ? std::ranges::find(_candidates, locked, &Candidate::Enemy) : _candidates.end();
  // A locked enemy that the collection left out, such as a frozen one, becomes -1, so the nearest
  // one in front is chosen instead.
  const int lockedIndex = place == _candidates.end() ? -1 : int(place - _candidates.begin());
  const int aim =
      AimAt(player.Tf().Position(), FacingOf(player), _candidates, lockedIndex, node.Reach(), node.TargetFrontDot);
  return aim < 0 ? nullptr : _candidates[size_t(aim)].Enemy;
}

// The throw.

void Skill_FistfulOfSand::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Throw(owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_FistfulOfSand::Throw(Ref<Player> player, Callback<void()> onSuccess) {
  const auto node = Data.As<RogueMastery_FistfulOfSand>();
  if (!player || !node) {
    Refuse();
    co_return;
  }
  const Ref<AI> aim = AimOf(*player, *node);
  if (!aim) {
    Refuse(NoEnemyKey);
    co_return;
  }
  // A hero who can't act gets a failed entrance result, so the check below handles this and a
  // refused animation alike.
  const auto throwing = MasteryTargeting::CanAct(*player)
                            ? player->Animator()->Play({.Animation = node->ThrowState,
                                                        .LockLayer = true,
                                                        .CrossFade = 0.1f,
                                                        .ExitFixedTimeOffset = node->ExitTime})
                            : FalseEntranceResult::Instance();
  if (!throwing->EntranceSuccess()) {
    Refuse();
    co_return;
  }
  // Fixed before the wait. From here on the sand no longer depends on the enemy, which may move
  // away or die before the release.
  const Vec3 direction = DirectionTo(*player, *aim);
  player->Mover().RotateToTarget(&aim->Tf());

  if (!co_await throwing->WaitForTime(node->ReleaseTime)) co_return;
  if (!Alive() || !player || !player->Health()->IsAlive()) co_return;  // the skill may have left its slot
  // Comes after the last check that can end the throw, so success is reported just when the sand
  // really flies.
  onSuccess();
  Release(*player, direction, *node);
}

void Skill_FistfulOfSand::Release(Player& player, Vec3 direction, const RogueMastery_FistfulOfSand& node) {
  // A body without this bone still throws, from a point 1 above the hero's position.
  const Ref<SceneObject> hand = player.Animator()->Animator().Bone(HumanBone::LeftHand);
  const Vec3 from = hand ? hand->Tf().Position() : player.Tf().Position() + Vec3::Up;
  SoundManager::PlaySfx(node.ThrowSfx, from).Detach();
  SpawnDust(player, from, direction, node);

  // Enemies may have moved, died or arrived since the aim, so the old candidates are replaced.
  CollectCandidates(player, node.Reach());
  _hits.clear();
  for (const Candidate& candidate : _candidates)
    if (InCone(player.Tf().Position(), direction, candidate, node.Reach(), node.ConeAngle()))
      _hits.push_back(candidate.Enemy);
  // The targets are gathered before the first is blinded, so a reference may have become empty by
  // its turn.
  for (const Ref<AI>& enemy : _hits)
    if (enemy) Blind(*enemy, player.Object(), node);
}

float Skill_FistfulOfSand::DustSpeedScale(float reach, float handAhead, float dustRange) {
  // With reach 5, the hand 0.5 ahead and dust that flies 3, the scale is 1.5, so the dust ends
  // where the reach does. A hand beyond the reach or a range of 0 gives 0.
  return dustRange > 0 ? std::max(0.f, reach - handAhead) / dustRange : 0;
}

void Skill_FistfulOfSand::SpawnDust(const Player& player, Vec3 from, Vec3 direction,
                                    const RogueMastery_FistfulOfSand& node) const {
  const Ref<SceneObject> dust = Effects::Play(_dust, {from, Quat::Look(direction)}, node.DustLifetime);
  if (!dust) return;
  const float handAhead = Dot(direction, Flat(from - player.Tf().Position()));
  const float scale = DustSpeedScale(node.Reach(), handAhead, node.DustRange);
  // Speeds are scaled before Play, since a particle takes its start speed when it is emitted.
  for (const auto& particles : dust->FindAllBelow<ParticleSystem>()) particles->Main.StartSpeed *= scale;
  if (const auto particles = dust->Find<ParticleSystem>()) particles->Play();
}

void Skill_FistfulOfSand::Blind(AI& enemy, SceneObject& thrower, const RogueMastery_FistfulOfSand& node) const {
  const float seconds = node.BlindDuration();
  // Bosses leave here, so they get neither the popup nor the blindness, only a flinch with the
  // same duration.
  if (enemy.IsBoss()) {
    EnemyBlindness::FlinchWhenFree(&enemy, seconds, &thrower);
    return;
  }
  DamagePopup::Spawn(EnemyHead::PositionOf(enemy), LocString("Mastery", BlindedKey), node.BlindPopupColor);
  EnemyBlindness::Blind(&enemy, BlindKey, seconds, {_blindLook, node.BlindVfxAboveHead}, &thrower);
}
