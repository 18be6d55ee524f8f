/*
 * Maps asset keys to packs and sums up what is still to be downloaded. MissingPacks chains the two
 * basic steps, PacksOf and then NotReady, while the byte counts start from pack ids. All state
 * comes from the IContentPacks passed in, so results are only as fresh as the call.
 */
#include "game/content/content_pack_needs.hpp"

#include "game/content/content_packs.hpp"
#include "game/core/collection_extensions.hpp"

std::vector<std::string> ContentPackGates::PacksOf(const IContentPacks& packs, Texts keys) {
  std::vector<std::string> ids;
  for (const std::string& key : keys)
    if (auto id = packs.PackOf(key)) AddUnique(ids, *id);
  return ids;
}

std::vector<std::string> ContentPackGates::PacksOfFountain(const IContentPacks& packs,
                                                           const std::optional<std::string>& fountainScene) {
  if (!fountainScene) return {};
  // Views the single string as a list of one, without copying it.
  return PacksOf(packs, {&*fountainScene, 1});
}

std::vector<std::string> ContentPackGates::NotReady(const IContentPacks& packs, Texts packIds) {
  std::vector<std::string> missing;
  for (const std::string& id : packIds)
    if (!packs.GetStatus(id).IsReady()) missing.push_back(id);
  return missing;
}

std::vector<std::string> ContentPackGates::MissingPacks(const IContentPacks& packs, Texts keys) {
  return NotReady(packs, PacksOf(packs, keys));
}

int64_t ContentPackGates::MissingBytes(const IContentPacks& packs, Texts packIds) {
  std::vector<std::string> counted;
  int64_t bytes = 0;
  // A repeated id counts once: two mentions of a pack with 5 MB left add 5 MB, not 10.
  for (const std::string& id : packIds)
    if (AddUnique(counted, id)) bytes += packs.GetStatus(id).Remaining();
  return bytes;
}

ContentPackGates::Sizes ContentPackGates::ButtonsOf(const IContentPacks& packs, Texts chosen) {
  // Both sums are in the order of the fields of Sizes, so swapping them would swap the two
  // buttons.
  return {MissingBytes(packs, chosen), MissingBytes(packs, packs.PackIds())};
}
