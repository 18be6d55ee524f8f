/*
 * Enters an asset made by code into the index, where its address also serves as its name and as
 * the text of its Guid.
 */
#include "engine/assets/derived_asset.hpp"

void AddDerivedAsset(AssetIndex& index, Ptr<Asset> made, const std::string& address, const Asset& source,
                     std::vector<std::string> labels) {
  const AssetEntry* sourceEntry = index.EntryOf(source);
  AssetEntry& entry = index.Add({.Address = address,
                                 .Name = address,
                                 .Type = std::string(made->Class().Name),
                                 .Labels = std::move(labels),
                                 .Id = Guid::FromText(address),
                                 .File = sourceEntry ? sourceEntry->File : std::string()});
  // Moved only now, since the call above still reads its class.
  entry.Object = std::move(made);
  AssetIndex::Identify(*entry.Object, address, address, entry.Id);
}
