/*
 * Describes the fields of the guard assets and finds the entry that applies to a place. The names
 * given to the fields are the keys of the stored data, so a renamed key no longer matches existing
 * assets. For loads the shared asset and picks a location by its prefix.
 */
#include "game/economy/order_spots/merchant_order_guards_data.hpp"

#include "engine/assets/assets.hpp"
#include "engine/data/types.hpp"
#include "game/dungeons/logic/rooms/order_chest_guards.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"

REGISTER_TYPE(MerchantOrderGuardSettings);
REGISTER_TYPE(MerchantOrderGuardsData);

void MerchantOrderGuardSettings::Describe(Fields& f) {
  f("chance", Chance);
  f("minGuards", MinGuards);
  f("maxGuards", MaxGuards);
  f("guardRadius", GuardRadius);
  f("enemySearchRadius", EnemySearchRadius);
  f("playerLevelShare", PlayerLevelShare);
  f("presetStepLevels", PresetStepLevels);
  f("camp", Camp);
  f("campChance", CampChance);
  f("clutter", Clutter);
  f("clutterChance", ClutterChance);
  f("markChest", MarkChest);
}

void MerchantOrderGuardsData::GuardEnemy::Describe(Fields& f) {
  f("template", EnemyTemplate, Fill::Required);
  f("scale", Scale);
  f("level", Level);
  f("presets", Presets);
  f("overrides", Overrides);
  f("weight", Weight);
  f("sources", Sources);
}

void MerchantOrderGuardsData::Location::Describe(Fields& f) {
  f("prefix", LocationPrefix, Fill::Required);
  f("settings", Settings, Fill::Required);
  f("enemies", Enemies);
}

void MerchantOrderGuardsData::Describe(Fields& f) { f("locations", _locations); }

const MerchantOrderGuardsData::Location* MerchantOrderGuardsData::For(std::string_view locationName) {
  const std::string address = "merchant-order-guards";
  const auto data = Assets::Load<MerchantOrderGuardsData>(address).Result();
  std::vector<std::string> prefixes;
  // The prefixes keep the order of the locations, so the index that is found fits both lists.
  for (auto& location : data->_locations) prefixes.push_back(location.LocationPrefix);
  const int found = OrderChestGuards::MatchPrefix(prefixes, locationName);
  // The pointer leads into the loaded asset, so it must not outlive it. A negative index means
  // that no prefix fits.
  return found < 0 ? nullptr : &data->_locations[size_t(found)];
}
