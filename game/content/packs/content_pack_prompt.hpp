// How the player is asked about packs that aren't on the device.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/content/content_packs.hpp"

class IContentPackPrompt : public Entity {
 public:
  // Offers to download the pack. Returns true if the player goes on after the download.
  virtual Task<bool> OfferAsync(IContentPacks& packs, std::string packId, ContentPackPlace place) = 0;
  // Offers to download these packs, or to begin at the first fountain without them. Returns whether play may begin.
  virtual Task<bool> OfferPlayAsync(IContentPacks& packs, std::vector<std::string> packIds) = 0;
  // Offers to download a file without which the game can't go on. `packId` is nullopt if no pack has the file. Returns
  // false if the game must go back to the menu.
  virtual Task<bool> RecoverAsync(IContentPacks& packs, std::optional<std::string> packId) = 0;
};
