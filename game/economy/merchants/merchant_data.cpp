/*
 * Rebuilds a merchant's stock from his saved state each time it is asked for. The state gives a
 * seed and a player level; the level chooses a list of entries, and the seed drives which of them
 * appear, their modifiers and their order. Crafting schemas and a piece of a drop set can follow
 * the main offers. As the parts share random streams, the order of the draws matters: moving or
 * adding one changes what the same seed produces.
 */
#include "game/economy/merchants/merchant_data.hpp"

#include <algorithm>

#include "engine/core/random.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/economy/merchants/restock.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/drops/item_drop_set.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

REGISTER_TYPE(MerchantData);

// The choice of entries and their order have random streams of their own, so that other draws don't change them.
struct MerchantData::Draws {
  // Members are initialised in the order of their declaration, so Any must be declared first: it
  // supplies the seeds of the other two.
  explicit Draws(int seed) : Any(seed), Appearance(Any.Next()), Order(Any.Next()) {}
  RandomStream Any, Appearance, Order;
};

void MerchantItemToSellPerPlayerLevel::Describe(Fields& f) {
  f("playerLevel", PlayerLevel);
  f("itemsToSell", ItemsToSell);
}

void MerchantData::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("regenerateEach", _regenerateEach);
  f("randomItemsCount", _randomItemsCount);
  f("maxRandomCount", _maxRandomCount);
  f("itemsPerLevel", _itemsPerLevel);
  f("addCraftingSchemasToSell", _addCraftingSchemasToSell);
  f("dropSet", _dropSet);
  f("dropSetPrice", _dropSetPrice);
  f("dropSetMaxCount", _dropSetMaxCount);
}

void MerchantData::Validate(Checker& check) const {
  check.Expect(!_dropSet || _dropSetPrice.Amount > 0, "gives the pieces of its dropSet away");
}

DateTime MerchantData::NextRegenerateAt() const { return Restock::NextAt(_guid, _regenerateEach); }
TimeSpan MerchantData::TimeUntilUpdate() const { return NextRegenerateAt() - Facade::DateTimeProvider->UtcNow(); }

DailyCounter& MerchantData::Refreshes() const {
  return Facade::Storage->CurrentCharacterStorage().Progress.MerchantStates[_guid].Refreshes;
}

// Setting the time of the last restock to the earliest date makes a new one due. ItemsToSell is
// then called for that restock, and its result is dropped.
void MerchantData::ForceRefresh() {
  Facade::Storage->CurrentCharacterStorage().Progress.MerchantStates[_guid].RegeneratedAt = DateTime::Min();
  ItemsToSell();
}

MerchantData::Offers MerchantData::ItemsToSell() const {
  const MerchantState& state = Restock::IfDue(_guid, _regenerateEach);
  // Uses the level saved in the state, not the hero's current one, so a level gained doesn't by
  // itself swap the list.
  const Entries* entries = EntriesFor(state.PlayerLevel);
  if (!entries) return {};

  Draws draws(state.Seed);
  Offers stock = MainOffers(*entries, draws);
  if (_addCraftingSchemasToSell) std::ranges::move(SchemaOffers(*entries, draws), std::back_inserter(stock));
  std::ranges::move(DropSetOffers(), std::back_inserter(stock));
  std::erase_if(stock, [](auto& offer) { return offer->SoldOutBeforeLastRestock(); });
  return stock;
}

// The last list whose level isn't above the player's wins, so the lists must be in ascending
// order. With lists for 1, 10 and 20, level 15 gets the one for 10. A level below all of them gets
// the first list.
const MerchantData::Entries* MerchantData::EntriesFor(int playerLevel) const {
  if (_itemsPerLevel.empty()) return nullptr;
  const MerchantItemToSellPerPlayerLevel* chosen = &_itemsPerLevel.front();
  for (auto& list : _itemsPerLevel)
    if (list.PlayerLevel <= playerLevel) chosen = &list;
  return &chosen->ItemsToSell;
}

MerchantData::Entries MerchantData::Appearing(const Entries& entries, Draws& draws) const {
  // A merchant without random stock shows the whole list and takes no draws here.
  if (!_randomItemsCount) return entries;
  Entries appearing;
  for (auto& entry : entries)
    if (draws.Appearance.Real() > 0.5) appearing.push_back(entry);
  return appearing;
}

// Shuffles by giving each offer a random key and sorting by it. Stock that isn't random keeps the
// order of its list.
void MerchantData::Arrange(Offers& offers, Draws& draws) const {
  if (!_randomItemsCount) return;
  std::vector<std::pair<int, Ptr<MerchantItemToSellAsInventoryItem>>> keyed;
  for (auto& offer : offers) keyed.emplace_back(draws.Order.Next(), offer);
  std::ranges::stable_sort(keyed, {}, [](auto& pair) { return pair.first; });
  std::ranges::transform(keyed, offers.begin(), [](auto& pair) { return pair.second; });
}

MerchantData::Offers MerchantData::MainOffers(const Entries& entries, Draws& draws) const {
  Offers offers;
  for (auto& entry : Appearing(entries, draws)) {
    auto offer = Make<MerchantItemToSellAsInventoryItem>(entry, _guid, false);
    // Modifiers are rolled before the shuffle and the cut, so offers that are cut have used up
    // draws as well.
    if (offer->Data<EquipmentData>()) entry.Item->TryApplyModifiersTo(*offer, &draws.Any, {}, ModifierRating::Negative);
    offers.push_back(std::move(offer));
  }
  Arrange(offers, draws);
  // The min lets resize only shorten: 6 offers with a maximum of 4 become 4, while 3 stay 3. A
  // negative maximum counts as 0.
  if (_randomItemsCount) offers.resize(std::min(offers.size(), size_t(std::max(_maxRandomCount, 0))));
  return offers;
}

// Searches all items for a schema whose result has this GUID, and takes the first one found.
static Ptr<CraftingSchemaData> FirstSchemaOf(const ItemData& item) {
  for (auto& candidate : Facade::Items)
    if (auto schema = candidate.As<CraftingSchemaData>(); schema && schema->Result()->Guid() == item.Guid())
      return schema;
  return nullptr;
}

MerchantData::Offers MerchantData::SchemaOffers(const Entries& entries, Draws& draws) const {
  constexpr float TimesItsResult = 3;
  // About half of the restocks bring no schemas at all.
  if (draws.Any.Real() > 0.5) return {};
  const auto most = size_t(draws.Any.Int(1, 3));

  Offers offers;
  // Appearing draws anew here, so a schema can be on sale while the item it makes is not. The
  // entry is a copy: swapping its item and price leaves the configured list alone. An item priced
  // 40 gives a schema for 120.
  for (MerchantItemToSell entry : Appearing(entries, draws))
    if (const auto schema = FirstSchemaOf(*entry.Item)) {
      entry.Item = schema;
      entry.Price = entry.Price * TimesItsResult;
      offers.push_back(Make<MerchantItemToSellAsInventoryItem>(entry, _guid, true));
    }
  // Shuffled before the cut, so that the schemas kept aren't just the first ones of the list.
  Arrange(offers, draws);
  offers.resize(std::min(offers.size(), most));
  return offers;
}

MerchantData::Offers MerchantData::DropSetOffers() const {
  // The merchant's GUID is the key for taking a piece. Without a drop set, or when it yields
  // nothing, no offer is added.
  const auto item = _dropSet ? _dropSet->TryTake(_guid.ToString()) : nullptr;
  if (!item) return {};
  const MerchantItemToSell entry{item->Guid(), item, _dropSetMaxCount, _dropSetPrice};
  return {Make<MerchantItemToSellAsInventoryItem>(entry, _guid, true)};
}
