// Reads the files of the content folder. First every asset is there, then each gets its values: so they may refer to
// each other in any order, also in circles. Late content gets them bit by bit (late_content.hpp).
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
  void OpenLate(const std::filesystem::path& folder);  // notes what there is, for the next three
  void Read(const AssetEntry& entry);                  // it and all that it refers to
  void ReadWanted();                                   // what was referred to since
  void ReadRest();
  const std::vector<AssetEntry*>& EntriesOf(std::string_view key);  // also of what follows from an unread asset

  // Late content that nobody has asked for yet. What is asked for meanwhile waits for none of it that it doesn't need.
  void BeginAhead(std::string_view key);
  bool ReadNextAhead();  // whether there was anything left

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
    bool IsAhead = false;  // it is finished, and what it refers to may not be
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
  void List(const std::filesystem::path& folder);
  bool ReadsScene() const { return !_isLate && _records.empty(); }
  struct Batch {
    std::vector<Record*> Wanted, Finished;  // not read yet; read, but not told so
  };
  void Want(AssetEntry& entry);
  void TakeOver(const Record& record);
  bool ReadNext();
  void TellLoaded();
  void TakeValuesOfBase(Record& record, DataReader& reader);
  Record* RecordOf(const AssetEntry& entry);
  static bool IsBuilt(const AssetEntry& entry);  // late templates have no objects at first
  void Take(std::vector<std::string>& problems);

  AssetIndex& _index;
  std::vector<JsonDocument> _documents, _derivedTrees;
  std::vector<Record> _records;
  Batch _asked, _ahead;
  Batch* _batch = &_asked;  // that is read now
  bool _isLate = false;     // what is wanted is read, and no more
  std::vector<Addition> _additions;
};
