#include "game/ui/windows/offers/offers_button.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/economy/merchants/donate_panel_shop_data.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/economy/shop/free_pack_data.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_Donate;

REGISTER_TYPE(OffersButton);

void OffersButton::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("donateShops", _donateShops);
}

void OffersButton::OnCreated() {
  _button->Clicked.Add(this, [] { WindowManager::OpenWindowAsync(WindowOf<Window_Donate>).Detach(); });
  _count.ValueChanged.Add(this, [this](const auto&) { Updated.RaiseGuarded(); });
  KeepCounting().Detach();
}

Task<> OffersButton::KeepCounting() {
  constexpr double Pause = 5;  // seconds; polled, since time alone can change the count
  while (true) {
    _count = CountNow();
    co_await Wait::Seconds(Pause, this, Clock::Real);
  }
}

int OffersButton::CountNow() const {
  auto count = std::ranges::count_if(Facade::OffersProvider->Offers(),
                                     [](const auto& offer) { return offer->HasUnseenPhase(); });
  count += std::ranges::count_if(Facade::FreePacks, [](const auto& pack) { return pack->IsAvailable(); });
  for (const auto& shop : _donateShops) count += shop->AvailableAdCardsCount();
  return int(count);
}
