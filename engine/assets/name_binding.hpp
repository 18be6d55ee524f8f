// References that a file leaves out because the object is called like the field: `closeButton` leads to the button on
// "closeButton" below its component. A list `tiles` takes what fits among the children of "tiles", in their order.
#pragma once
#include <unordered_set>
#include <vector>

#include "engine/data/data_reader.hpp"
#include "engine/scene/scene_object.hpp"

// The innermost components choose first. An outer one takes the first object that nobody further in has taken, or else
// the first of all.
class NameBinding {
 public:
  // Once everything is there: all empty references of the component that its record doesn't mention.
  void Add(Component& part, const JsonNode& record) { _parts.push_back({&part, record}); }

  // What is required and has no such object is a problem, and gets one so that the game can go on.
  void Bind(DataReader& reader);

 private:
  struct Part {
    Ref<Component> What;
    JsonNode Record;
  };
  void Bind(Component& part, const FieldTable::Field& field, DataReader& reader);
  AnyRef Find(const SceneObject& below, std::string_view name, const TypeInfo& wanted);

  std::vector<Part> _parts;
  std::unordered_set<uint64_t> _taken;
};
