/*
 * Offers the hero a merchant's trades and opens the window of the one chosen. OnCreated lists a
 * trade if there is data for it; choosing it starts a coroutine that creates the window, asks
 * Serves whether to go on, fills the window with that data and hands it to Attend. Orders also
 * need a minimum hero level, which is checked for the name and again on use.
 */
#include "game/economy/merchants/merchant_interactable.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "game/economy/merchants/merchant_data.hpp"
#include "game/economy/merchants/merchant_data_sell.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/orders/window_shop_orders.hpp"
#include "game/ui/windows/shop/window_shop.hpp"
#include "game/ui/windows/shop/window_shop_selling.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(MerchantInteractable);

void MerchantInteractable::Describe(Fields& f) {
  Shopkeeper::Describe(f);
  f("data", _data);
  f("dataSell", _dataSell);
  f("dataOrders", _dataOrders);
}

// The orders interaction reads _dataOrders without a null check, so it may be listed only if that
// is set. The trades are added before the base class runs, so that it finds them in the list.
void MerchantInteractable::OnCreated() {
  if (_data) AllInteractions.push_back(&_purchase);
  if (_dataSell) AllInteractions.push_back(&_sell);
  if (_dataOrders) AllInteractions.push_back(&_orders);
  Shopkeeper::OnCreated();
}

Task<> MerchantInteractable::OpenShop(Ref<PlayerInteractor> interactor) {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Shop>);
  // Asked after the wait, since the situation may have changed while the window was being created.
  // On a refusal the window gets no data.
  if (!Serves(interactor, *window)) co_return;
  window->Initialize(CharacterName(), _data);
  co_await Attend(window);
}

Task<> MerchantInteractable::OpenShopSelling(Ref<PlayerInteractor> interactor) {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_ShopSelling>);
  if (!Serves(interactor, *window)) co_return;
  window->Initialize(_dataSell);
  co_await Attend(window);
}

Task<> MerchantInteractable::OpenShopOrders(Ref<PlayerInteractor> interactor) {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_ShopOrders>);
  if (!Serves(interactor, *window)) co_return;
  window->Initialize(_dataOrders);
  co_await Attend(window);
}

// With a minimum of 5, level 4 is too low and level 5 is enough.
bool MerchantInteractable::OrdersInteraction::Unlocked() const {
  const auto& hero = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level;
  return hero.Level() >= Merchant._dataOrders->MinPlayerLevel();
}

LocString MerchantInteractable::OrdersInteraction::Name() const {
  if (Unlocked()) return {"Master", "Orders"};
  // The locked text takes the required level as its argument.
  return {"Master", Label, Merchant._dataOrders->MinPlayerLevel()};
}

void MerchantInteractable::OrdersInteraction::Interact(PlayerInteractor& interactor) {
  if (Unlocked()) {
    Merchant.OpenShopOrders(&interactor).Detach();
    return;
  }
  Refuse(LocString("Master", "Reach n Level First", Merchant._dataOrders->MinPlayerLevel()), Merchant.Tf().Position());
}
