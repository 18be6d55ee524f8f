#include "game/world/triggers/object_toggles.hpp"

#include "engine/physics/collider.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(IDisabler);
REGISTER_TYPE(ObjectsEnabler);
REGISTER_TYPE(ObjectsDisabler);
REGISTER_TYPE(ObjectEnablerTrigger);
REGISTER_TYPE(ObjectDisablerTrigger);

namespace {
void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (auto object : objects)
    if (object) object->SetActive(active);
}

void Switch(ActivationStack& stack, SourceKey key, bool on) {
  if (on)
    stack.Activate(key);
  else
    stack.TryDeactivate(key);
}
}  // namespace

void ObjectsEnabler::OnCreated() {
  if (_objects.empty())
    for (Transform* child : Tf().Children()) _objects.push_back(&child->Object());
  Activator.StateChanged.Add(this, [this](bool on) { SetAllActive(_objects, on); });
  SetAllActive(_objects, Activator.IsActive());
}

void ObjectsDisabler::OnCreated() {
  Deactivator.StateChanged.Add(this, [this](bool on) { SetAllActive(_objects, !on); });
}

void ObjectEnablerTrigger::Hold(Collider& other, bool isInside) {
  if (!other.Find<Player>()) return;
  for (auto enabler : _enableObjects)
    if (enabler) Switch(enabler->Activator, this, isInside);
}

void ObjectDisablerTrigger::Hold(Collider& other, bool isInside) {
  if (!other.Find<Player>()) return;
  for (auto* disablers : {&_disable, &_disableObjects})
    for (auto disabler : *disablers)
      if (disabler) Switch(disabler->Deactivator, this, isInside);
}
