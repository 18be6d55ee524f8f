/*
 * Aims a particle effect from the owner's mouth at its target and sets off an explosion where
 * particles collide. SetUp comes first, since it stores the owner, detaches the effect and
 * connects the collisions to Burst. The configured damages are split in two: instant ones go
 * through the explosion, while lasting ones become status components that Burst applies to the
 * victims.
 */
#include "game/enemies/monsters/fliers/scream_attack.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/scene/scene.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/explosion.hpp"
#include "game/effects/particle_collisions.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/monsters/fliers/flying_monster.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"

namespace {
constexpr float MostLeadSeconds = 1;

bool IsStatus(const DamagePair& pair) { return pair.Type.IsStatusEffectOverTime(); }
}  // namespace

void ScreamAttack::Describe(Fields& f) {
  f("screamAttackVfx", _vfx, Fill::Required);
  f("screamAttackCollision", _collision, Fill::Child);
  f("screamAttackSfx", _sfx);
  f("screamExplosionRadius", _explosionRadius);
  f("screamExplosionPushForce", _explosionPushForce);
  f("screamDamage", _damage);
}

void ScreamAttack::SetUp(AI& owner) {
  _owner = &owner;
  // Parent and local position must be read before the effect is detached, because Play finds the
  // mouth from them.
  _mount = _vfx->Tf().Parent();
  _placeOnMount = _vfx->Tf().LocalPosition();
  _vfx->Tf().SetParent(nullptr);
  // Once detached, the effect no longer goes away with the owner's hierarchy, so its removal is
  // registered here. It may already be gone by then, hence the test.
  owner.Undo([effect = Ref<SceneObject>(&_vfx->Object())] {
    if (effect) effect->Destroy();
  });
  std::ranges::remove_copy_if(_damage, std::back_inserter(_instantDamage), IsStatus);
  _collision->Collided.Add(this, [this](SceneObject&, const ParticleHit& hit) { Burst(hit.Point); });
}

void ScreamAttack::AddStatuses() {
  std::vector<DamagePair> lasting;
  std::ranges::copy_if(_damage, std::back_inserter(lasting), IsStatus);
  _statuses = ElementalDamages::Add(_owner->Object().InScene()->Create("_screamDotDamages", &_owner->Tf()), lasting);
}

void ScreamAttack::Play() {
  const Vec3 mouth = _mount->ToWorld(_placeOnMount);
  _vfx->Tf().SetPosition(mouth);
  if (const Ref<SceneObject> target = _owner->TargetFinder()->Target()) {
    // The lead is drawn anew for each scream: for a target running at 5 m/s the aim lies between 0
    // and 5 m ahead of it.
    const Vec3 aim = FlyingMonster::TargetCenterPredictedPosition(*target, Random::Float(0, MostLeadSeconds));
    const Vec3 way = EnemyFacingLock::InFront(_owner, aim - mouth);
    // Without a direction, as without a target, the effect keeps the rotation of the scream
    // before.
    if (Normalized(way) != Vec3::Zero) _vfx->Tf().SetRotation(Quat::Look(way));
  }
  SoundManager::PlaySfx(mouth, _sfx);
  _vfx->Play();
}

// Runs for each reported particle collision, so a single scream can explode at several points.
void ScreamAttack::Burst(Vec3 point) {
  static const LayerMask layers =
      Layers::Mask({"player-controller", "destructible", "interactable", "ragdoll", "draggable"});
  const Explosion::Blast blast{.Position = point,
                               .Radius = _explosionRadius,
                               .PushForce = float(_explosionPushForce),
                               .Layers = layers,
                               .Damages = _instantDamage};
  Explosion::Explode(blast, [&](Collider&, Health& victim) {
    const Ptr<DamagerWrapper> screamer = Make<DamagerWrapper>(&_owner->Object(), &_owner->Object());
    for (auto status : _statuses) status->ApplyEffectTo(victim.Object(), screamer.Get());
  });
}
