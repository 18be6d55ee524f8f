// Actions: what game code reads instead of keys and buttons.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/input/action_data.hpp"
#include "engine/input/input_device.hpp"

class ActionMap;
class ActionSet;

enum class ActionPhase : uint8_t { Waiting, Started, Performed, Cancelled };

// A named value that is driven by the controls bound to it: the one that is pushed the most counts, or for a
// PassThrough the one that changed last. Handlers of the action's events read the value from the action.
class InputAction : public Entity {
 public:
  const std::string& Name() const { return _data.Name; }
  ActionKind Kind() const { return _data.Kind; }
  const std::vector<BindingData>& Bindings() const { return _data.Bindings; }
  ActionMap& Map() const { return _map; }

  void Enable();   // a Value takes up held controls at the next update; a Button waits for a new press
  void Disable();  // cancels the action if it is held
  bool Enabled() const { return _enabled; }
  ActionPhase Phase() const { return _phase; }

  float Value() const;  // how far it is pushed, 0 to 1; for a movement of the mouse, its pixels
  Vec2 Value2() const { return _value; }
  bool IsPressed() const { return _pressed; }
  bool PressedThisUpdate() const;  // even if it was let go again

  // The device that drove the action last, even after its control was released. Null if there was none yet, or if it
  // has been disconnected.
  const InputDevice* Driver() const { return _driver.Get(); }

  Event<InputAction&> Started, Performed, Cancelled;

 private:
  friend class ActionMap;
  friend class Input;
  struct Binding {
    ControlId Parts[4];  // one control, or up, down, left and right
    int Count;
    bool Reads(ControlId control) const;
  };
  struct Push {
    Vec2 Value;
    Ref<InputDevice> Device;
    ControlId Control;
  };
  InputAction(ActionMap& map, const ActionData& data);
  Push Read(const Binding& binding) const;
  Push Strongest() const;
  void OnChange(InputDevice& device, ControlId control);
  void Take(const Push& push);
  void Raise(ActionPhase phase, const Event<InputAction&>& event);
  void CheckHeld();

  ActionMap& _map;
  ActionData _data;
  std::vector<Binding> _bindings;
  ActionPhase _phase = ActionPhase::Waiting;
  Vec2 _value;
  Ref<InputDevice> _driver;
  ControlId _control;
  uint64_t _pressedIn = 0;
  bool _enabled = false, _pressed = false;
  bool _fresh = false;       // enabled since the last update
  bool _heldBefore = false;  // the button was already held when the action was enabled: it must be released first
};

// Actions that are switched on and off together.
class ActionMap : public Entity {
 public:
  const std::string& Name() const { return _name; }
  ActionSet& Set() const { return _set; }
  const std::vector<std::unique_ptr<InputAction>>& Actions() const { return _actions; }
  InputAction& operator[](std::string_view action) const;  // throws std::out_of_range if there is none
  InputAction* Find(std::string_view action) const;

  void Enable();
  void Disable();
  bool AnyEnabled() const;

 private:
  friend class ActionSet;
  ActionMap(ActionSet& set, const ActionMapData& data);
  ActionSet& _set;
  std::string _name;
  std::vector<std::unique_ptr<InputAction>> _actions;
};

// Action maps that share a binding mask and a list of devices. Without these, all bindings work at the same time,
// whatever device is in use.
class ActionSet : public Entity {
 public:
  explicit ActionSet(const ActionSetData& data);  // throws std::runtime_error for a control that no device has

  const std::string& Name() const { return _name; }
  const std::vector<ControlScheme>& Schemes() const { return _schemes; }
  const std::vector<std::unique_ptr<ActionMap>>& Maps() const { return _maps; }
  ActionMap& operator[](std::string_view map) const;  // throws std::out_of_range if there is none
  InputAction* Find(std::string_view name) const;     // "Gameplay/Kick" or "Kick"

  void Enable();
  void Disable();

  void SetBindingMask(std::optional<std::string> group);  // only bindings of this group work; nullopt: all
  const std::optional<std::vector<Ref<InputDevice>>>& Devices() const { return _devices; }
  void SetDevices(std::optional<std::vector<Ref<InputDevice>>> devices);  // nullopt: all

 private:
  friend class Input;
  friend class InputAction;
  bool Hears(const InputDevice& device) const;
  bool Allows(const BindingData& binding) const;
  void Restart();
  static void EachEnabled(FunctionRef<void(InputAction&)> visit);
  static inline std::vector<Ref<ActionSet>> _all;

  std::string _name;
  std::vector<ControlScheme> _schemes;
  std::vector<std::unique_ptr<ActionMap>> _maps;
  std::optional<std::string> _mask;
  std::optional<std::vector<Ref<InputDevice>>> _devices;
};
