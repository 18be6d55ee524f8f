/*
 * Ties a named object to its components and to its place in a scene. The tree itself is kept by
 * the transforms, so walking, paths and activity all go through _transform, while waking and
 * destruction are passed on to ComponentLife. Each change of the component list also updates a
 * hash and a set of callback bits, which Find and Has read instead of searching.
 */
#include "engine/scene/scene_object.hpp"

#include <algorithm>
#include <stdexcept>

#include "engine/data/types.hpp"
#include "engine/scene/component_life.hpp"
#include "engine/scene/scene.hpp"

REGISTER_TYPE(SceneObject);

SceneObject::SceneObject(std::string name, const ComponentClass& transform, SceneObject* parent, Scene* scene)
    : Name(std::move(name)) {
  // The transform has to exist before Attach, which walks the object through _transform to set its
  // scene.
  _transform = static_cast<Transform*>(&transform.Make(*this));
  Join(*_transform);
  _layer = parent ? parent->_layer : 0;
  _transform->Attach(parent ? parent->_transform : nullptr, scene);
}

SceneObject::~SceneObject() {
  for (Component* component : _components) delete component;
}

Ref<Scene> SceneObject::InScene() const { return _scene; }

std::string SceneObject::Path() const {
  if (Transform* parent = _transform->Parent()) return parent->Object().Path() + "/" + Name;
  return _scene ? _scene->Name() + "/" + Name : Name;
}

Component& SceneObject::Add(const ComponentClass& which) {
  Component& made = which.Make(*this);
  Join(made);
  ComponentLife::Created(made);
  return made;
}

void SceneObject::Join(Component& component) {
  _components.push_back(&component);
  // The result depends on the order of the classes, as it must: Find caches an index into the list
  // under this hash.
  _kind = (_kind + uintptr_t(&component.Class())) * 0x9E3779B97F4A7C15u;
  _kind ^= _kind >> 32;
  _hooks |= component.Class().Hooks;
}

void SceneObject::Leave(Component& component) {
  // Neither the hash nor the combined bits can have one component taken out, so both are rebuilt
  // by joining the others again in their old order.
  auto others = std::exchange(_components, {});
  _kind = 0;
  _hooks = 0;
  for (Component* other : others)
    if (other != &component) Join(*other);
}

bool SceneObject::CanBeActive() const {
  Transform* parent = _transform->Parent();
  // A parent counts with its state in the tree, not its own switch, so one inactive object keeps
  // all below it asleep.
  return _active && !_inSetUp && _scene && _scene->Awake() && (!parent || parent->Object()._activeInTree);
}

void SceneObject::SetActive(bool active) {
  if (std::exchange(_active, active) != active) _transform->WakeOrSleep();
}

void SceneObject::SetLayer(int layer, bool wholeTree) {
  if (layer < 0 || layer > 31) throw std::out_of_range("a layer is a number from 0 to 31");
  auto change = [&](SceneObject& object) {
    if (std::exchange(object._layer, layer) == layer) return;
    for (auto* listener = object._transform->_listeners; listener; listener = listener->_next) listener->LayerChanged();
  };
  if (wholeTree)
    Walk(change);
  else
    change(*this);
}

void SceneObject::Destroy(double delay) {
  // With a delay, Dying() stays false for now, as the object is still in use until then.
  if (delay <= 0) _dying = true;
  ComponentLife::DestroyLater(*this, delay);
}

void SceneObject::DestroyNow() {
  SceneObject* roots[] = {this};
  ComponentLife::Destroy(roots);
}

bool SceneObject::Dying() const {
  if (!Alive()) return true;
  for (const Transform* at = _transform; at; at = at->Parent())
    if (at->Object()._dying) return true;
  return false;
}

void SceneObject::MoveTo(Scene& scene) {
  if (_scene == &scene && !_transform->Parent()) return;
  // Read before Attach, since the world pose changes with the parent.
  Vec3 position = _transform->Position();
  Quat rotation = _transform->Rotation();
  _transform->Attach(nullptr, &scene);
  _transform->SetPose(position, rotation);
  _transform->WakeOrSleep();
}

void SceneObject::SurviveSceneLoads() { MoveTo(Scenes::Lasting()); }

void SceneObject::Walk(FunctionRef<void(SceneObject&)> visit) {
  visit(*this);
  auto& children = _transform->_children;
  // Goes by index and reads the size anew each time, so a visit that adds children doesn't
  // invalidate the loop.
  for (size_t i = 0; i < children.size(); ++i) children[i]->Object().Walk(visit);
}
