// How a chest of the shop is opened: rolled, given to the hero, and only then shown.
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/economy/shop/first_chest_purchase_guarantee.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/busy_overlay.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/shop/chest/window_chest.hpp"

std::string DonateChestData::RngKey() const {
  return fmt::format("{}/{}", PersistedRng::DomainDonateChest, AssetName());
}

Task<> DonateChestData::Open() const { return Open(nullptr, std::string(ItemSource::FreeChest)); }

Task<> DonateChestData::OpenPurchased() const {
  return Open(FirstChestPurchaseGuarantee::Take(*this), std::string(ItemSource::ShopChest));
}

Task<> DonateChestData::Open(Ref<ItemStyle> guaranteedGear, std::string source) const {
  const Ref<BusyOverlay> overlay = BusyOverlay::Current;
  if (overlay) overlay->Activator.Activate("chest-opening");
  const Finally release{[&] {
    if (overlay) overlay->Activator.TryDeactivate("chest-opening");
  }};

  WindowManager::PreloadWindowResourcesAsync(WindowHandlers::Chest).Detach();
  const auto rnd = Make<SharedRandom>(PersistedRng::Take(RngKey()));
  const Rewards rewards = co_await GenerateRewards(std::nullopt, rnd, {}, guaranteedGear);
  const Rewards received =
      SourcedRewardsReceiver(*Facade::RewardsReceiver, source, AssetName()).Receive(rewards, rnd.Get());

  const auto window = co_await WindowManager::CreateWindowAsync(WindowHandlers::Chest);
  window->Initialize(_title, _uiChestPrefab, received);
  window->Open();
}
