// Fills references that a record in the short form of the user interface (TreeReader::ToFullForm) leaves out, if an
// object has the name of the field: `closeButton` gets the button of the object "closeButton" below its component. A
// list `tiles` gets all that fit among the children of "tiles", in their order.
#pragma once
#include <unordered_set>
#include <vector>

#include "engine/data/data_reader.hpp"
#include "engine/scene/scene_object.hpp"

// The innermost components choose first. Each takes the first matching object that isn't taken yet, or the first
// matching object if all are taken.
class NameBinding {
 public:
  // Notes a component. Bind then fills its empty Refs that the record doesn't mention.
  void Add(Component& part, const JsonNode& record) { _parts.push_back({&part, record}); }

  // A required Ref without a matching object is reported as a problem, and gets a new object so that the game can go
  // on. A required Ptr that the record leaves out stays null, and isn't reported.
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
