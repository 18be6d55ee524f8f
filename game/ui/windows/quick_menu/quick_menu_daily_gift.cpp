// Offers the daily gift in the quick menu. Its entry opens the shop at the gift's card.
#include <algorithm>

#include "engine/core/start_up.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/economy/shop/free_pack_data.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/quick_menu/quick_menu_waiting.hpp"
#include "game/ui/windows/shop/panel/ui_free_pack.hpp"
#include "game/ui/windows/shop/panel/window_donate.hpp"

static bool IsGift(const FreePackData& pack) { return pack.IsDaily() && !pack.RewardedAdPrice() && pack.IsAvailable(); }

static Task<> OpenGift() {
  const auto shop = co_await Window_Donate::OpenAt(DonatePageId::Chests);
  for (auto card : shop->FindAllBelow<UIFreePack>(true))
    if (IsGift(card->Data())) WindowFocus::Offer(&card->Button().Object());
}

static Callback<Task<>()> WayToDailyGift() {
  if (std::ranges::none_of(Facade::FreePacks, [](const Ptr<FreePackData>& pack) { return IsGift(*pack); }))
    return nullptr;
  return &OpenGift;
}

START_UP(BeforeFirstScene, [] { QuickMenuWaiting::DailyGift = &WayToDailyGift; });
