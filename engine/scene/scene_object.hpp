// An object of a scene: a name, a layer, a place in the tree and components.
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/scene/layers.hpp"
#include "engine/scene/transform.hpp"

class Scene;

class SceneObject : public Entity {
 public:
  ~SceneObject() override;
  std::string Name;

  Transform& Tf() const { return *_transform; }
  Ref<Scene> InScene() const;  // null for templates, which never wake
  std::string Path() const;    // "Start/Hero/chest"
  std::string LogName() const override { return Path(); }

  // Adds a component. If the object is active, the component has woken when this returns; OnFirstFrame is called in a
  // later frame.
  template <class T> T& Add() { return static_cast<T&>(Add(ComponentClass::Of<T>())); }
  template <class T> T& FindOrAdd() {
    if (auto found = Find<T>()) return *found;
    return Add<T>();
  }
  Component& Add(const ComponentClass& which);
  const std::vector<Component*>& Components() const { return _components; }  // in order of adding, the transform first
  bool Has(Hook hook) const { return _hooks >> int(hook) & 1; }              // whether a component overrides it

  template <class T> Ref<T> Find() const;
  template <class T> std::vector<Ref<T>> FindAll() const;
  template <class T> Ref<T> FindAbove(bool inactive = false) const;
  template <class T> Ref<T> FindBelow(bool inactive = false) const;
  template <class T> std::vector<Ref<T>> FindAllBelow(bool inactive = false) const;

  bool ActiveSelf() const { return _active; }          // its own switch
  bool ActiveInTree() const { return _activeInTree; }  // all objects above are active too, and its scene is awake
  void SetActive(bool active);

  int Layer() const { return _layer; }
  void SetLayer(int layer, bool wholeTree = false);

  // Destroys the object at the end of the frame in which `delay` scaled seconds have passed. Until then it is found and
  // works as before.
  void Destroy(double delay = 0);
  void DestroyNow();
  bool Dying() const;  // this object or one above it is dead, or marked by Destroy without a delay

  void SurviveSceneLoads();  // makes it a root of Scenes::Lasting(), which stays when other scenes are unloaded
  void MoveTo(Scene& scene);

  // Creates an object outside all scenes, which never wakes, to be used as a template. If it has no parent, the
  // caller has to delete it with DestroyNow.
  template <class T = Transform> static SceneObject& MakeTemplate(std::string name, SceneObject* parent = nullptr) {
    return MakeTemplate(std::move(name), ComponentClass::Of<T>(), parent);
  }
  static SceneObject& MakeTemplate(std::string name, const ComponentClass& transform, SceneObject* parent) {
    return *new SceneObject(std::move(name), transform, parent, nullptr);
  }

  // Visits this object and those below, depth first in the order of the children.
  void Walk(FunctionRef<void(SceneObject&)> visit);

 private:
  friend class Component;
  friend class ComponentLife;
  friend class Scene;
  friend class Transform;
  friend class TreeCopy;
  bool CanBeActive() const;
  SceneObject(std::string name, const ComponentClass& transform, SceneObject* parent, Scene* scene);
  void Join(Component& component);
  void Leave(Component& component);

  Transform* _transform = nullptr;
  std::vector<Component*> _components;
  uint64_t _kind = 0;   // a hash of the components' classes, in their order
  uint32_t _hooks = 0;  // a bit for each callback that a component overrides
  Scene* _scene = nullptr;
  int _layer = 0;
  bool _active = true, _activeInTree = false, _dying = false;
  bool _inSetUp = false;  // doesn't wake before TreeCopy::EndSetUp

  // A cache for Find: the index of the first component of a class. Objects with the same list of component classes
  // share an entry.
  struct FirstOfClass {
    uint64_t Key;
    uint32_t Index;
  };
  static inline constinit FirstOfClass _known[1 << 12]{};
};

template <class T> Ref<T> SceneObject::Find() const {
  const uint64_t key = (_kind ^ uintptr_t(&RegisteredType<T>)) * 0x9E3779B97F4A7C15u;
  auto& known = _known[key >> 52];
  if (known.Key != key) {
    auto fits = [](Component* component) { return As<T>(component) != nullptr; };
    known = {key, uint32_t(std::ranges::find_if(_components, fits) - _components.begin())};
  }
  if (known.Index >= _components.size()) return nullptr;
  Component* component = _components[known.Index];
  return component->Alive() ? As<T>(component) : nullptr;
}

template <class T> std::vector<Ref<T>> SceneObject::FindAll() const {
  std::vector<Ref<T>> all;
  for (Component* component : _components)
    if (T* found = As<T>(component); found && component->Alive()) all.push_back(found);
  return all;
}

template <class T> Ref<T> SceneObject::FindAbove(bool inactive) const {
  for (const Transform* at = _transform; at; at = at->Parent())
    if (inactive || at->Object().ActiveInTree())
      if (Ref<T> found = at->Object().template Find<T>()) return found;
  return nullptr;
}

template <class T> Ref<T> SceneObject::FindBelow(bool inactive) const {
  if (!inactive && !_active) return nullptr;
  if (Ref<T> found = Find<T>()) return found;
  for (Transform* child : _transform->Children())
    if (Ref<T> found = child->Object().template FindBelow<T>(inactive)) return found;
  return nullptr;
}

template <class T> std::vector<Ref<T>> SceneObject::FindAllBelow(bool inactive) const {
  std::vector<Ref<T>> all;
  auto collect = [&](this auto& self, const SceneObject& object) -> void {
    if (!inactive && !object._active) return;
    for (Component* component : object._components)
      if (T* found = As<T>(component); found && component->Alive()) all.push_back(found);
    for (Transform* child : object._transform->Children()) self(child->Object());
  };
  collect(*this);
  return all;
}

inline Transform& Component::Tf() const { return _object.Tf(); }
template <class T> Ref<T> Component::Find() const { return _object.Find<T>(); }
template <class T> std::vector<Ref<T>> Component::FindAll() const { return _object.FindAll<T>(); }
template <class T> Ref<T> Component::FindAbove(bool inactive) const { return _object.FindAbove<T>(inactive); }
template <class T> Ref<T> Component::FindBelow(bool inactive) const { return _object.FindBelow<T>(inactive); }
template <class T> std::vector<Ref<T>> Component::FindAllBelow(bool inactive) const {
  return _object.FindAllBelow<T>(inactive);
}
