/*
 * Holds the parts of Component that need its life cycle: switching and destroying only set flags
 * here, and ComponentLife does the rest.
 */
#include "engine/scene/component.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/component_life.hpp"

REGISTER_TYPE(Component);

Component::Component() : Entity(Detail::ComponentMaking::Current), _object(*Detail::ComponentMaking::Current) {
  assert(Detail::ComponentMaking::Current && "components are made by SceneObject::Add");
}
Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
  if (std::exchange(_enabled, enabled) != enabled) ComponentLife::SwitchChanged(*this);
}

bool Component::Dying() const { return _dying || !Alive() || _object.Dying(); }

void Component::Destroy(double delay) {
  // Marked at once, so Dying() is already true while the component waits for the end of the frame.
  if (delay <= 0) _dying = true;
  ComponentLife::DestroyLater(*this, delay);
}

const FieldTable& Component::DescribedFields() const {
  return FieldTable::Of(*_class->Fields, this, [](const void* component, Fields& fields) {
    const_cast<Component*>(static_cast<const Component*>(component))->Describe(fields);
  });
}
