// Asks the player by a window, a new one for each question.
#pragma once
#include "game/content/packs/content_pack_analytics.hpp"
#include "game/content/packs/content_pack_prompt.hpp"

class ContentPackWindowPrompt : public IContentPackPrompt {
 public:
  Task<bool> OfferAsync(IContentPacks& packs, std::string packId, ContentPackPlace place) override;
  Task<bool> OfferPlayAsync(IContentPacks& packs, std::vector<std::string> packIds) override;
  Task<bool> RecoverAsync(IContentPacks& packs, std::optional<std::string> packId) override;
};

namespace ContentPackWindows {
Task<> ShowDownloads(ContentPackPlace place);

// All packs, because the player wants them now. If one fails, the window says why.
Task<> DownloadAll(Ref<const Entity> asker, ContentPackPlace place, ContentPackChoice choice);
void CancelAll(ContentPackPlace place);
}  // namespace ContentPackWindows
