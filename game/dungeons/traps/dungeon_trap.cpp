/*
 * Opens a pit hatch when its plate is pressed, at most once, and only if no other DungeonTrap in
 * the same scene has opened. OnFirstFrame holds the hatch parts still and listens to the plate;
 * TriggerTrap then claims the scene, freezes the other plates and starts the swing. Each part is
 * handed to physics when its swing ends.
 */
#include "game/dungeons/traps/dungeon_trap.hpp"

#include "engine/data/checker.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/scene.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/props/pressure_plate.hpp"

REGISTER_TYPE(DungeonTrap);

void DungeonTrap::OnFirstFrame() {
  for (auto part : _trapParts) part->SetKinematic(true);
  _plate->Activated.Add(this, &DungeonTrap::TriggerTrap);
  ShowOpened(false);
}

std::vector<Ref<DungeonTrap>> DungeonTrap::OtherTrapsOfBlock() const {
  std::vector<Ref<DungeonTrap>> others;
  // Searches the whole scene, inactive traps included, so that a trap which is switched on later
  // has its plate frozen too.
  for (auto root : Object().InScene()->Roots())
    for (auto trap : root->FindAllBelow<DungeonTrap>(true))
      if (trap.Get() != this) others.push_back(trap);
  return others;
}

void DungeonTrap::TriggerTrap() {
  if (_isTriggered) return;
  const auto others = OtherTrapsOfBlock();
  if (std::ranges::any_of(others, [](auto other) { return other->IsTriggered(); })) return;
  _isTriggered = true;
  for (auto other : others) other->Disarm();

  SoundManager::PlaySfx(Tf().Position(), _triggeredSfx);
  ShowOpened(true);
  for (auto part : _trapParts) part->Object().SetLayer(Layers::Index("interactable-non-collide"), true);
  // Detached, so the parts swing together and PitChanged is raised at once rather than after the
  // half second. The two lists are paired by index, which is why Validate wants equal sizes.
  for (size_t i = 0; i < _partsOpenedState.size(); ++i) SwingHatch(_trapParts[i], _partsOpenedState[i]).Detach();
  PitChanged.RaiseLogged(true);
  SoundManager::PlaySfx(Tf().Position(), _activatedSfx);
}

Task<> DungeonTrap::SwingHatch(Ref<RigidBody> part, Ref<Transform> opened) {
  constexpr double SwingSeconds = 0.5;
  co_await Tweens::Turn(part->Tf(), opened->Rotation(), SwingSeconds).Ease(Ease::OutBack);
  // Physics takes over only after the tween, or the two would fight over the rotation. The part
  // may be gone by then.
  if (part) part->SetKinematic(false);
}

void DungeonTrap::ShowOpened(bool opened) {
  for (auto object : _deactivateOnTriggered) object->SetActive(!opened);
  for (auto object : _activateOnTriggered) object->SetActive(opened);
}

void DungeonTrap::Disarm() {
  if (_plate) _plate->Freeze();
}

void DungeonTrap::Describe(Fields& f) {
  f("plate", _plate, Fill::Child);
  f("deactivateOnTriggered", _deactivateOnTriggered);
  f("activateOnTriggered", _activateOnTriggered);
  f("triggeredSfx", _triggeredSfx);
  f("activatedSfx", _activatedSfx);
  f("trapParts", _trapParts);
  f("partsOpenedState", _partsOpenedState);
}

void DungeonTrap::Validate(Checker& check) const {
  check.Expect(_trapParts.size() == _partsOpenedState.size(), "needs to know how far each part of its hatch swings");
}
