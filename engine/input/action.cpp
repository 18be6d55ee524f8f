/*
 * Turns changes of controls into the value, phase and events of actions. A set owns maps and a map
 * owns actions; the set's binding mask and device list filter what its actions read. A change
 * enters through OnChange, which reads the bindings into a Push and hands it to Take, and Take
 * stores the new state before it raises events. Controls that are already held when an action is
 * enabled bring no change, so Enable and CheckHeld look at them directly.
 */
#include "engine/input/action.hpp"

#include <fmt/format.h>

#include "engine/input/input.hpp"
#include "engine/input/input_feel.hpp"

namespace {
ControlId Control(std::string_view path) {
  if (auto control = ControlId::Parse(path)) return *control;
  throw std::runtime_error(fmt::format("no control is called \"{}\"", path));
}

template <class T> T* Named(const std::vector<std::unique_ptr<T>>& all, std::string_view name) {
  for (auto& one : all)
    if (one->Name() == name) return one.get();
  return nullptr;
}
}  // namespace

// Keeps _bindings parallel to _data.Bindings, as Strongest and OnChange use one index for both.
// Four parts are stored as up, down, left, right, the order that Read expects. An unknown control
// throws, which also ends the construction of the set.
InputAction::InputAction(ActionMap& map, const ActionData& data) : Entity(&map), _map(map), _data(data) {
  for (auto& [path, up, down, left, right, groups] : data.Bindings)
    _bindings.push_back(path.empty() ? Binding{{Control(up), Control(down), Control(left), Control(right)}, 4}
                                     : Binding{{Control(path)}, 1});
}

void InputAction::Enable() {
  if (_enabled) return;
  _enabled = _fresh = true;
  _heldBefore = _data.Kind == ActionKind::Button && Length(Strongest().Value) >= InputFeel::PressPoint;
}

void InputAction::Disable() {
  if (!_enabled) return;
  _enabled = false;
  // Must be worked out before the value is cleared. Handlers of Cancelled then find the action
  // disabled, with a value of zero, and the phase returns to Waiting only after them.
  const bool wasHeld = _phase == ActionPhase::Performed && _value != Vec2();
  _value = {};
  _pressed = false;
  if (wasHeld) Raise(ActionPhase::Cancelled, Cancelled);
  _phase = ActionPhase::Waiting;
}

float InputAction::Value() const { return Length(_value); }
bool InputAction::PressedThisUpdate() const { return _pressedIn == Input::UpdateCount(); }

// Also true for a control that the bound one depends on: a change of LeftStick concerns a binding
// to LeftStickUp, and LeftShift one to Shift.
bool InputAction::Binding::Reads(ControlId control) const {
  for (int i = 0; i < Count; ++i) {
    if (Parts[i] == control) return true;
    for (auto& [whole, part, way] : ControlPart::All())
      if (part == control && whole == Parts[i]) return true;
  }
  return false;
}

InputAction::Push InputAction::Read(const Binding& binding) const {
  Push push;
  if (binding.Count == 4) {
    static constexpr Vec2 Ways[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    for (int i = 0; i < 4; ++i) {
      // Reads each key as a binding of its own, whose strength is in X. Up and right add up to (1,
      // 1), which is then cut to length 1 so that diagonals aren't stronger; up and down cancel
      // out.
      Push key = Read({{binding.Parts[i]}, 1});
      if (key.Value == Vec2()) continue;
      push = {push.Value + Ways[i] * key.Value.X, key.Device, key.Control};
    }
    push.Value = ClampLength(push.Value, 1);
    return push;
  }
  for (auto* device : Input::Devices())
    if (Vec2 value = device->Value(binding.Parts[0]);
        LengthSquared(value) > LengthSquared(push.Value) && _map.Set().Hears(*device))
      push = {value, device, binding.Parts[0]};
  return push;
}

// A tie goes to the earlier binding, since only a longer push replaces the one found. If nothing
// is pushed, the result has a zero value and no device.
InputAction::Push InputAction::Strongest() const {
  Push strongest;
  for (size_t i = 0; i < _bindings.size(); ++i)
    if (_map.Set().Allows(_data.Bindings[i]))
      if (Push push = Read(_bindings[i]); LengthSquared(push.Value) > LengthSquared(strongest.Value)) strongest = push;
  return strongest;
}

void InputAction::CheckHeld() {
  // The flag is cleared for every kind, so this happens once after each Enable. If nothing is
  // held, Take sees no new value and raises nothing.
  if (std::exchange(_fresh, false) && _data.Kind == ActionKind::Value) Take(Strongest());
}

void InputAction::OnChange(InputDevice& device, ControlId control) {
  for (size_t i = 0; i < _bindings.size(); ++i)
    if (_bindings[i].Reads(control) && _map.Set().Allows(_data.Bindings[i]) && _map.Set().Hears(device)) {
      // Compares all bindings again, so letting go of one of two held keys leaves the other in
      // charge.
      if (_data.Kind != ActionKind::PassThrough)
        Take(Strongest());
      else if (_bindings[i].Count == 1)
        Take({device.Value(_bindings[i].Parts[0]), &device, _bindings[i].Parts[0]});
      else
        Take(Read(_bindings[i]));
      // One change updates the action at most once, even if several bindings read the control.
      return;
    }
}

void InputAction::Take(const Push& push) {
  const float much = Length(push.Value);
  // Two thresholds keep a trigger that trembles around one point from pressing again and again.
  const bool pressed = much >= (_pressed ? InputFeel::ReleasePoint : InputFeel::PressPoint);
  // Drops every push while the button is still held from before Enable. The first push below the
  // press point clears the flag and goes on as usual.
  if (_heldBefore && (_heldBefore = pressed)) return;
  // A release may come without a device, and then the last driver is kept.
  if (push.Device) {
    _driver = push.Device;
    _control = push.Control;
  }
  const bool isNew = push.Value != _value, wasZero = _value == Vec2();
  _value = push.Value;
  const bool wasPressed = std::exchange(_pressed, pressed);
  if (pressed && !wasPressed) _pressedIn = Input::UpdateCount();

  bool starts, performs, ends;
  if (_data.Kind == ActionKind::PassThrough) {
    starts = ends = false;
    performs = isNew;
  } else if (_data.Kind == ActionKind::Button || _data.OnPress) {
    starts = performs = pressed && !wasPressed;
    ends = wasPressed && !pressed;
  } else {
    // For a plain Value, 0 to 0.4 starts and performs, 0.4 to 0.7 performs, and 0.7 to 0 only
    // cancels.
    starts = wasZero && isNew;
    ends = isNew && much == 0;
    performs = isNew && !ends;
  }

  if (starts) Raise(ActionPhase::Started, Started);
  // Checks _enabled again because a handler of the event before may have disabled the action,
  // which has then been reset.
  if (performs && _enabled) Raise(ActionPhase::Performed, Performed);
  if (ends && _enabled) Raise(ActionPhase::Cancelled, Cancelled);
}

void InputAction::Raise(ActionPhase phase, const Event<InputAction&>& event) {
  _phase = phase;
  event.RaiseGuarded(*this);
}

ActionMap::ActionMap(ActionSet& set, const ActionMapData& data) : Entity(&set), _set(set), _name(data.Name) {
  // Uses new because make_unique can't reach the private constructor.
  for (auto& action : data.Actions) _actions.emplace_back(new InputAction(*this, action));
}

InputAction* ActionMap::Find(std::string_view action) const { return Named(_actions, action); }
InputAction& ActionMap::operator[](std::string_view action) const {
  if (auto* found = Find(action)) return *found;
  throw std::out_of_range(fmt::format("the action map \"{}\" has no action \"{}\"", _name, action));
}

void ActionMap::Enable() {
  for (auto& action : _actions) action->Enable();
}
void ActionMap::Disable() {
  for (auto& action : _actions) action->Disable();
}
bool ActionMap::AnyEnabled() const { return std::ranges::any_of(_actions, &InputAction::Enabled); }

ActionSet::ActionSet(const ActionSetData& data) : _name(data.Name), _schemes(data.Schemes) {
  for (auto& map : data.Maps) _maps.emplace_back(new ActionMap(*this, map));
  // Drops the references to sets that are gone before adding this one, so the list doesn't grow
  // forever.
  std::erase(_all, nullptr);
  _all.push_back(this);
}

ActionMap& ActionSet::operator[](std::string_view map) const {
  if (auto* found = Named(_maps, map)) return *found;
  throw std::out_of_range(fmt::format("the action set \"{}\" has no map \"{}\"", _name, map));
}

// Without a slash all maps are searched and the first match wins. With one, only maps of that name
// are.
InputAction* ActionSet::Find(std::string_view name) const {
  const size_t slash = name.find('/');
  for (auto& map : _maps)
    if (slash == name.npos || map->Name() == name.substr(0, slash))
      if (auto* found = map->Find(slash == name.npos ? name : name.substr(slash + 1))) return found;
  return nullptr;
}

void ActionSet::Enable() {
  for (auto& map : _maps) map->Enable();
}
void ActionSet::Disable() {
  for (auto& map : _maps) map->Disable();
}

bool ActionSet::Hears(const InputDevice& device) const {
  // No list means every device, but an empty list means none.
  return !_devices || std::ranges::any_of(*_devices, [&](auto& one) { return one.Get() == &device; });
}
bool ActionSet::Allows(const BindingData& binding) const {
  // Under a mask, a binding without groups is ignored.
  return !_mask || std::ranges::find(binding.Groups, *_mask) != binding.Groups.end();
}

void ActionSet::SetBindingMask(std::optional<std::string> group) {
  // Leaves early if nothing changes, as a restart would cancel held actions.
  if (group == _mask) return;
  _mask = std::move(group);
  Restart();
}
void ActionSet::SetDevices(std::optional<std::vector<Ref<InputDevice>>> devices) {
  if (devices == _devices) return;
  _devices = std::move(devices);
  Restart();
}
// Ends what the old filter let through. Afterwards a Value takes up what is held under the new
// filter, while a Button needs a new press.
void ActionSet::Restart() {
  for (auto& map : _maps)
    for (auto& action : map->_actions)
      if (action->Enabled()) {
        action->Disable();
        action->Enable();
      }
}

void ActionSet::EachEnabled(FunctionRef<void(InputAction&)> visit) {
  // Enabled is checked right before each visit, so an action that an earlier handler disabled is
  // skipped.
  for (size_t i = 0; i < _all.size(); ++i)  // by index, since a handler may add a set
    if (ActionSet* set = _all[i].Get())
      for (auto& map : set->_maps)
        for (auto& action : map->_actions)
          if (action->Enabled() && action->Alive()) visit(*action);
}
