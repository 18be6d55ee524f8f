// A tree of objects that never wakes: the model of copies, whose components can be read as it stands.
#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/scene/scene_object.hpp"

// The objects of a file by the ids that it gives them. Copies of templates bring their own: "guard/chest".
struct NamedObject {
  Ref<SceneObject> Object;
  bool IsCopy = false;
};
using ObjectIds = std::unordered_map<std::string, NamedObject>;

// A list that was filled from the objects around. Whoever adds objects to the tree has it filled again.
struct FilledList {
  Ref<Component> Where;
  const FieldTable::Field* Field;
};

class Template : public Asset {
 public:
  ~Template() override;
  SceneObject& Root() const { return *_root; }
  template <class T> Ref<T> Get() const { return Root().Find<T>(); }  // a component of the root, by class or interface

 private:
  friend class AssetIndex;
  friend class ContentReader;
  friend class TreeReader;
  void DestroyTree();
  Ref<SceneObject> _root;
  ObjectIds _ids;
  std::vector<FilledList> _filled;
};
