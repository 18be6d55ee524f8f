// Asks the player in a window, and opens a new window for each question.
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

// Downloads all packs at the player's request. If one fails and `asker` still exists, opens the window that shows why.
Task<> DownloadAll(Ref<const Entity> asker, ContentPackPlace place, ContentPackChoice choice);
void CancelAll(ContentPackPlace place);
}  // namespace ContentPackWindows
