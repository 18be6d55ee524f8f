// Which packs a place needs, and how much of them is still to come.
#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

class IContentPacks;

namespace ContentPackGates {
using Texts = std::span<const std::string>;

// Each once, in the order of the keys. What no pack holds needs none.
std::vector<std::string> PacksOf(const IContentPacks& packs, Texts keys);
std::vector<std::string> PacksOfFountain(const IContentPacks& packs, const std::optional<std::string>& fountainScene);
std::vector<std::string> NotReady(const IContentPacks& packs, Texts packIds);
std::vector<std::string> MissingPacks(const IContentPacks& packs, Texts keys);
int64_t MissingBytes(const IContentPacks& packs, Texts packIds);

struct Sizes {
  int64_t Chosen = 0, Everything = 0;
  bool IsThereMore() const { return Chosen < Everything; }
};
Sizes ButtonsOf(const IContentPacks& packs, Texts chosen);  // what each of the two ways to download would fetch
}  // namespace ContentPackGates
