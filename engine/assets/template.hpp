// A tree of objects that never wakes: the model for copies. Code may also read its components directly.
#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/scene/scene_object.hpp"

// The objects of a template or scene by the ids in its record. The ids in a copy of a template begin with that of the
// copy: "guard/chest".
struct NamedObject {
  Ref<SceneObject> Object;
  bool IsCopy = false;
};
using ObjectIds = std::unordered_map<std::string, NamedObject>;

// A list field that was filled with objects or components around it (see Fill). It is filled again in copies to which a
// file adds some.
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
