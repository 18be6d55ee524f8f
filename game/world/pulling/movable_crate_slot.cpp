/*
 * Claims the slot and sets the saved flag as soon as a crate enters, then glides the crate into
 * place and swaps it for the filled look. IsFilled is therefore true during the glide, while
 * Filled is raised after it. OnFirstFrame and Restore show the final state at once, without a
 * glide or the event.
 */
#include "game/world/pulling/movable_crate_slot.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/world/object_spawner.hpp"
#include "game/world/pulling/movable_crate_intractable.hpp"

REGISTER_TYPE(MovableCrateSlot);

void MovableCrateSlot::Show(bool filled) {
  // OnTriggerEnter checks this, which keeps a filled slot closed even where the trigger is still
  // enabled, as after OnFirstFrame.
  _used = filled;
  _enabledFx->SetActive(filled);
}

void MovableCrateSlot::Restore(bool filled) {
  Flag() = filled;
  _trigger->SetEnabled(!filled);
  Show(filled);
}

void MovableCrateSlot::OnTriggerEnter(Collider& other) {
  const auto crate = other.FindAbove<MovableCrateIntractable>();
  if (!_used && crate && !other.IsTrigger() && !crate->FindAbove<MovableCrateSlot>()) Seat(crate).Detach();
}

Task<> MovableCrateSlot::Seat(Ref<MovableCrateIntractable> crate) {
  constexpr double GlideSeconds = 1;
  // The slot is claimed before the first wait, so a second crate that arrives during the glide is
  // turned away.
  _used = true;
  _trigger->SetEnabled(false);
  Flag() = true;
  // Has to come before SetParent, which can take the crate out from under its spawner.
  if (auto spawner = crate->FindAbove<ObjectSpawner>()) spawner->Flag() = true;

  crate->Disabler().Activate(this);
  crate->ShakeOff();  // before the glide: letting go leaves the crate to physics, and it would fall
  crate->Body().SetKinematic(true);
  // The crate's own origin may be off its middle, so the pivot is put at the middle before it
  // takes the crate along.
  _pivot->SetPose(crate->Collider().WorldBounds().Center(), crate->Tf().Rotation());
  crate->Tf().SetParent(_pivot.Get());
  co_await Sequence(this)
      .Append(Tweens::Move(*_pivot, Tf().Position(), GlideSeconds))
      .Join(Tweens::Turn(*_pivot, FindClosestRotation(Tf().Rotation(), _pivot->Rotation()), GlideSeconds));

  crate->Object().SetActive(false);
  _enabledFx->SetActive(true);
  Filled.RaiseLogged(*this, *crate);
}

Quat MovableCrateSlot::FindClosestRotation(Quat slot, Quat crate) {
  // The 64 combinations contain each of the 24 rotations at least once, and the repeats do no
  // harm. A crate that is 100 degrees off around one axis gets the quarter at 90, which is 10
  // degrees away, and not the one at 180.
  constexpr float Quarters[] = {0, 90, 180, 270};
  Quat closest = crate;
  float least = Infinity;
  for (float x : Quarters)
    for (float y : Quarters)
      for (float z : Quarters) {
        const Quat candidate = slot * Quat::Euler(x, y, z);
        if (Angle(candidate, crate) >= least) continue;
        least = Angle(candidate, crate);
        closest = candidate;
      }
  return closest;
}

void MovableCrateSlot::Describe(Fields& f) {
  DescribeFlag(f);
  f("trigger", _trigger, Fill::Self);
  f("pivot", _pivot, Fill::Required);
  f("enabledFx", _enabledFx, Fill::Required);
}
