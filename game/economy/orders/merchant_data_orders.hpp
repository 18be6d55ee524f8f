// A merchant's board: the things that he asks for today. Each day brings new ones.
#pragma once
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/core/random.hpp"
#include "game/economy/merchants/merchant_refresh_source.hpp"
#include "game/economy/orders/order_recipe.hpp"

class DropSetting;
class MerchantOrder;
struct MerchantOrdersState;

// Orders aren't saved. They are made anew each time, and the same, from the seed of the day and from how often each
// slot was rerolled.
class MerchantDataOrders : public Asset, public IMerchantRefreshSource {
 public:
  using Orders = std::vector<Ptr<MerchantOrder>>;

  const ::Guid& Guid() const { return _guid; }
  int MinPlayerLevel() const { return _minPlayerLevel; }  // from which on the merchant trusts the hero with orders
  const std::string& MerchantLocationOnMap() const { return _merchantLocationOnMap; }
  std::span<const std::string> OrderLocationsOnMap() const { return _orderLocationsOnMap; }

  // Calls during a running gathering share its result or its exception.
  Task<Orders> GatherOrders();
  MerchantOrdersState& MerchantCache() const;

  bool CanReroll(const MerchantOrder& order) const;
  void RerollSlot(const MerchantOrder& order);
  DailyCounter& Rerolls() const;  // the caller that sells a reroll must count it

  int Day() const;  // the day of the orders, as 20260304
  DateTime NextRegenerateAt() const;
  TimeSpan TimeUntilUpdate() const override;
  DailyCounter& Refreshes() const override;
  std::string_view AnalyticsName() const override { return "Orders"; }
  void ForceRefresh() override;  // renews all slots except those whose order was accepted

  // Leaves at most two orders that can be searched for, so that the hero isn't sent everywhere at once. The others can
  // only be fulfilled from his bag.
  static void ConstraintOrdersCountThatCanBeAccepted(int seed, std::span<const Ptr<MerchantOrder>> orders);

  void Describe(Fields& f) override;

 protected:
  virtual std::vector<OrderRecipe> SlotRecipes() const = 0;  // one for each slot

 private:
  Task<Orders> GenerateOrders();
  void BeginDayIfDue();
  RandomStream SlotRandom(const MerchantOrder& order) const;

  ::Guid _guid;
  Ptr<DropSetting> _itemsGenerationSettings;
  int _minPlayerLevel = 10;
  std::string _merchantLocationOnMap;
  std::vector<std::string> _orderLocationsOnMap;
  Task<Orders> _gathering;
};
