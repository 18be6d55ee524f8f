/*
 * Gives a pick-up its model and its glow, and keeps the glow in step with it. Show has to come
 * first, since the steps that add the model and the glow read the pick-up it stores. After that,
 * each late frame moves the glow, and now and then switches it by the loot filter.
 */
#include "game/items/pickups/pick_up_look.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/render/renderer.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"

namespace {
constexpr double FilterPeriod = 0.25;  // seconds
constexpr Color PlainGlow{1, 0.98f, 0.9f, 1};
}  // namespace

void PickUpLook::Show(InteractablePickUp& pickUp) {
  _pickUp = &pickUp;
  if (!FindBelow<Renderer>()) AddModel();
  // A second Show keeps the glow that is there, along with its colour.
  if (!_glow) AddGlow();
}

// Adds only the look of the model, without its bodies and colliders: the pick-up has a body of its own.
void PickUpLook::AddModel() {
  const auto definition = _pickUp->Definition();
  if (!definition || !definition->DropPrefab().IsSet()) return;
  const auto model = definition->DropPrefab().Load().ReleaseWith(Object()).WaitNow();
  Clone(model->Root(), Place::Under(Tf()), [&](SceneObject& copy) {
    copy.SetLayer(Object().Layer(), true);
    for (auto body : copy.FindAllBelow<RigidBody>(true)) {
      body->SetKinematic(true);
      body->Destroy();
    }
    for (auto collider : copy.FindAllBelow<Collider>(true)) collider->SetEnabled(false);
  });
}

void PickUpLook::AddGlow() {
  const auto model = Assets::Load<Template>("PickUp-Glow").Result();
  if (!model) return;
  const auto style = _pickUp->Style();
  const Color tint = style ? style->HeaderDecoColor() : PlainGlow;
  _glow = &Clone(model->Root(), Place::At(Tf().Position()), [&](SceneObject& copy) {
    for (auto system : copy.FindAllBelow<ParticleSystem>()) system->Main.StartColor = tint;
  });
  // The glow has no parent to take a scene from, so it is put into the item's scene here.
  _glow->MoveTo(*Object().InScene());
}

void PickUpLook::OnLateFrame() {
  if (!_glow) return;
  if (const Vec3 place = Tf().Position(); place != _glow->Tf().Position()) _glow->Tf().SetPosition(place);
  // The position follows in every frame, but the filter is asked at most four times a second. A
  // change may thus show up to 0.25 seconds late.
  if (Time::Now() < _nextLookAtFilter) return;
  _nextLookAtFilter = Time::Now() + FilterPeriod;
  _glow->SetActive(_pickUp && _pickUp->CanInteract() && _pickUp->IsIncludedInFilters());
}

// The glow isn't a child, so it has to be switched off and destroyed separately from the item.
void PickUpLook::OnDisabled() {
  if (_glow) _glow->SetActive(false);
}

void PickUpLook::OnDestroyed() {
  if (_glow) _glow->Destroy();
}
