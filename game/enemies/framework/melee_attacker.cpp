/*
 * Finds what is inside a hit volume at the moment of a blow and deals damage to it. HitColliders
 * either hands over to Explosion or gathers colliders by volume and layers, and passes them to the
 * strike's delegate or to DefaultHitDelegate. If that reports a hit, the attacker's animation
 * stops briefly. The layers follow the owner's side, and a frenzy turns them against his own. The
 * tags of one strike are held in _customData while it is being dealt.
 */
#include "game/enemies/framework/melee_attacker.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/explosion.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

REGISTER_TYPE(MeleeAttacker);

// Carries no data; that it is among the tags of a hit says enough.
struct MeleeAttacker::HeavyStrike : Shared, IHeavyStrike {};

namespace {
constexpr double HitStopSeconds = 0.1;
constexpr Name HitStop = "melee";
constexpr float BodyBlow = 0.7f;  // how loud it sounds, compared to a blow with a weapon
}  // namespace

void MeleeAttacker::Describe(Fields& f) {
  f("ai", _ai, Fill::Parent);
  f("animator", _animator, Fill::Parent);
  f("id", _id);
  f("shape", _shape);
  f("hitArea", _hitArea);
  f("hitRadius", _hitRadius);
  f("damages", Damages);
  f("pushForce", _pushForce);
  f("heavyStrike", _heavyStrike);
}

// May be called early by hand and again on the first frame; the flag keeps the elemental effects
// from being added twice.
void MeleeAttacker::Initialize() {
  if (!std::exchange(_isInitialized, true)) _elementalDamagers = ElementalDamages::Add(Object(), Damages);
}

// An owner that was set wins, then the object of the animator, then its own.
Ref<SceneObject> MeleeAttacker::Owner() const {
  if (_owner) return _owner;
  return _animator ? &_animator->Object() : &Object();
}

Ref<AI> MeleeAttacker::FrenziedOwner() const {
  const Ref<AI> owner = _ai ? _ai : FindAbove<AI>();
  return owner && owner->HitsOwnSide() ? owner : nullptr;
}

// Allies, "destructible" and "Default" remain. AttackLayersMask brings in the foes' controllers,
// so they have to be taken out again.
LayerMask MeleeAttacker::OwnSideLayersOf(const AI& ai) {
  const Faction side = ai.Faction();
  return (side.AllyControllerLayersMask() | side.AttackLayersMask()) & ~side.EnemyControllerLayersMask();
}

// The first rule that applies decides: the override, then a frenzy, then the side. The override
// therefore holds in a frenzy too.
LayerMask MeleeAttacker::TargetLayers() const {
  if (_overrideTargetLayers) return *_overrideTargetLayers;
  if (const Ref<AI> frenzied = FrenziedOwner()) return OwnSideLayersOf(*frenzied);
  if (!_ai) return Faction::Monsters.AttackLayersMask();
  const Ref<TargetFinder> finder = _ai->TargetFinder();
  return _ai->Faction().AttackLayersMask() | (finder ? finder->GhostLayers() : LayerMask());
}

LayerMask MeleeAttacker::TargetLayersExplosion() const {
  return (_ai ? _ai->Faction() : Faction::Monsters).AttackLayersExplosionMask();
}

void MeleeAttacker::HitColliders(const Strike& strike) {
  const Transform& area = _hitArea ? *_hitArea : Tf();
  if (_shape == Shape::Explosion) {
    Explode(area, strike);
    return;
  }

  // A strike's own delegate may call DefaultHitDelegate, which takes no tag as an argument and
  // finds it here. The Finally clears it even if the delegate throws, or the next hit would carry
  // it as well.
  _customData = strike.CustomData;
  Finally forget{[&] { _customData = nullptr; }};
  std::vector<Ref<Collider>> found = Gather(area, strike.TargetLayers.value_or(TargetLayers()));
  // The frenzied owner's capsule is on one of the layers searched, so he would hit himself.
  if (const Ref<AI> frenzied = FrenziedOwner())
    std::erase_if(found, [&](Ref<Collider> collider) { return collider->FindAbove<AI>() == frenzied; });
  if (strike.HitDelegate ? strike.HitDelegate(found) : DefaultHitDelegate(found, strike.Set)) DoSelfImpact();
}

std::vector<Ref<Collider>> MeleeAttacker::Gather(const Transform& area, LayerMask layers) const {
  // A box is given by half its size: a scale of (2, 1, 3) becomes (1, 0.5, 1.5). The x scale of a
  // sphere is its radius, not its diameter.
  const ::Shape volume = _shape == Shape::Box      ? ::Shape::Box(area.Scale() / 2)
                         : _shape == Shape::Sphere ? ::Shape::Sphere(area.Scale().X)
                                                   : ::Shape::Sphere(_hitRadius);
  std::vector<Ref<Collider>> found;
  Physics::Overlap(volume, {area.Position(), area.Rotation()}, found, layers, Triggers::Ignore);
  return found;
}

void MeleeAttacker::Explode(const Transform& area, const Strike& strike) {
  Explosion::Explode({.Position = area.Position(),
                      .Radius = area.Scale().X,
                      .PushForce = float(_pushForce),
                      .Layers = strike.TargetLayers.value_or(TargetLayersExplosion()),
                      .Damager = FrenziedOwner() ? DamageSource(*this) : nullptr,
                      .CustomData = {strike.CustomData},
                      .Damages = Damages});
}

// Returns whether anyone with Health was newly hit, even if he took no damage. A swing that
// strikes several times passes the same set each time, so that a victim hit in one call is passed
// over in the next.
bool MeleeAttacker::DefaultHitDelegate(Colliders overlapped, HitSet* set) {
  Tags shared;
  for (const Any& tag : CustomData) shared.Add(tag);
  shared.Add(_customData);
  if (_heavyStrike) shared.Add(Make<HeavyStrike>());

  HitSet ownSet;
  bool hasHit = false, hasHurt = false;
  for (Ref<Collider> collider : overlapped) {
    const Ref<Health> victim = collider ? collider->FindAbove<Health>() : nullptr;
    // Several colliders can lead to the same Health; only the first one counts.
    if (!victim || !AddUnique(set ? *set : ownSet, Ref<SceneObject>(&victim->Object()))) continue;
    hasHit = true;
    for (const DamagePair& pair : Damages) {
      // Each damage gets a copy of the shared tags, since the copy is moved away and must hold
      // only its own type.
      Tags tags = shared;
      tags.Add(pair.Type);
      // An earlier damage of this blow may have destroyed the victim.
      if (!victim) continue;
      const auto taken = victim->TakeDamage(pair.Value, this, std::move(tags));
      hasHurt |= taken && taken->ModifiedDamage > 0;
    }
    for (auto element : _elementalDamagers)
      if (element && victim) element->ApplyEffectTo(victim->Object(), this);
  }
  const bool isBody = bool(_animator);  // not a spell, which has a sound of its own
  if (hasHurt && isBody && SoundManager::Instance)
    SoundManager::PlaySfx("AudioEffect-hit-blunt", (_hitArea ? *_hitArea : Tf()).Position(), false, BodyBlow).Detach();
  return hasHit;
}

// Holds the animation at speed 0 for 0.1 seconds. DoSelfImpact detaches it, so the hit itself
// doesn't wait.
Task<> MeleeAttacker::StopForAMoment() {
  if (!_animator) co_return;
  _animator->SpeedScaler.Set(HitStop, 0);
  co_await Wait::Seconds(HitStopSeconds, _animator);
  _animator->SpeedScaler.Set(HitStop, 1);
}
