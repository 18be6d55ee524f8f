// What the engine knows of a class of components: how to make one, and which callbacks it has at all, so that the
// others cost nothing.
#pragma once
#include <cstdint>
#include <string_view>
#include <type_traits>

#include "engine/core/cast.hpp"
#include "engine/data/value_ops.hpp"

class Component;
class SceneObject;

enum class Hook : uint8_t {
  Created,
  Enabled,
  FirstFrame,
  Frame,
  LateFrame,
  FixedStep,
  Disabled,
  Destroyed,
  TriggerEnter,
  TriggerStay,
  TriggerExit,
  CollisionEnter,
  CollisionStay,
  CollisionExit,
  ControllerHit,
};

struct ComponentClass {
  std::string_view Name;
  uint32_t Hooks;  // a bit for each overridden callback
  int FrameOrder;  // the class's `static constexpr int FrameOrder`, 0 without one; lower ones run first
  Component& (*Make)(SceneObject& object);  // asleep, with the fields that its constructor gives it
  FieldTable::Slot* Fields;

  bool Has(Hook hook) const { return Hooks >> int(hook) & 1; }
  template <class T> static const ComponentClass& Of();
};
