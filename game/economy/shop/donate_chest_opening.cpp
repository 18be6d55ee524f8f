// How a chest of the shop is opened: rolled, given to the hero, and only then shown.
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/economy/shop/first_chest_purchase_guarantee.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/save_deal.hpp"
#include "game/ui/kit/overlays/busy_overlay.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/shop/chest/window_chest.hpp"

// The domain keeps these streams apart from other kinds. Since the asset's name is part of the
// key, a renamed chest loses its stream in the saves, and WasOpenedOnAnyHero no longer finds its
// earlier openings.
std::string DonateChestData::RngKey() const {
  return fmt::format("{}/{}", PersistedRng::DomainDonateChest, AssetName());
}

Task<> DonateChestData::Open(Callback<bool()> pay) const {
  return Open(nullptr, std::string(ItemSource::FreeChest), std::move(pay));
}

Task<> DonateChestData::OpenPurchased() const {
  // Asked once, before the payment, so that the roll and the mark below rest on the same answer.
  const bool isGuaranteed = FirstChestPurchaseGuarantee::IsDue(*this);
  // The flag is captured by value because this function can return its task while the chest is
  // still being rolled; a reference to the local would dangle by then.
  auto pay = [this, isGuaranteed] {
    const bool isPaid = Facade::Storage->CurrentCharacterStorage().Wallet.TrySpendCurrencyWithSignal(_price);
    // The guarantee is used up only by a payment that succeeded. This runs inside the SaveDeal of
    // Open, together with the price and the goods.
    if (isPaid && isGuaranteed) FirstChestPurchaseGuarantee::SetGiven(*this);
    return isPaid;
  };
  return Open(isGuaranteed ? _firstPurchaseGuarantee : nullptr, std::string(ItemSource::ShopChest), {this, pay});
}

Task<> DonateChestData::Open(Ref<ItemStyle> guaranteedGear, std::string source, Callback<bool()> pay) const {
  const Ref<BusyOverlay> overlay = BusyOverlay::Current;
  if (overlay) overlay->Activator.Activate("chest-opening");
  // Lets go of the overlay on every way out, whether the payment is refused or something throws.
  // The reference is tested again because the overlay may be gone after the awaits.
  const Finally release{[&] {
    if (overlay) overlay->Activator.TryDeactivate("chest-opening");
  }};

  // Started without waiting, so that the window can load while the contents are rolled.
  WindowManager::PreloadWindowResourcesAsync(WindowOf<Window_Chest>).Detach();
  const auto rnd = Make<SharedRandom>(PersistedRng::Take(RngKey()));
  const Rewards rewards = co_await GenerateRewards(std::nullopt, rnd, {}, guaranteedGear);
  // Stays empty if the payment is refused, and then no window opens. An empty list of rewards is a
  // different case and still opens it.
  std::optional<Rewards> received;
  SaveDeal([&] {
    if (pay && !pay()) return;
    received = SourcedRewardsReceiver(*Facade::RewardsReceiver, source, AssetName()).Receive(rewards, rnd.Get());
  });
  if (!received) co_return;

  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Chest>);
  window->Initialize(_title, _uiChestPrefab, *received);
  window->Open();
}
