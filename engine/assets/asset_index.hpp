// All assets that the content folder defines, by their addresses, labels and ids.
#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset.hpp"

struct AssetLoad;

struct AssetInfo {
  std::string Address, Name, Type;
  std::vector<std::string> Labels;
  Guid Id;
  std::string File;        // path in the content folder, or the "$file" of a scene that lies elsewhere
  size_t IndexInFile = 0;  // if the file holds several assets

  int Loads() const;  // how many handles and owners (see ReleaseWith) keep it loaded
};

struct AssetEntry : AssetInfo {
  size_t Order = 0;           // its position among all assets
  Ptr<Asset> Object;          // null for scenes, of which each load makes a new one
  AssetLoad* Load = nullptr;  // the load that all handles share; null if there is none
};

class AssetIndex {
 public:
  std::filesystem::path Folder;  // the content folder
  AssetEntry& Add(AssetInfo info);
  const std::vector<AssetEntry*>& Find(std::string_view key) const;      // by address, label or id, in file order
  AssetEntry* EntryOf(const Asset& asset) const;                         // null if it isn't in this index
  AssetEntry* AddStandIn(std::string_view key, const TypeInfo& wanted);  // null if the class has no StandIn
  const std::vector<std::unique_ptr<AssetEntry>>& All() const { return _all; }

  static void Identify(Asset& asset, std::string name, std::string address = {}, const Guid& id = {});
  void Clear();  // destroys all assets, even those that refer to each other

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  std::vector<std::unique_ptr<AssetEntry>> _all;
  std::unordered_map<std::string, std::vector<AssetEntry*>, Hash, std::equal_to<>> _byKey;
};
