/*
 * Holds a character in place in two independent ways: on behalf of outside holders, and by vines
 * that grow from a reaction. TryRoot uses up the two statuses, deals the hit and starts
 * HoldWithVines, which blocks movement, grows the vines and then waits. ClearRoot cancels that
 * wait and also ends the outside hold. The two ways block movement under different keys, so the
 * end of one doesn't lift the other.
 */
#include "game/combat/statuses/rooting.hpp"

#include "engine/assets/assets.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/combat/statuses/reactions.hpp"
#include "game/combat/statuses/skin_effects.hpp"
#include "game/combat/statuses/status_notice.hpp"
#include "game/effects/particle_emitter_shape.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/root_motion.hpp"
#include "game/player/movement/player_mover.hpp"

namespace {
constexpr Name RootHoldKey = "root-hold", VinesKey = "rooted";
constexpr float RootDamageShare = 0.5f;
constexpr double VinesGrowSeconds = 0.5, VinesWitherSeconds = 1, VinesLingerSeconds = 2;

void Wither(SceneObject& vines) {
  // Shrinking takes 1 second and removal comes after 2, so the object outlasts its tween.
  Tweens::Scale(vines.Tf(), Vec3::Zero, VinesWitherSeconds);
  vines.Destroy(VinesLingerSeconds);
}
}  // namespace

void Rooting::HoldRoot(bool isHeld) {
  for (const auto motion : _body.FindAllBelow<RootMotion>(true)) motion->MovementDeactivator.Set(RootHoldKey, isHeld);
  if (const auto mover = _body.Find<PlayerMover>()) mover->MovementDeactivator.Set(RootHoldKey, isHeld);
  const auto enemy = _body.Find<AI>();
  if (!enemy || (!isHeld && !enemy->Health()->IsAlive())) return;  // or a corpse would get its agent back
  enemy->MovementDeactivator.Set(RootHoldKey, isHeld);
  enemy->MoverDisabler.Set(RootHoldKey, isHeld);
}

void Rooting::TryRoot(ADot& rootable, ADot& wet) {
  // Must come before UseUp, which stops both statuses: a boss, or a character already in vines,
  // keeps them.
  if (_rooted || _body.Find<IBoss>()) return;
  const auto used = Reactions::UseUp(rootable, wet);
  if (!used) return;
  StatusNotice::Rooted.Unlock(_body);
  // With 6 damage per second and 5 seconds left in total, Damage() is 30 and the hit takes 15.
  _body.Find<Health>()->TakeDamage(RoundToInt(used->Damage() * RootDamageShare), nullptr,
                                   {DamageType::Earth, used->Cause});
  StatusNotice::Rooted.PlaySound(_body.Tf().Position());
  HoldWithVines(used->Duration).Detach();
}

void Rooting::ClearRoot() {
  _rootedCanceller.Cancel();
  if (RootHold.IsActive()) RootHold.ForceRestoreAndDeactivate();
}

Task<> Rooting::HoldWithVines(float seconds) {
  // Each hold gets a fresh source, so an earlier ClearRoot doesn't cut this one short.
  const CancelToken held = _rootedCanceller = CancelSource::Linked(this);
  Ref<SceneObject> vines;
  // Runs on every way out of the coroutine, so movement is given back even if the wait ends early.
  // There may be no vines to wither yet.
  const Finally release{[&] {
    if (vines) Wither(*vines);
    if (Alive()) BlockByVines(false);
  }};
  BlockByVines(true);
  StatusNotice::Rooted.Say(_body);
  vines = co_await GrowVines(seconds);
  // The time counts from the end of GrowVines, so the load of the model lengthens the hold.
  co_await Wait::Seconds(seconds, held);
}

// Unlike HoldRoot, this leaves an enemy's MoverDisabler alone.
void Rooting::BlockByVines(bool isBlocked) {
  _rooted = isBlocked;
  if (const auto motion = _body.FindBelow<RootMotion>(true)) motion->MovementDeactivator.Set(VinesKey, isBlocked);
  if (const auto mover = _body.Find<PlayerMover>()) mover->MovementDeactivator.Set(VinesKey, isBlocked);
  if (const auto enemy = _body.Find<AI>()) enemy->MovementDeactivator.Set(VinesKey, isBlocked);
}

// The vines aren't children of the character: he may still turn, and they outlast his body.
Task<Ref<SceneObject>> Rooting::GrowVines(float seconds) {
  const Ptr<Template> model = co_await Assets::Load<Template>("RootedVfx").Wait();
  if (!Alive()) co_return nullptr;
  const Ref<Renderer> skin = SkinEffects::SkinBaseOf(_body);
  const Place place = Place::At(_body.Tf().Position(), _body.Tf().Rotation());
  SceneObject& vines = Clone(model->Root(), place, [&](SceneObject& copy) {
    if (!skin) return;
    for (const auto particles : copy.FindAllBelow<ParticleSystem>()) {
      particles->Main.Duration = seconds;
      // No particle lives shorter than the hold: for 5 seconds, lifetimes lie between 5 and 6.
      particles->Main.StartLifetime.Min = seconds;
      particles->Main.StartLifetime.Max = seconds + 1;
      ParticleEmitterShape::EmitFrom(particles, skin);
    }
  });
  vines.Destroy(seconds + VinesLingerSeconds);
  vines.Tf().SetLocalScale(Vec3::Zero);
  // A body scaled to 0.5 still gets vines of full size, one scaled to 2 gets them twice as big.
  Tweens::Scale(vines.Tf(), Max(_body.Tf().Scale(), Vec3::One), VinesGrowSeconds);
  co_return &vines;
}
