/*
 * Works out how much a merchant will still take today. The save holds what has been used up, by
 * merchant GUID and for the current character, and the remainders are the limits less that.
 * Reading a remainder resets nothing, so UpdateTimer has to run first; UpdateStorage then books a
 * sale.
 */
#include "game/economy/merchants/merchant_data_sell.hpp"

#include "engine/data/types.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

REGISTER_TYPE(MerchantDataSell);

void MerchantDataSell::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("storageCapacity", _storageCapacity);
  f("maxAvailableGold", _maxAvailableGold);
}

MerchantSellState& MerchantDataSell::MerchantCache() const {
  return Facade::Storage->CurrentCharacterStorage().Progress.MerchantSellStates[_guid];
}

int MerchantDataSell::AvailableItemsCount() const { return _storageCapacity - MerchantCache().UsedCapacity; }
int MerchantDataSell::AvailableGold() const { return _maxAvailableGold - MerchantCache().UsedGold; }
DailyCounter& MerchantDataSell::Refreshes() const { return MerchantCache().Refreshes; }

// After a reset at 23:50 this is ten minutes away, not a day.
DateTime MerchantDataSell::NextRegenerateAt() const { return MerchantCache().LastUpdatedAd->Date().AddDays(1); }
TimeSpan MerchantDataSell::TimeUntilUpdate() const { return NextRegenerateAt() - Facade::DateTimeProvider->Now(); }

// Reset stores the current time, so further calls on the same date do nothing.
void MerchantDataSell::UpdateTimer() const {
  if (Facade::DateTimeProvider->Now().Date() > MerchantCache().LastUpdatedAd->Date()) Reset();
}

void MerchantDataSell::Reset() const {
  MerchantSellState& state = MerchantCache();
  state.UsedCapacity = 0;
  state.UsedGold = 0;
  state.LastUpdatedAd = Facade::DateTimeProvider->Now();
}

// The limits aren't checked here: compare with the remainders first, or they fall below zero.
void MerchantDataSell::UpdateStorage(int selectedItemsCount, int receivedGold) const {
  MerchantCache().UsedCapacity += selectedItemsCount;
  MerchantCache().UsedGold += receivedGold;
}

// The trades scale this result and rely on 0 for null.
int MerchantDataSell::GetSellPriceFor(Ref<IInventoryItem> item) const { return item ? item->BasePriceToSell() : 0; }
bool MerchantDataSell::FilterItems(const IInventoryItem& item) const { return bool(item.Data<EquipmentData>()); }
