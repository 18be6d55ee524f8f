#include "game/economy/merchants/merchant_interactable.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "game/economy/merchants/merchant_data.hpp"
#include "game/economy/merchants/merchant_data_sell.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/shop/window_shop.hpp"
#include "game/ui/windows/shop/window_shop_selling.hpp"

REGISTER_TYPE(MerchantInteractable);

void MerchantInteractable::Describe(Fields& f) {
  Shopkeeper::Describe(f);
  f("data", _data);
  f("dataSell", _dataSell);
}

void MerchantInteractable::OnCreated() {
  if (_data) AllInteractions.push_back(&_purchase);
  if (_dataSell) AllInteractions.push_back(&_sell);
  Shopkeeper::OnCreated();
}

Task<> MerchantInteractable::Sell(Ref<PlayerInteractor> interactor) {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowHandlers::Shop);
  if (!Serves(interactor, *window)) co_return;
  window->Initialize(CharacterName(), _data);
  co_await Attend(window);
}

Task<> MerchantInteractable::Buy(Ref<PlayerInteractor> interactor) {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowHandlers::ShopSelling);
  if (!Serves(interactor, *window)) co_return;
  window->Initialize(_dataSell);
  co_await Attend(window);
}
