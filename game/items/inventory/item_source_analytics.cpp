#include "game/items/inventory/item_source_analytics.hpp"

#include "engine/platform/platform_host.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
using Analytics = FirebaseAnalyticsProvider;
constexpr std::string_view Legendary = "legendary", Mythic = "mythic", Unique = "unique", FiveStars = "star5";

struct OwnedGear {
  Table<std::string, int> ByStyle, BySource;

  explicit OwnedGear(const EquipmentCollection& records) {
    for (auto& record : records.Items()) {
      const auto data = Facade::Items.Find(record.DataGuid);
      if (!ItemSourceAnalytics::IsTracked(data.Get())) continue;
      ++ByStyle[ItemSourceAnalytics::StyleName(data.Get())];
      ++BySource[ItemSource::KindOf(&record.StringTags)];
    }
  }
};

// Stores today's date before anything is sent, so that a failure isn't repeated.
bool IsFirstSnapshotToday(int hero) {
  const std::string key = fmt::format("{}{}", ItemSourceAnalytics::SnapshotDayKey, hero);
  const DateTime now = DateTime::UtcNow();
  const std::string today = fmt::format("{:04}{:02}{:02}", now.Year(), now.Month(), now.Day());
  if (Facade::Host->Prefs.GetText(key) == today) return false;
  Facade::Host->Prefs.Set(key, today);
  return true;
}

void SendOwned(int hero, OwnedGear inventory, OwnedGear storage) {
  Analytics::Parameters styles{{"hero", hero}, {"hero_level", ItemSourceAnalytics::HeroLevel()}}, sources = styles;
  for (auto style : {Legendary, Mythic, Unique, FiveStars}) {
    styles.emplace_back(fmt::format("inv_{}", style), inventory.ByStyle[style]);
    styles.emplace_back(fmt::format("sto_{}", style), storage.ByStyle[style]);
  }
  for (auto kind : ItemSource::Kinds)
    if (const int owned = inventory.BySource[kind] + storage.BySource[kind]; owned > 0)
      sources.emplace_back(fmt::format("src_{}", kind), owned);
  Analytics::Send("gear_owned", std::move(styles));
  Analytics::Send("gear_owned_src", std::move(sources));
}
}  // namespace

int ItemSourceAnalytics::Stars(const ItemData* data) { return data && data->Rarity() ? data->Stars() : 0; }

std::string_view ItemSourceAnalytics::StyleName(const ItemData* data) {
  if (!data) return {};
  if (const auto& styles = Facade::ItemStylesCollection) {
    if (data->StyleOverride() == styles->Legendary()) return Legendary;
    if (data->StyleOverride() == styles->Mythic()) return Mythic;
    if (data->StyleOverride() == styles->Unique()) return Unique;
  }
  return Stars(data) >= TrackedStars ? FiveStars : std::string_view();
}

bool ItemSourceAnalytics::IsTracked(const ItemData* data) {
  return As<const EquipmentData>(data) && !StyleName(data).empty();
}

int ItemSourceAnalytics::HeroLevel() {
  return Facade::Storage ? Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level() : 0;
}

void ItemSourceAnalytics::Received(const IInventoryItem& item) {
  Guarded([&] {
    const ItemData* data = item.Data().Get();
    if (!IsTracked(data) || !Facade::AnalyticsProvider) return;
    Analytics::Send("gear_received", {{"item", Analytics::Clip(data->AssetName())},
                                      {"style", StyleName(data)},
                                      {"stars", Stars(data)},
                                      {"source", ItemSource::KindOf(item.StringTags())},
                                      {"detail", Analytics::Clip(ItemSource::DetailOf(item.StringTags()))},
                                      {"hero_level", HeroLevel()}});
  });
}

void ItemSourceAnalytics::SendDailySnapshot() {
  if (!Facade::Storage || !Facade::AnalyticsProvider) return;
  Guarded([] {
    const SharedStorage& shared = *Facade::Storage->SharedStorage;
    const int hero = Facade::Storage->SelectedIndex();
    if (!IsFirstSnapshotToday(hero)) return;
    SendOwned(hero, OwnedGear(Facade::Storage->CurrentCharacterStorage().Inventory.Equipment),
              OwnedGear(shared.StorageMaster.Equipment));
  });
}
