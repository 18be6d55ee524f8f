/*
 * Opens the content pack window and passes questions on to it. Each method of the prompt waits
 * first for the window and then for the answer, which it returns unchanged. The functions in
 * ContentPackWindows work on Facade::ContentPacks instead of packs given by the caller;
 * DownloadAll and CancelAll report the choice to the analytics before they act on it.
 */
#include "game/ui/windows/content_packs/content_pack_window_prompt.hpp"

#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/content_packs/window_content_pack.hpp"

static Task<Ref<Window_ContentPack>> OpenAsync() {
  return WindowManager::OpenWindowAsync(WindowOf<Window_ContentPack>);
}

// The coroutine suspends before it uses packId, so it holds its own copy. packs is a reference and
// has to outlive the whole question.
Task<bool> ContentPackWindowPrompt::OfferAsync(IContentPacks& packs, std::string packId, ContentPackPlace place) {
  const auto window = co_await OpenAsync();
  co_return co_await window->OfferAsync(packs, packId, place);
}

Task<bool> ContentPackWindowPrompt::OfferPlayAsync(IContentPacks& packs, std::vector<std::string> packIds) {
  const auto window = co_await OpenAsync();
  co_return co_await window->OfferPlayAsync(packs, packIds);
}

Task<bool> ContentPackWindowPrompt::RecoverAsync(IContentPacks& packs, std::optional<std::string> packId) {
  const auto window = co_await OpenAsync();
  co_return co_await window->RecoverAsync(packs, packId);
}

Task<> ContentPackWindows::ShowDownloads(ContentPackPlace place) {
  const auto window = co_await OpenAsync();
  window->ShowDownloads(*Facade::ContentPacks, place);
}

Task<> ContentPackWindows::DownloadAll(Ref<const Entity> asker, ContentPackPlace place, ContentPackChoice choice) {
  ContentPackAnalytics::Choice(ContentPackAnalytics::AllPacks, place, choice);
  const bool hasAll = co_await Facade::ContentPacks->DownloadAllAsync(place);
  // The asker is checked after the download because it can disappear in the meantime. A false
  // result alone opens no window: a pack must have failed too.
  if (!hasAll && asker && ContentPackTotals(*Facade::ContentPacks).HasAnyFailed) co_await ShowDownloads(place);
}

void ContentPackWindows::CancelAll(ContentPackPlace place) {
  ContentPackAnalytics::Choice(ContentPackAnalytics::AllPacks, place, ContentPackChoice::Cancel);
  Facade::ContentPacks->CancelAll(place);
}
