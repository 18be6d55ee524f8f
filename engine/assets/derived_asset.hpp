// Assets that no file lists, because they are made from one that a file does list.
#pragma once
#include "engine/assets/asset_index.hpp"

// From now on `made` is found by its address and its labels like any other asset, and counts as a part of the file of
// `source`.
void AddDerivedAsset(AssetIndex& index, Ptr<Asset> made, const std::string& address, const Asset& source,
                     std::vector<std::string> labels = {});
