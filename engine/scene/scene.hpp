// A scene: trees of objects that are loaded, wake and are destroyed together.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/scene_object.hpp"

class Scene : public Shared {
 public:
  explicit Scene(std::string name) : _name(std::move(name)) {}
  ~Scene() override;

  const std::string& Name() const { return _name; }
  std::vector<Ref<SceneObject>> Roots() const;  // in sibling order

  // If `active` is false, the new object doesn't wake until it is switched on. Objects on a canvas need UiRect as their
  // type of transform.
  template <class T = Transform>
  SceneObject& Create(std::string name, Transform* parent = nullptr, bool active = true) {
    return Create(std::move(name), ComponentClass::Of<T>(), parent, active);
  }
  SceneObject& Create(std::string name, const ComponentClass& transform, Transform* parent, bool active);

  // A loader puts all objects into the scene, then wakes it: first all OnCreated callbacks run, then all OnEnabled.
  bool Awake() const { return _awake; }
  void Wake();

  // Adds a step that runs once, when the scene is unloaded, after its objects are destroyed.
  void Undo(std::move_only_function<void()> step) { _undo.push_back(std::move(step)); }

  void Clear();  // destroys all objects together: first all OnDisabled callbacks run, then all OnDestroyed

 private:
  friend class ComponentLife;
  friend class SceneObject;
  friend class Scenes;
  friend class Transform;
  std::string _name;
  std::vector<std::move_only_function<void()>> _undo;
  std::vector<Transform*> _roots;
  bool _awake = false;
};

// The scenes that are loaded.
class Scenes {
 public:
  static Scene& Active();                // new roots go here: usually the scene that was last loaded alone
  static std::vector<Ref<Scene>> All();  // in the order of loading; Lasting(), if it exists, is the last
  static Ptr<Scene> Find(std::string_view name);

  // Creates an empty scene that is awake. If `alone`, all other scenes are unloaded first; only roots that survive
  // scene loads stay.
  static Ptr<Scene> Create(std::string name, bool alone = false);

  // Loaders call these after filling a scene, and await them before they wake it.
  static inline std::vector<Task<> (*)(Scene& scene)> Preparations;

  // For loaders: adds a filled scene to those that are loaded, then wakes it.
  static void Enter(Ptr<Scene> scene, bool alone);
  static void Unload(Scene& scene);

  static Scene& Lasting();  // holds the roots that survive scene loads

  // Searches all scenes, inactive objects too if `inactive`. Slow: for rare searches.
  template <class T> static std::vector<Ref<T>> FindAll(bool inactive = false);

  static inline Event<Scene&, bool> Loaded;  // the scene, and whether it was loaded alone; its objects are awake
  static inline Event<Scene&> Unloaded;      // after its objects are destroyed
};

template <class T> std::vector<Ref<T>> Scenes::FindAll(bool inactive) {
  std::vector<Ref<T>> all;
  for (auto scene : All())
    for (auto root : scene->Roots())
      for (auto found : root->template FindAllBelow<T>(inactive)) all.push_back(found);
  return all;
}
