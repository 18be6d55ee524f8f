/*
 * Ties effects to a weapon's hits and to animation events. WeaponEventVfx waits until the weapon
 * is initialized, hangs a copy of the holder below the wielder's animator and passes matching
 * events to it; the holder picks the effect by the event's number. WeaponCameraShaker listens to
 * the weapon itself, with one timer for both of its triggers.
 */
#include "game/combat/weapons/effects/weapon_effects.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/equipment/player_equipment.hpp"

REGISTER_TYPE(WeaponEventVfxHolder);
REGISTER_TYPE(WeaponEventVfx);
REGISTER_TYPE(WeaponCameraShaker);
REGISTER_TYPE(WeaponModifierFxHolder);

void WeaponEventVfxHolder::Play(const AnimationEvent& event) const {
  auto entry = std::ranges::find(_fxPerName, event.Integer, &PerName::Id);
  if (entry == _fxPerName.end()) return;
  for (auto particles : entry->Particles) particles->Play();
  SoundManager::PlaySfx(Tf().Position(), entry->Sfx);
}

void WeaponEventVfx::Describe(Fields& f) {
  f("weapon", _weapon, Fill::Parent);
  f("fxHolderTemplate", _fxHolderTemplate, Fill::Required);
  f("eventName", _eventName);
}

Task<> WeaponEventVfx::Attach() {
  co_await _weapon->WhenInitialized();
  // This component may be destroyed during the wait, so Alive() is asked before the weapon is
  // touched. A wielder without a CharacterAnimator gets no effects.
  auto animator = Alive() ? _weapon->Owner()->Find<CharacterAnimator>() : nullptr;
  if (!animator) co_return;
  _fxHolder = &Clone(*_fxHolderTemplate->Get<WeaponEventVfxHolder>(), Place::Under(animator->Tf()));
  animator->EventFired.Add(this, &WeaponEventVfx::OnEvent);
}

void WeaponEventVfx::OnEvent(const AnimationEvent& event) const {
  if (event.Text != _eventName) return;
  if (auto hero = _weapon->Owner()->Find<PlayerEquipment>()) {
    // The hero's animator isn't bound to one weapon, so a weapon that isn't in his right hand must
    // ignore the event. Other wielders skip this test.
    const IEquipmentSlot* inHand = hero->ActiveRightArmSlot();
    if (!inHand || inHand->Instance().Get() != _weapon.Get()) return;
  }
  _fxHolder->Play(event);
}

void WeaponEventVfx::OnDestroyed() {
  // The copy hangs below the wielder, so it wouldn't go away with the weapon. It is null if Attach
  // didn't get that far.
  if (_fxHolder) _fxHolder->Object().Destroy();
}

void WeaponCameraShaker::Describe(Fields& f) {
  f("weapon", _weapon, Fill::Parent);
  f("impulse", _impulse, Fill::Self);
}

void WeaponCameraShaker::OnFirstFrame() {
  static constexpr double SecondsBetween = 0.25;
  _timer.Reset();
  _weapon->Hits.Add(this, [this](const Weapon::HitArgs& hit) {
    if (hit.HitEnv() && _timer.IsFired(SecondsBetween)) _impulse->FireAt(hit.HitPoint.Point, _impulse->DefaultVelocity);
  });
  _weapon->AnimatorEventFired.Add(this, [this](const AnimationEvent& event) {
    // A swing can bring this event and a blow against the scenery close together; the shared timer
    // spaces the shakes.
    if (event.Text == "hit" && _timer.IsFired(SecondsBetween)) _impulse->Fire();
  });
}

void WeaponModifierFxHolder::OnEnabled() {
  // Only the renderer is switched off, so the object and its mesh remain for the glow.
  if (auto shape = Find<MeshRenderer>()) shape->SetEnabled(false);
}
