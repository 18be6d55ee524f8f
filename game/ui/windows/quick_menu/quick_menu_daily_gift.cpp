// The quick menu's line for the gift of the day, which leads to its card in the shop.
#include <algorithm>

#include "engine/core/start_up.hpp"
#include "game/economy/shop/free_pack_data.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/quick_menu/quick_menu_waiting.hpp"
#include "game/ui/windows/shop/panel/window_donate.hpp"

static Task<> OpenChests() { co_await Window_Donate::OpenAt(DonatePageId::Chests); }

static Callback<Task<>()> WayToDailyGift() {
  const bool isThere = std::ranges::any_of(Facade::FreePacks, [](const Ptr<FreePackData>& pack) {
    return pack->IsDaily() && !pack->RewardedAdPrice() && pack->IsAvailable();
  });
  if (!isThere) return nullptr;
  return &OpenChests;
}

START_UP(BeforeFirstScene, [] { QuickMenuWaiting::DailyGift = &WayToDailyGift; });
