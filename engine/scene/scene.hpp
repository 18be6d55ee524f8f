// Trees of objects that are loaded, wake and go together.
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
  std::vector<Ref<SceneObject>> Roots() const;  // in their order

  // Made asleep if `active` is off. The type of the transform is another one for what lies on a canvas.
  template <class T = Transform>
  SceneObject& Create(std::string name, Transform* parent = nullptr, bool active = true) {
    return Create(std::move(name), ComponentClass::Of<T>(), parent, active);
  }
  SceneObject& Create(std::string name, const ComponentClass& transform, Transform* parent, bool active);

  // A loader puts all objects into the scene before it wakes: created callbacks of all trees, then enabled ones.
  bool Awake() const { return _awake; }
  void Wake();

  // Runs once when the scene is unloaded, after its objects have gone.
  void Undo(std::move_only_function<void()> step) { _undo.push_back(std::move(step)); }

  void Clear();  // destroys all objects at once: disabled callbacks of all, then destroyed ones, then death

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

// The scenes that are there.
class Scenes {
 public:
  static Scene& Active();                // new roots go here: the scene that was last loaded alone
  static std::vector<Ref<Scene>> All();  // in the order of loading
  static Ptr<Scene> Find(std::string_view name);

  // An empty scene that is awake. Alone: all others go first, except roots that survive scene loads.
  static Ptr<Scene> Create(std::string name, bool alone = false);

  // What loaders wait for between filling a scene and waking it.
  static inline std::vector<Task<> (*)(Scene& scene)> Preparations;

  // For loaders: shows a filled scene to the game, then wakes it.
  static void Enter(Ptr<Scene> scene, bool alone);
  static void Unload(Scene& scene);

  static Scene& Lasting();  // holds the roots that survive scene loads

  // In all scenes, also what is inactive if asked. Slow: for rare searches.
  template <class T> static std::vector<Ref<T>> FindAll(bool inactive = false);

  static inline Event<Scene&, bool> Loaded;  // the scene, and whether it was loaded alone; its objects are awake
  static inline Event<Scene&> Unloaded;      // after its objects have gone
};

template <class T> std::vector<Ref<T>> Scenes::FindAll(bool inactive) {
  std::vector<Ref<T>> all;
  for (auto scene : All())
    for (auto root : scene->Roots())
      for (auto found : root->template FindAllBelow<T>(inactive)) all.push_back(found);
  return all;
}
