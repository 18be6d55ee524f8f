// Nobody can turn gold into more gold by buying, forging, enhancing, selling and fulfilling orders.
#include <limits>

#include "game/combat/weapons/weapon_data.hpp"
#include "game/economy/merchants/donate_panel_shop_data.hpp"
#include "game/economy/merchants/merchant_data.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/crafting/enhancement_ore_data.hpp"
#include "game/items/drops/bonus_drops.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
class MoneyLoops : public ItemTest {
 public:
  using Offer = Ptr<MerchantItemToSellAsInventoryItem>;

  void HaveLevel(int level) {
    auto& hero = HeroSave().Progress.Player.Level;
    hero.Experience = hero.CalculateExperience(level);
  }

  // All that is for sale for gold at the hero's level, over several restocks.
  std::vector<Offer> Wares() {
    constexpr int Restocks = 8;
    std::vector<Offer> wares;
    const auto add = [&](const auto& stock) {
      for (auto& offer : stock)
        if (offer->Price()->Currency == CurrencyType::Gold && !offer->AdWatchesPrice) wares.push_back(offer);
    };
    for (const char* name :
         {"Kleia", "Akmon", "Pyrrhos", "Agrios", "Psamtik", "Melite", "Phlion", "Tychon", "Deimachos"})
      for (int restock = 0; restock < Restocks; ++restock) {
        const auto stall = Load<MerchantData>(fmt::format("Merchant-{}", name));
        stall->ForceRefresh();
        add(stall->ItemsToSell());
      }
    for (const char* name : {"Resources", "Alchemy"})
      add(Load<DonatePanelShopData>(fmt::format("DonatePanelShopData-{}", name))->ItemsToSell());
    return wares;
  }

  static double PerUnit(const MerchantItemToSellAsInventoryItem& ware) {
    return double(ware.Price()->Amount) / ware.MerchantItemToSell().CountPerPurchase;
  }

  // The highest price that the hero can count on for the piece: from a merchant, or for one of the plain orders that
  // hang on the boards every day. Rarer ones may pay more for a while.
  int Brings(IInventoryItem& piece, int pieceLevel = 1) {
    constexpr int PlainOrdersAdd = 1200;
    const auto board = Load<MerchantDataOrders>("MerchantOrders-Akmon");  // no board opens at a lower level
    const bool isOrdered =
        piece.Data<EquipmentData>() && HeroSave().Progress.Player.Level.Level() >= board->MinPlayerLevel();
    if (!isOrdered) return piece.BasePriceToSell();
    const auto order = Make<MerchantOrder>(*board, 0);
    order->ItemCategory = piece.ItemCategory();
    order->MinimumLevel = pieceLevel;
    order->AdditionalPrice = PlainOrdersAdd;
    if (const auto weapon = piece.Data<WeaponData>(); weapon && piece.ItemCategory().IsNot(ItemCategory::Shield))
      order->Damages = {DamageType::Physical};
    return order->GetPrice(&piece);
  }
};

// Boards take no equipment that was bought at a stall, so only the prices that merchants pay matter here.
TEST_F(MoneyLoops, NothingIsForSaleForLessThanMerchantsPay) {
  for (int level : {3, 7, 8, 9, 12, 16, 22, 30}) {
    HaveLevel(level);
    for (auto& ware : Wares())
      EXPECT_GT(PerUnit(*ware), ware->BasePriceToSell()) << ware->Data()->AssetName() << " at level " << level;
  }
}

// The hero may also get materials by buying pieces and taking them apart. That gives at most half of what their repair
// takes, rounded up.
TEST_F(MoneyLoops, ForgingOfBoughtThingsCostsMoreThanItBrings) {
  for (int level : {3, 7, 8, 16, 30}) {
    HaveLevel(level);
    std::map<std::string, double> prices;
    const auto priceOf = [&](const ItemData& thing) -> double& {
      return prices.try_emplace(thing.AssetName(), std::numeric_limits<double>::infinity()).first->second;
    };
    const auto offer = [&](const ItemData& thing, double price) { priceOf(thing) = std::min(priceOf(thing), price); };
    for (auto& ware : Wares()) {
      offer(*ware->Data(), PerUnit(*ware));
      if (const auto piece = ware->Data<EquipmentData>())
        for (auto& [resource, count] : piece->RepairResources()) offer(*resource, PerUnit(*ware) / ((count + 1) / 2));
    }

    for (auto& schema : BonusDrops::All<CraftingSchemaData>()) {
      if (!schema->Result().As<EquipmentData>()) continue;
      const auto known = Facade::RewardsReceiver->ReceiveItemRandomized(*schema, schema->MaxResearchProgress());
      double cost = schema->Price().Amount;
      for (auto& [resource, count] : schema->GetRequiredResources(*known)) cost += count * priceOf(*resource);
      int most = 0;
      for (int faultless = 0; faultless < 20; ++faultless) {
        const auto piece = Facade::RewardsReceiver->ReceiveItemRandomized(*schema->Result());
        schema->SetupCraftingGrade(*known, *piece, 1, nullptr);
        most = std::max(most, Brings(*piece));
      }
      EXPECT_GT(cost, most) << schema->Result()->AssetName() << " at level " << level;
    }
  }
}

// At the bench each point of experience costs a gold piece, and the price of the ore that gives it.
TEST_F(MoneyLoops, EnhancingCostsMoreThanItBrings) {
  HaveLevel(30);
  double price = std::numeric_limits<double>::infinity();
  for (auto& ware : Wares())
    if (const auto ore = ware->Data<EnhancementOreData>())
      price = std::min(price, 1 + PerUnit(*ware) / ore->Experience());
  for (const char* name : {"Item-Xiphos", "Item-Labrys", "Item-Hoplon", "Item-StormKopis", "Item-MyrmidonCuirass"}) {
    const auto piece = Own(Item(name));
    const int before = Brings(*piece);
    for (int level = 2; level <= 10; ++level) {
      const int experience = piece->ExperienceLevel()->CalculateExperience(level);
      piece->ExperienceLevel()->Experience = experience;
      constexpr int HighestWanted = 5;
      EXPECT_GT(experience * price, Brings(*piece, std::min(level, HighestWanted)) - before) << name << " to " << level;
    }
  }
}

// The hero may also bring the herbs one by one: the merchant's pay is rounded up each time.
TEST_F(MoneyLoops, HerbsForAnOrderCostMoreThanItBrings) {
  HaveLevel(30);
  const auto wares = Wares();
  for (auto& order : Finish(Load<MerchantDataOrders>("MerchantOrders-Kleia")->GatherOrders()))
    for (int left = order->RequiredCount.value_or(0); left > 0; --left) {
      order->Cache->SoldCount = *order->RequiredCount - left;
      for (auto& ware : wares)
        if (ware->Data() == order->ItemData)
          EXPECT_GT(PerUnit(*ware) * left, order->GetPrice(nullptr)) << left << ' ' << order->ItemData->AssetName();
    }
}
}  // namespace
