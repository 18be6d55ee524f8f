/*
 * Keeps the list of loaded scenes and takes their root objects through waking and destruction.
 * Enter lists a scene, wakes it and raises Loaded; Unload destroys its objects, runs its undo
 * steps, drops it from the list and raises Unloaded. The lasting scene is held apart from the
 * list, so loading another scene alone doesn't unload it.
 */
#include "engine/scene/scene.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/scene/component_life.hpp"

REGISTER_TYPE(Scene);

Scene::~Scene() {
  for (Transform* root : _roots) root->Object()._scene = nullptr;
}

std::vector<Ref<SceneObject>> Scene::Roots() const {
  std::vector<Ref<SceneObject>> all;
  for (Transform* root : _roots) all.push_back(&root->Object());
  return all;
}

SceneObject& Scene::Create(std::string name, const ComponentClass& transform, Transform* parent, bool active) {
  auto& made = *new SceneObject(std::move(name), transform, parent ? &parent->Object() : nullptr, this);
  made._active = active;
  // The constructor only attaches the object. Waking waits until _active is set, so an object
  // created inactive doesn't wake first.
  made._transform->WakeOrSleep();
  return made;
}

void Scene::Wake() {
  // The flag is set before the objects are activated because CanBeActive reads it. A second call
  // does nothing.
  if (std::exchange(_awake, true)) return;
  std::vector<SceneObject*> roots;
  for (Transform* root : _roots) roots.push_back(&root->Object());
  ComponentLife::Activate(roots);
}

void Scene::Clear() {
  for (int i = 0; i < 100 && !_roots.empty(); ++i) {  // callbacks may create new objects; gives up after 100 rounds
    // A copy, because detaching a root erases it from _roots.
    std::vector<SceneObject*> roots;
    for (Transform* root : _roots) roots.push_back(&root->Object());
    ComponentLife::Destroy(roots);
  }
  _awake = false;
}

namespace {
struct Loaded {
  std::vector<Ptr<Scene>> All;
  Ptr<Scene> Active, Lasting;
};
Loaded& State() {
  static auto& state = []() -> auto& {
    // Empties the state at exit but never deletes it, so later calls of State() still get a valid
    // object.
    std::atexit([] { State() = {}; });
    return *new Loaded;
  }();
  return state;
}
}  // namespace

Scene& Scenes::Active() {
  if (!State().Active) Create("Empty", true);
  return *State().Active;
}

Scene& Scenes::Lasting() {
  if (!State().Lasting) {
    State().Lasting = Make<Scene>("Lasting");
    State().Lasting->Wake();
  }
  return *State().Lasting;
}

std::vector<Ref<Scene>> Scenes::All() {
  std::vector<Ref<Scene>> all(State().All.begin(), State().All.end());
  if (State().Lasting) all.push_back(State().Lasting);
  return all;
}

Ptr<Scene> Scenes::Find(std::string_view name) {
  for (auto& scene : State().All)
    if (scene->Name() == name) return scene;
  return nullptr;
}

Ptr<Scene> Scenes::Create(std::string name, bool alone) {
  auto scene = Make<Scene>(std::move(name));
  Enter(scene, alone);
  return scene;
}

void Scenes::Enter(Ptr<Scene> scene, bool alone) {
  if (alone)
    while (!State().All.empty()) Unload(*State().All.front());
  State().All.push_back(scene);
  if (alone || !State().Active) State().Active = scene;
  // The scene is already listed, so callbacks that run on waking can find it.
  scene->Wake();
  Loaded.Raise(*scene, alone);
}

void Scenes::Unload(Scene& which) {
  // Holds the scene until Unloaded has been raised, even if the list had the last other reference.
  Ptr<Scene> scene = &which;
  scene->Clear();
  // The steps are moved out first, so a step that calls Undo doesn't change the vector being
  // looped over.
  for (auto& step : std::exchange(scene->_undo, {})) Guarded(scene, [&] { step(); });
  std::erase(State().All, scene);
  if (State().Lasting == scene) State().Lasting = nullptr;  // Lasting() makes a new one when needed
  if (State().Active == scene) State().Active = State().All.empty() ? nullptr : State().All.back();
  Unloaded.Raise(*scene);
}
