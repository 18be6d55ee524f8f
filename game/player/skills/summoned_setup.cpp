/*
 * Gives a summoned character his materials and makes his body and dropped gear fade away.
 * Initialize acts on the "summoned" override, which Skill_SummonBase::SummonAt sets, and
 * subscribes to the events that drive the rest: a change of equipment leads to Repaint, a drop to
 * DissolveDropped and death to DissolveBody. The last two share Dissolve and destroy their object
 * when its fade is over.
 */
#include "game/player/skills/summoned_setup.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/render/renderer.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/weapons/effects/weapon_effects.hpp"
#include "game/combat/weapons/equipment.hpp"
#include "game/effects/particle_emitter_shape.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"

REGISTER_TYPE(SummonedSetup);

namespace {
// Things stay visible for 2 seconds, fade for 3 and are destroyed after 5. GoneAfter has to remain
// the sum, or objects would vanish in mid-fade or linger unseen.
constexpr double FadeDelay = 2, FadeSeconds = 3, GoneAfter = FadeDelay + FadeSeconds;
constexpr float BodyEmissionRate = 300, GearEmissionRate = 100;
}  // namespace

void SummonedSetup::Initialize(const SpawnOverrides& overrides) {
  if (!overrides.Has("summoned")) return;
  for (Ref<SceneObject> object : _toActivate)
    if (object) object->SetActive(true);
  for (Ref<Renderer> renderer : _renderers)
    if (renderer) renderer->SetMaterial(_material);

  if (_equipment) {
    for (IEquipmentSlot* slot : _equipment->Slots()) {
      slot->EquippedItemChanged.Add(this, &SummonedSetup::Repaint);
      // Items that are already in the slot raise no change, so they are painted here.
      Repaint(*slot);
    }
    _equipment->AnyDropped.Add(this, &SummonedSetup::DissolveDropped);
  }
  if (_health && _dissolveOnDeath) _health->Death.Add(this, [this](const DamageTakenEventArgs&) { DissolveBody(); });
}

void SummonedSetup::Repaint(IEquipmentSlot& slot) const {
  // A slot that has just been emptied has no instance to paint.
  if (!slot.Instance() || !_equipmentMaterial) return;
  for (Ref<Renderer> renderer : slot.Instance()->FindAllBelow<Renderer>()) renderer->SetMaterial(_equipmentMaterial);
}

void SummonedSetup::DissolveDropped(SceneObject& dropped) const {
  // Nobody should pick up an item that is about to disappear.
  if (const auto pickUp = dropped.Find<InteractablePickUp>()) pickUp->SetEnabled(false);
  // Stands before the checks below, so the item goes away even if it has no material to dissolve
  // with.
  dropped.Destroy(GoneAfter);
  if (!_dissolveEquipmentMaterial) return;
  for (Ref<Renderer> renderer : dropped.FindAllBelow<Renderer>())
    if (!renderer->Find<WeaponModifierFxHolder>()) {
      Dissolve(*renderer, *_dissolveEquipmentMaterial, GearEmissionRate);
      // Only the first renderer without a WeaponModifierFxHolder dissolves; the others keep their
      // look until the object is destroyed.
      return;
    }
}

void SummonedSetup::DissolveBody() const {
  // Each renderer gets the full rate: three of them emit 900 together.
  for (Ref<Renderer> renderer : _renderers)
    if (renderer && _dissolveBodyMaterial) Dissolve(*renderer, *_dissolveBodyMaterial, BodyEmissionRate);
  Object().Destroy(GoneAfter);
}

void SummonedSetup::Dissolve(Renderer& renderer, const Material& material, float emissionRate) const {
  if (_dissolveParticles) {
    auto setUp = [&](ParticleSystem& particles) {
      particles.Emission.RateOverTime = emissionRate;
      ParticleEmitterShape::EmitFrom(&particles, &renderer);
    };
    Clone(*_dissolveParticles->Get<ParticleSystem>(), Place::Under(renderer.Tf()), setUp).Object().Destroy(GoneAfter);
  }

  // The fade changes the material itself. Without a copy, everything else that uses it would fade
  // too.
  const Ptr<Material> own = material.Copy();
  renderer.SetMaterial(own);
  const Color color = own->Get<Color>("_BaseColor");
  auto fade = [own, color](float alpha) { own->Set("_BaseColor", Color{color.R, color.G, color.B, alpha}); };
  // Starts from the material's own alpha: 0.8 stays for 2 seconds and then falls to 0 by the
  // fifth.
  Tweens::Value(&renderer, color.A, 0.f, FadeSeconds, fade).Delay(FadeDelay);
}

void SummonedSetup::Describe(Fields& f) {
  f("health", _health);
  f("equipment", _equipment);
  f("renderers", _renderers);
  f("toActivate", _toActivate);
  // The only field that must be filled. The other references may be empty and are tested before
  // use.
  f("material", _material, Fill::Required);
  f("equipmentMaterial", _equipmentMaterial);
  f("dissolveOnDeath", _dissolveOnDeath);
  f("dissolveParticles", _dissolveParticles);
  f("dissolveBodyMaterial", _dissolveBodyMaterial);
  f("dissolveEquipmentMaterial", _dissolveEquipmentMaterial);
}
