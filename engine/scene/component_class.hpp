// What the engine knows about a class of components: how to create one, and which callbacks the class overrides, so
// that the others cost nothing.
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
  uint32_t Hooks;                           // a bit for each overridden callback
  int FrameOrder;                           // the class's `static constexpr int FrameOrder`, or 0; lower ones run first
  Component& (*Make)(SceneObject& object);  // creates a component that hasn't woken
  FieldTable::Slot* Fields;

  bool Has(Hook hook) const { return Hooks >> int(hook) & 1; }
  template <class T> static const ComponentClass& Of();
};
