/*
 * Turns the recipes of a board into the orders of the day. GatherOrders runs GenerateOrders, which
 * first starts a new day in the save if one is due, then makes one order for each recipe with the
 * dice of its slot, and at last takes the hidden item from orders beyond the limit. RerollSlot and
 * ForceRefresh change no order that was already handed out: they raise the seed of a slot in the
 * save and drop the gathering, so that the next call of GatherOrders shows the change.
 */
#include "game/economy/orders/merchant_data_orders.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "game/dungeons/logic/hash64.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/drops/drop_setting.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

REGISTER_TYPE(MerchantDataOrders);

void MerchantDataOrders::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("itemsGenerationSettings", _itemsGenerationSettings, Fill::Required);
  f("minPlayerLevel", _minPlayerLevel);
  f("merchantLocationOnMap", _merchantLocationOnMap);
  f("orderLocationsOnMap", _orderLocationsOnMap);
}

MerchantOrdersState& MerchantDataOrders::MerchantCache() const {
  // Looked up at each call and not kept, so that it belongs to the character who is played now.
  return Facade::Storage->CurrentCharacterStorage().Progress.MerchantOrdersStates[_guid];
}

// Days change at midnight: a board made on the 4th at 18:30 is due on the 5th at 0:00.
DateTime MerchantDataOrders::NextRegenerateAt() const { return MerchantCache().LastUpdatedAd->Date().AddDays(1); }
int MerchantDataOrders::Day() const { return DailyCounter::DayStamp(MerchantCache().LastUpdatedAd); }
TimeSpan MerchantDataOrders::TimeUntilUpdate() const { return NextRegenerateAt() - Facade::DateTimeProvider->Now(); }
DailyCounter& MerchantDataOrders::Refreshes() const { return MerchantCache().Refreshes; }
DailyCounter& MerchantDataOrders::Rerolls() const { return MerchantCache().Rerolls; }

// Making the board

Task<MerchantDataOrders::Orders> MerchantDataOrders::GatherOrders() {
  // Only a gathering that still runs and belongs to today is shared. A finished one is made again,
  // since slots may have changed in the save.
  const bool isOfToday = TimeUntilUpdate() > TimeSpan();
  if (!isOfToday || _gathering.State() != TaskState::Running) _gathering = GenerateOrders();
  return _gathering;
}

Task<MerchantDataOrders::Orders> MerchantDataOrders::GenerateOrders() {
  constexpr int MostLevel = 5;
  // Must come first: it sets the seed that is read next, and it clears the slots that each new
  // order points to.
  BeginDayIfDue();
  const int seed = MerchantCache().Seed;
  const std::vector<OrderRecipe> recipes = SlotRecipes();
  Orders orders;
  for (const OrderRecipe& recipe : recipes) {
    const auto order = Make<MerchantOrder>(*this, int(orders.size()));
    // The drop, the level and Fill draw from this one stream in this order. Another order, or one
    // more draw in between, changes the orders that a seed gives.
    const auto random = Make<SharedRandom>(SlotRandom(*order));
    if (recipe.Kind != OrderRecipe::Resource) {
      const auto drops = co_await _itemsGenerationSettings->GenerateDrop(
          {.AvailableItems = recipe.Pool, .Count = 1, .IgnoreCategorySize = true}, random);
      if (!drops.empty()) {
        order->GeneratedItem = drops.front();
        // Level() is dereferenced next, so level support must be on by then.
        order->GeneratedItem->EnableLevelSupport();
        *order->GeneratedItem->Level() = random->Int(1, MostLevel + 1);
      }
    }
    recipe.Fill(*order, *random);
    if (!recipe.HidesItem) order->GeneratedItem = nullptr;
    orders.push_back(order);
  }

  // Needs the orders of all slots, and goes before the tags, so that only items that stay are
  // marked.
  ConstraintOrdersCountThatCanBeAccepted(seed, orders);
  for (auto& order : orders)
    if (order->GeneratedItem) {
      order->GeneratedItem->SetTag(InventoryItemTags::QuestGuid, order->QuestCombinedGuid());
      order->GeneratedItem->SetTag(InventoryItemTags::MerchantOrderGuid, order->OrderGuid);
    }
  co_return orders;
}

void MerchantDataOrders::BeginDayIfDue() {
  MerchantOrdersState& state = MerchantCache();
  const DateTime now = Facade::DateTimeProvider->Now();
  // Compares with >=, so a clock that was set back starts no new day.
  if (state.LastUpdatedAd->Date() >= now.Date()) return;
  // Must be set before the seed is made, because Day() reads it.
  state.LastUpdatedAd = now;
  state.ClearItems();
  // The hash of the guid gives boards different seeds on the same day.
  state.Seed = Day() ^ int32_t(Hash64::Fnv1a(_guid.ToString()));
}

// Each slot has dice of its own, so that rerolling one leaves the others as they are.
RandomStream MerchantDataOrders::SlotRandom(const MerchantOrder& order) const {
  // Unsigned, so that an overflow wraps instead of being undefined. A daily seed of 100, slot 2
  // and one reroll give (100 * 31 + 2) * 31 + 1 = 96163.
  const auto slot = uint32_t(std::stoi(order.OrderGuid)), daily = uint32_t(MerchantCache().Seed.Value());
  return RandomStream(int32_t((daily * 31 + slot) * 31 + uint32_t(order.Cache->RerollSeed.Value())));
}

void MerchantDataOrders::ConstraintOrdersCountThatCanBeAccepted(int seed, std::span<const Ptr<MerchantOrder>> orders) {
  constexpr int OrdersPerSearch = 4, MostSearches = 2;
  // Accepted orders use up the limit but never lose their item. Of nine orders with an item, one
  // of them accepted, the limit of 2 leaves room for one more, and the other seven lose theirs.
  const auto isHeld = [](auto& order) { return order->CanAccept() && order->IsAccepted(); };
  const auto hidden = std::ranges::count_if(orders, [](auto& order) { return order->CanAccept(); });
  const int limit = hidden > OrdersPerSearch ? MostSearches : 1;

  RandomStream random(seed);
  std::vector<std::pair<int, MerchantOrder*>> shuffled;
  // Every order draws a key, even one without an item, so that the key of a slot doesn't depend on
  // what the others hold.
  for (auto& order : orders) shuffled.emplace_back(random.Next(), order.Get());
  std::ranges::stable_sort(shuffled, {}, [](auto& pair) { return pair.first; });

  auto count = int(std::ranges::count_if(orders, isHeld));
  for (auto& [key, order] : shuffled) {
    if (!order->CanAccept() || order->IsAccepted()) continue;
    if (count < limit)
      ++count;
    else
      order->GeneratedItem = nullptr;
  }
}

// Replacing orders

bool MerchantDataOrders::CanReroll(const MerchantOrder& order) const {
  // IsCompleted is true without a Cache, so the test before the last one also guards its
  // dereference.
  return !order.IsAccepted() && !order.IsCompleted() && !order.Cache->Rerolled;
}

static void Renew(MerchantOrderState& slot, bool wasRerolled) {
  slot.RerollSeed += 1;
  slot.Rerolled = wasRerolled;
  slot.Completed = false;
  slot.SoldCount = 0;
}

void MerchantDataOrders::RerollSlot(const MerchantOrder& order) {
  if (order.Cache) Renew(*order.Cache, true);
  _gathering = {};  // a gathering that is still running may make the old order
}

void MerchantDataOrders::ForceRefresh() {
  // Clears Rerolled as well, so each renewed slot can be rerolled once more.
  for (auto& slot : MerchantCache().Items())
    if (!slot.IsAccepted) Renew(slot, false);
  _gathering = {};
}
