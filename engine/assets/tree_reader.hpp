// Makes trees of objects from their records in a file, first the objects and components, then their values:
//
//   { "id": "guard", "name": "Guard", "layer": "enemy", "active": false, "position": [0, 0, 2], "template": "Enemy",
//     "components": [{"$type": "Health", "value": 80}], "children": [{"id": "chest", "position": [0, 1.3, 0]}] }
//
// A record with a "template" starts as a copy of that template. Children whose id the template knows, and components
// whose class is there already, change what was copied; others are added. A child with such an id and a "template" of
// its own replaces the copied child; references into the old child then lead to the objects with the same ids in the
// new one.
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

struct MissingGuid {  // which the content check can write into the file
  std::string File;
  JsonNode Record;
  std::string Field;
};

class TreeReader final : public References {
 public:
  TreeReader(ContentReader& content, std::string source) : _content(content), _reader(std::move(source), this) {}

  // The record must stay valid until its values are read. `model` is the template that the whole record extends.
  SceneObject& Build(const JsonNode& record, Scene* scene, Template* model = nullptr);
  // Changes a tree as if the record extended it. If the record is in another file, `file` is the name of that, and must
  // outlive this reader.
  void LayOver(SceneObject& root, const JsonNode& record, const std::string* file = nullptr);

  // Expands the short form in which trees of the user interface are written: a record with a member "ui" is replaced by
  // the JSON that this returns, and NameBinding fills references that it leaves out.
  static inline std::string (*ToFullForm)(const JsonNode& record, DataReader& reader) = nullptr;

  static bool StandsOnLand(const JsonNode& root) { return root["at"] || root["along"] || root["strewn"]; }

  bool ReadNextValues();  // reads the values of one component or of a whole copy; returns false when all are read

  ObjectIds Ids;
  std::vector<FilledList> Filled;
  std::vector<MissingGuid> MissingGuids;
  std::vector<std::pair<const Component*, JsonNode>>* Records = nullptr;  // if set, gets the record of each component
  std::vector<std::string>& Problems() { return _reader.Problems; }

 private:
  struct Step {  // a copy to fill from its model, a component to fill from its record, or an object to destroy
    std::unique_ptr<TreeCopy> Copy;
    Template* Model = nullptr;
    bool HasMoreParts = false;  // the copy may get more parts than its model has
    Component* Part = nullptr;
    JsonNode Record;
    std::string Prefix;  // where Named begins to search for ids that the record refers to
    bool BindsNames = false;
    const std::string* File = nullptr;  // the record's file, if it isn't the reader's own
    SceneObject* Exchanged = nullptr;   // an object that was replaced: this step destroys it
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
