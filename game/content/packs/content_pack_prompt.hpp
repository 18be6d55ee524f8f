// How the player is asked about what isn't on the device.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/content/content_packs.hpp"

class IContentPackPrompt : public Entity {
 public:
  // Whether the player went on, once the pack was there.
  virtual Task<bool> OfferAsync(IContentPacks& packs, std::string packId, ContentPackPlace place) = 0;
  // Whether play may begin: with these packs, or without them at the first fountain.
  virtual Task<bool> OfferPlayAsync(IContentPacks& packs, std::vector<std::string> packIds) = 0;
  // The game can't go on without the pack, or with a file that no pack has. False: back to the menu.
  virtual Task<bool> RecoverAsync(IContentPacks& packs, std::optional<std::string> packId) = 0;
};
