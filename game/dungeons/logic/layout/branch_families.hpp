// Which enemy family holds which side branch: all its blocks except dens, vaults and secret rooms.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"

namespace BranchFamilies {
constexpr int NoFamily = -1, BeastDen = -2;

// Returns the index of a family for each placed block, picked by weight; BeastDen for dens, and NoFamily outside the
// branches, for vaults and for secret rooms.
std::vector<int> Assign(const Layout& layout, std::span<const double> weights);

int FamilyOfBranch(uint64_t stageSeed, std::string_view rootTreeAddress, std::span<const double> weights);
int BranchRootOf(const Layout& layout, int index);  // the branch's first block; -1 on the main path
bool IsBaseBlock(const PlacedBlock& block);
bool HasWeight(std::span<const double> weights);
}  // namespace BranchFamilies
