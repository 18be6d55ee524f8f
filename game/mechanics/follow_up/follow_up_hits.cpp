#include "game/mechanics/follow_up/follow_up_hits.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/mechanics/follow_up/hit_damage_log.hpp"
#include "game/mechanics/follow_up/weapon_blow.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/mechanics/mechanic_tracker.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
bool IsRunning(Ref<MechanicTracker> source) { return source && !source->IsEnded(); }

Tags DataOf(const MechanicTracker& source, const FollowUpHit& hit) {
  Tags data{hit.Type, FollowUpHitTag{&source.Mechanic()}};
  if (hit.IsExact) data.Add(FixedDamageTag{hit.Damage});
  if (hit.IsUnblockable) data.Add(UnblockableTag{});
  data.AddAll(hit.Extra);
  return data;
}
}  // namespace

Task<> FollowUpHits::NextFrame(Ref<MechanicTracker> source) {
  return Wait::Until(source.Get(), [now = Time::Frame()] { return Time::Frame() != now; });
}

bool FollowUpHits::IsFollowUp(const Tags& hit) { return hit.Has<FollowUpHitTag>(); }

bool FollowUpHits::CountsAsHit(const Tags& hit) {
  return !hit.Has<TickDamageType>() && !hit.Has<ThornsTag>() && !hit.Has<FlinchHitTag>() && !IsFollowUp(hit);
}

bool FollowUpHits::CountsAsHit(const DamageValidationEventArgs& hit) {
  return hit.OriginalDamage > 0 && CountsAsHit(hit.CustomData);
}

bool FollowUpHits::IsExecution(const Tags& hit) {
  return hit.Has<LethalHitTag>() || hit.Has<LethalForTag>() || hit.Has<FinisherStageTag>() || hit.Has<FatalAttackTag>();
}

DamageType FollowUpHits::TypeOf(const Tags& hit, DamageType fallback) {
  const DamageType* type = hit.Get<DamageType>();
  return type ? *type : fallback;
}

DamageType FollowUpHits::MainTypeOf(Ref<const Weapon> weapon) {
  if (weapon)
    for (const DamagePair& pair : weapon->ModifiedDamages())
      if (pair.Type.Is(DamageType::Physical)) return pair.Type;
  return DamageType::Strike;
}

int FollowUpHits::ShareOf(float damage, float share) {
  if (!(damage > 0 && share > 0)) return 0;
  const float product = damage * share;  // no double: 25 * 0.1f would be a little more than 2.5
  return std::max(RoundToInt(product), 1);
}

int FollowUpHits::MaxHealthShareOf(Ref<const HealthBase> target, float share) {
  return target ? ShareOf(float(target->MaxValue()), share) : 0;
}

int FollowUpHits::AverageHit(const Player& player) {
  return RoundToInt(player.Stats().CalculateAverageDamage(DamageType::Any));
}

int FollowUpHits::ShareOfAverageHit(const Player& player, float share) {
  return ShareOf(float(AverageHit(player)), share);
}

Ptr<DamageValidationEventArgs> FollowUpHits::DealNow(Ref<MechanicTracker> source, Ref<HealthBase> target,
                                                     const FollowUpHit& hit) {
  if (!IsRunning(source) || !target || hit.Damage <= 0 || !target->IsAlive()) return nullptr;
  WeaponBlow* blow = hit.Extra.Get<WeaponBlow>();
  if (blow) blow->Aim(*target);  // while it still stands
  SceneObject& hero = source->Player().Object();
  const auto result = target->TakeDamage(hit.Damage, {&hero, &hero}, DataOf(*source, hit));
  if (blow && result && target) blow->Landed(*target, *result);
  return result;
}

Task<> FollowUpHits::DealNextFrame(Ref<MechanicTracker> source, Ref<HealthBase> target, FollowUpHit hit) {
  if (!IsRunning(source) || hit.Damage < 1) co_return;
  co_await NextFrame(source);
  const bool wasAlive = target && target->IsAlive();
  DealNow(source, target, hit);
  if (wasAlive && target && !target->IsAlive()) PushCorpse(target, hit.CorpsePush);
}

Task<> FollowUpHits::DealShareNextFrame(Ref<MechanicTracker> source, Ref<HitDamageLog> log, Ref<HealthBase> from,
                                        Ref<HealthBase> to, HitShare share, FollowUpHit hit) {
  if (!IsRunning(source) || !log || share.Share <= 0) co_return;
  co_await Wait::FrameEnd(source.Get());
  if (!IsRunning(source) || !log) co_return;
  const float measured = share.Group ? log->InGroup(from, *share.Group) : log->ThisFrame(from);
  hit.Damage = ShareOf(measured, share.Share);
  if (hit.Damage < 1) co_return;
  if (share.Delay > 0)
    co_await Wait::Seconds(share.Delay, source.Get());
  else
    co_await NextFrame(source);
  DealNow(source, to, hit);
}

void FollowUpHits::PushCorpse(Ref<HealthBase> target, Vec3 velocity) {
  if (!target || velocity == Vec3::Zero) return;
  const auto bodies = Projectile::TryGetRagdoll(*target);
  Vec3 sum;
  int count = 0;
  for (const Ref<RigidBody> body : bodies) {
    if (!body) continue;
    sum += body->CenterOfMass();
    ++count;
  }
  if (count > 0) Projectile::ApplyForceToRagdoll(sum / float(count), bodies, velocity);
}
