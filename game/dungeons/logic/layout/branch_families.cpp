/*
 * Gives all ordinary blocks of a side branch the same family by seeding the pick with the tree
 * address of the branch's first block. Assign finds that block with BranchRootOf and passes its
 * address to FamilyOfBranch, so the result doesn't depend on the order of the blocks.
 */
#include "game/dungeons/logic/layout/branch_families.hpp"

#include <algorithm>

#include "game/dungeons/logic/split_mix64.hpp"

std::vector<int> BranchFamilies::Assign(const Layout& layout, std::span<const double> weights) {
  std::vector<int> families;
  families.reserve(layout.Blocks.size());
  for (const PlacedBlock& placed : layout.Blocks) {
    // Each pass adds exactly one entry, so the size of `families` is the index of the current
    // block.
    int root = IsBaseBlock(placed) ? -1 : BranchRootOf(layout, int(families.size()));
    // Dens are tested first, so a den gets its marker even on the main path.
    if (placed.Block && placed.Block->BeastDen)
      families.push_back(BeastDen);
    else if (root < 0)
      families.push_back(NoFamily);
    else
      families.push_back(FamilyOfBranch(layout.StageSeed, layout.Blocks[size_t(root)].TreeAddress, weights));
  }
  return families;
}

int BranchFamilies::FamilyOfBranch(uint64_t stageSeed, std::string_view rootTreeAddress,
                                   std::span<const double> weights) {
  if (!HasWeight(weights)) return NoFamily;
  return SplitMix64(Hash64::Of(stageSeed, "branch-family", rootTreeAddress)).WeightedIndex(weights);
}

int BranchFamilies::BranchRootOf(const Layout& layout, int index) {
  if (index < 0 || size_t(index) >= layout.Blocks.size() || layout.Blocks[size_t(index)].IsOnMainPath) return -1;
  // Climbs until the parent is on the main path. If block 5 hangs from 4, and 4 from a main path
  // block, the answer for 5 is 4. Reaching a block without a parent first gives -1.
  for (int parent; (parent = layout.Blocks[size_t(index)].ParentIndex) >= 0; index = parent)
    if (layout.Blocks[size_t(parent)].IsOnMainPath) return index;
  return -1;
}

bool BranchFamilies::IsBaseBlock(const PlacedBlock& block) {
  return block.IsOnMainPath || block.ParentIndex < 0 || block.Role == BlockRole::Vault ||
         block.Role == BlockRole::Secret;
}

bool BranchFamilies::HasWeight(std::span<const double> weights) {
  return std::ranges::any_of(weights, [](double weight) { return weight > 0; });
}
