// Reads the files of the content folder. First all assets are made, then each gets its values: so they may refer to
// each other in any order, even in circles. Late content gets its values on demand (late_content.hpp).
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

  // Reads the assets in the folders below `folder`, except "strings", which holds the languages' texts.
  void ReadFolder(const std::filesystem::path& folder);
  void OpenLate(const std::filesystem::path& folder);  // lists the assets for Read, ReadWanted and ReadRest
  void Read(const AssetEntry& entry);                  // reads the asset and all that it refers to
  void ReadWanted();                                   // reads the assets that have been requested since the last call
  void ReadRest();
  const std::vector<AssetEntry*>& EntriesOf(std::string_view key);  // finds even assets derived from an unread one

  // These read late content that nobody has requested yet, in pieces. An asset that is requested meanwhile doesn't wait
  // for the rest, unless it needs one that was read ahead.
  void BeginAhead(std::string_view key);
  bool ReadNextAhead();  // returns false when nothing is left

  std::vector<std::string> Problems;  // each names the file, and usually the asset and field
  std::vector<MissingGuid> MissingGuids;
  bool KeepsDocuments = false;  // keeps the parsed files as long as the reader lives
  const std::vector<JsonDocument>& Documents() const { return _documents; }

  static bool IsHeader(std::string_view member);

  // For trees that contain templates: TemplateAt returns a template whose objects exist, and Finish reads their values.
  Template* TemplateAt(std::string_view address, DataReader& reader);
  void Finish(const Asset& asset);

  // For a DerivedTree: registers `made` under this address.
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
    bool IsAhead = false;  // it was read ahead, and what it refers to may not be read yet
    std::unique_ptr<TreeReader> Tree;
    std::vector<JsonNode> Roots;  // "root" records of a derived tree: those of what it extends, and its own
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
    std::vector<Record*> Wanted, Finished;  // not read yet; read, but before OnLoaded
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
  Batch* _batch = &_asked;  // the batch that is being read
  bool _isLate = false;     // only what is requested is read
  std::vector<Addition> _additions;
};
