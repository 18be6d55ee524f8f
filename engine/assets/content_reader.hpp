// Reads the files of the content folder. First every asset is there, then each gets its values: so they may refer to
// each other in any order, also in circles.
#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset_index.hpp"
#include "engine/assets/derived_tree.hpp"
#include "engine/assets/tree_reader.hpp"
#include "engine/data/data_reader.hpp"

class ContentReader final : public References {
 public:
  explicit ContentReader(AssetIndex& index) : _index(index) {}

  // Assets lie in the folders below it, except "strings", which holds the languages' texts.
  void ReadFolder(const std::filesystem::path& folder);
  std::vector<std::string> Problems;  // each with file, asset and field
  std::vector<MissingGuid> MissingGuids;
  bool KeepsDocuments = false;  // until it goes itself
  const std::vector<JsonDocument>& Documents() const { return _documents; }

  static bool IsHeader(std::string_view member);

  // For trees that are made of templates: its objects are there, and when it is finished their values too.
  Template* TemplateAt(std::string_view address, DataReader& reader);
  void Finish(const Asset& asset);

  // For a DerivedTree: gives an asset that it has made an address.
  void AddDerived(const std::string& address, Ptr<Asset> made, const Asset& source, DataReader& reader);

  Entity* Find(std::string_view text, const TypeInfo& wanted, DataReader& reader) override;
  void Check(std::string_view text, const TypeInfo* wanted, DataReader& reader) override;
  void FillIn(void* object, const FieldTable::Field& field, const JsonNode& record, DataReader& reader) override;

 private:
  struct Addition {  // what another file adds to an asset
    std::string To, File;
    JsonNode Node;
  };
  struct Record {
    AssetEntry* Entry;
    JsonNode Node;
    enum { Listed, Building, Built, Reading, Finished } Progress = Listed;
    std::unique_ptr<TreeReader> Tree;
    std::vector<JsonNode> Roots;  // of a derived tree: those of what it extends, and its own
    std::vector<const Addition*> Additions;
  };
  void AddRecord(const JsonNode& node, const std::string& file, size_t index);
  void HandOutAdditions();
  void TellClashes(const Record& record);
  void Build(Record& record);
  SceneObject& BuildDerived(Record& record, DerivedTree& derived, Template* base, DataReader& reader);
  void Finish(Record& record);
  void TellLoaded();
  void TakeValuesOfBase(Record& record, DataReader& reader);
  Record* RecordOf(const AssetEntry& entry);
  void Take(std::vector<std::string>& problems);

  AssetIndex& _index;
  std::vector<JsonDocument> _documents, _derivedTrees;
  std::vector<Record> _records;
  std::vector<Addition> _additions;
};
