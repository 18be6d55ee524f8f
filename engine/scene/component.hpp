// The base class of components, which give scene objects their behaviour.
#pragma once
#include <functional>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/data/fields.hpp"
#include "engine/scene/component_class.hpp"

class Checker;
class Collider;
class Transform;
struct Collision;
struct ControllerHit;

// Made by SceneObject::Add, from files or by Clone. Callbacks are public, and only overridden ones cost anything. An
// exception in a callback is logged with the object's path, and ends only that callback.
class Component : public Entity {
 public:
  Component();
  ~Component() override;

  SceneObject& Object() const { return _object; }  // valid as long as `this` is, even after death
  Transform& Tf() const;

  bool Enabled() const { return _enabled; }  // its own switch
  void SetEnabled(bool enabled);
  bool Running() const { return _running; }  // enabled, and its object awake and active
  // True if this component, its object or an object above is dead, or marked by Destroy without a delay.
  bool Dying() const;

  // Destroys this component alone, at the end of the frame in which `delay` scaled seconds have passed.
  void Destroy(double delay = 0);

  // Adds a step that runs once, when the component is destroyed, even if it never woke. An exception ends only that
  // step.
  void Undo(std::move_only_function<void()> step) { _undo.push_back(std::move(step)); }

  // These search by class or interface, and never find destroyed components. `inactive`: searches inactive objects too.
  template <class T> Ref<T> Find() const;  // the first on this object
  template <class T> std::vector<Ref<T>> FindAll() const;
  template <class T> Ref<T> FindAbove(bool inactive = false) const;  // the nearest, this object included
  template <class T> Ref<T> FindBelow(bool inactive = false) const;  // depth first, this object included
  template <class T> std::vector<Ref<T>> FindAllBelow(bool inactive = false) const;

  virtual void OnCreated() {}     // once, when the object is first active
  virtual void OnEnabled() {}     // each time Running() becomes true; OnDisabled when it becomes false
  virtual void OnFirstFrame() {}  // once, in a later frame than the first OnEnabled, before the first OnFrame
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}  // after animation: finished poses can be read and changed
  virtual void OnFixedStep() {}  // 0, 1 or several times a frame
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}  // after OnDisabled of all components in the destroyed tree; only if OnCreated ran

  virtual void OnTriggerEnter(Collider&) {}
  virtual void OnTriggerStay(Collider&) {}
  virtual void OnTriggerExit(Collider&) {}
  virtual void OnCollisionEnter(const Collision&) {}
  virtual void OnCollisionStay(const Collision&) {}
  virtual void OnCollisionExit(const Collision&) {}
  virtual void OnControllerHit(const ControllerHit&) {}

  virtual void Describe(Fields&) {}         // lists the fields that files can set and copies take over
  virtual void Validate(Checker&) const {}  // checks rules for authors; called by the content check

  const ComponentClass& Class() const { return *_class; }
  const FieldTable& DescribedFields() const;
  template <class T> static void Registered(auto& type) { type.Component = &ComponentClass::Of<T>(); }

 private:
  friend struct ComponentClass;
  friend class ComponentLife;
  friend class FrameCallbacks;
  friend class SceneObject;

  SceneObject& _object;
  const ComponentClass* _class = nullptr;
  std::vector<std::move_only_function<void()>> _undo;
  uint64_t _enabledInFrame = 0;
  uint32_t _slots[3]{};  // its index in each list of per-frame callbacks
  bool _enabled = true, _created = false, _running = false, _started = false, _dying = false;
};

namespace Detail {
// A callback is overridden when its pointer has another type than Component's. (__is_same compiles faster than
// std::is_same.)
#define HOOK(Name) uint32_t(!__is_same(decltype(&T::On##Name), decltype(&Component::On##Name))) << int(Hook::Name)
template <class T> consteval uint32_t HooksOf() {
  return HOOK(Created) | HOOK(Enabled) | HOOK(FirstFrame) | HOOK(Frame) | HOOK(LateFrame) | HOOK(FixedStep) |
         HOOK(Disabled) | HOOK(Destroyed) | HOOK(TriggerEnter) | HOOK(TriggerStay) | HOOK(TriggerExit) |
         HOOK(CollisionEnter) | HOOK(CollisionStay) | HOOK(CollisionExit) | HOOK(ControllerHit);
}
#undef HOOK

template <class T> consteval int FrameOrderOf() {
  if constexpr (requires { T::FrameOrder; })
    return T::FrameOrder;
  else
    return 0;
}
struct ComponentMaking {  // passes the object to the constructor of its new component
  explicit ComponentMaking(SceneObject& object) : Before(std::exchange(Current, &object)) {}
  ~ComponentMaking() { Current = Before; }
  SceneObject* Before;
  static inline SceneObject* Current = nullptr;
};
}  // namespace Detail

template <class T> const ComponentClass& ComponentClass::Of() {
  static constexpr ComponentClass known{Detail::NameOf<T>(), Detail::HooksOf<T>(), Detail::FrameOrderOf<T>(),
                                        [](SceneObject& object) -> Component& {
                                          Detail::ComponentMaking making(object);
                                          auto* made = new T;
                                          made->_class = &Of<T>();
                                          return *made;
                                        },
                                        &Detail::TableOf<T>};
  return known;
}
