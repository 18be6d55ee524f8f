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
  std::string File;        // in the content folder
  size_t IndexInFile = 0;  // if that holds several

  int Loads() const;  // how many handles are held
};

struct AssetEntry : AssetInfo {
  size_t Order = 0;           // among all
  Ptr<Asset> Object;          // none for scenes, of which each load makes a new one
  AssetLoad* Load = nullptr;  // that all handles share
};

class AssetIndex {
 public:
  std::filesystem::path Folder;  // with the files that were read
  AssetEntry& Add(AssetInfo info);
  const std::vector<AssetEntry*>& Find(std::string_view key) const;      // in the order of the files
  AssetEntry* EntryOf(const Asset& asset) const;                         // none for what code made
  AssetEntry* AddStandIn(std::string_view key, const TypeInfo& wanted);  // none if the class has none
  const std::vector<std::unique_ptr<AssetEntry>>& All() const { return _all; }

  static void Identify(Asset& asset, std::string name, std::string address = {}, const Guid& id = {});
  void Clear();  // lets all assets die, also those that refer to each other

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  std::vector<std::unique_ptr<AssetEntry>> _all;
  std::unordered_map<std::string, std::vector<AssetEntry*>, Hash, std::equal_to<>> _byKey;
};
