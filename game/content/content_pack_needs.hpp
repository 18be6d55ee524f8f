// Finds the packs that a place needs, and how much of them must still be downloaded.
#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

class IContentPacks;

namespace ContentPackGates {
using Texts = std::span<const std::string>;

// The packs that hold these keys, each once and in the order of the keys. Keys that are in no pack are skipped.
std::vector<std::string> PacksOf(const IContentPacks& packs, Texts keys);
std::vector<std::string> PacksOfFountain(const IContentPacks& packs, const std::optional<std::string>& fountainScene);
std::vector<std::string> NotReady(const IContentPacks& packs, Texts packIds);
std::vector<std::string> MissingPacks(const IContentPacks& packs, Texts keys);
int64_t MissingBytes(const IContentPacks& packs, Texts packIds);

struct Sizes {
  int64_t Chosen = 0, Everything = 0;
  bool IsThereMore() const { return Chosen < Everything; }
};
// The missing bytes of the chosen packs and of all packs, for the download window's two buttons. A file that several
// packs share counts for each of them.
Sizes ButtonsOf(const IContentPacks& packs, Texts chosen);
}  // namespace ContentPackGates
