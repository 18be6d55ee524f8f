// Assets that no file lists, because they follow from one that a file does.
#pragma once
#include "engine/assets/asset_index.hpp"

// From now on it is found by its address and its labels like any other, and counts as a part of its source's file.
void AddDerivedAsset(AssetIndex& index, Ptr<Asset> made, const std::string& address, const Asset& source,
                     std::vector<std::string> labels = {});
