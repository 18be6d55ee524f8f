// Makes trees of objects from their records in a file, first the objects and components, then their values:
//
//   { "id": "guard", "name": "Guard", "layer": "enemy", "active": false, "position": [0, 0, 2], "template": "Enemy",
//     "components": [{"$type": "Health", "value": 80}], "children": [{"id": "chest", "position": [0, 1.3, 0]}] }
//
// A record with a template starts as its copy. Then children with ids of the template, and components of classes that
// are there already, change what came with the copy; others are added. A child with such an id and a "template" of
// its own takes the place of the one that came, and references into that one lead to the same ids in it.
#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/name_binding.hpp"
#include "engine/assets/template.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/scene/tree_copy.hpp"

class ContentReader;
class Scene;

struct MissingGuid {  // for a tool that writes it into the file
  std::string File;
  JsonNode Record;
  std::string Field;
};

class TreeReader final : public References {
 public:
  TreeReader(ContentReader& content, std::string source) : _content(content), _reader(std::move(source), this) {}

  // The record must stay until its values are read. `model` is the template that the whole record extends.
  SceneObject& Build(const JsonNode& record, Scene* scene, Template* model = nullptr);
  // As if the record extended it. It may stand in another file, whose name must live as long as this.
  void LayOver(SceneObject& root, const JsonNode& record, const std::string* file = nullptr);

  // The interface writes its trees in a short form of its own: records with a member "ui" are replaced by what this
  // returns, as JSON, and references in them are found by names.
  static inline std::string (*ToFullForm)(const JsonNode& record, DataReader& reader) = nullptr;

  static bool StandsOnLand(const JsonNode& root) { return root["at"] || root["along"] || root["strewn"]; }

  bool ReadNextValues();  // one component's, or a whole copy's; false when all are read

  ObjectIds Ids;
  std::vector<FilledList> Filled;
  std::vector<MissingGuid> MissingGuids;
  std::vector<std::pair<const Component*, JsonNode>>* Records = nullptr;  // takes what each component was read from
  std::vector<std::string>& Problems() { return _reader.Problems; }

 private:
  struct Step {  // a copy whose values come from its model, or a component with its record
    std::unique_ptr<TreeCopy> Copy;
    Template* Model = nullptr;
    bool HasMoreParts = false;  // than the model
    Component* Part = nullptr;
    JsonNode Record;
    std::string Prefix;  // of the ids that mean something there
    bool BindsNames = false;
    const std::string* File = nullptr;  // if it isn't the reader's own
    SceneObject* Exchanged = nullptr;   // goes, now that all references to it are copied
    SceneObject* ExchangedUnder = nullptr;
    Counterparts Successors;
  };
  bool ReplaceShortForm(JsonNode& record);
  SceneObject& BuildObject(const JsonNode& record, SceneObject* parent, Scene* scene, Template* model,
                           const std::string& prefix);
  SceneObject& Copy(Template& model, SceneObject* parent, Scene* scene, const std::string& prefix, bool hasMoreParts);
  SceneObject& Make(const JsonNode& record, SceneObject* parent, Scene* scene);
  void BuildParts(SceneObject& object, const JsonNode& record, const std::string& prefix);
  void BuildComponents(SceneObject& object, const JsonNode& records, const std::string& prefix);
  void BuildChild(SceneObject& parent, const JsonNode& record, const std::string& prefix);
  void Exchange(SceneObject& old, const JsonNode& record, const std::string& prefix);
  const NamedObject* Named(std::string_view id, std::string prefix) const;

  void TakeCopiedValues();
  void ReadPart();
  void DropExchanged();
  Entity* Find(std::string_view text, const TypeInfo& wanted, DataReader& reader) override;
  void Check(std::string_view text, const TypeInfo* wanted, DataReader& reader) override;
  void FillIn(void* object, const FieldTable::Field& field, const JsonNode& record, DataReader& reader) override;
  bool FillFromAround(Component& part, void* value, const FieldTable::Field& field);

  ContentReader& _content;
  DataReader _reader;
  std::deque<Step> _steps;  // the first is being read
  std::vector<FilledList> _toFillAgain;
  std::deque<JsonDocument> _fullForms;
  NameBinding _names;
  bool _bindsNames = false;  // in the record that is being built
  const std::string* _file = nullptr;
  int _unnamed = 0;
};
