#include "game/save/slots/storage_progress_estimate.hpp"

#include "game/core/items_container.hpp"
#include "game/save/schema/cloud_services.hpp"
#include "game/save/slots/save_version.hpp"

namespace {
CloudServices& ServicesOf(const PropertiesContainer& tree) {
  if (auto* services = SaveVersion::ServicesOf(tree)) return *services;
  throw std::invalid_argument("not the tree of a save slot");
}

bool IsEffectivelyEmpty(const PropertiesContainer& tree) {
  const CloudServices& services = ServicesOf(tree);
  if (services.ETag != 0 || services.TotalPlayedTime.Value() > TimeSpan()) return false;
  for (auto& items : tree.Query<ItemsContainer<>>())
    if (items.IsAutoExpand() && items.AllItems().Count() > 0) return false;
  return true;
}
}  // namespace

TimeSpan StorageProgressEstimate::GetTotalPlayTime(const PropertiesContainer& storage) {
  return ServicesOf(storage).TotalPlayedTime;
}

void StorageProgressEstimate::CacheTotalPlayTime(PropertiesContainer& storage, TimeSpan totalPlayTime) {
  ServicesOf(storage).TotalPlayedTime = totalPlayTime;
}

ChosenStorageResult StorageProgressEstimate::ChooseStorage(const PropertiesContainer& localStorage,
                                                           const PropertiesContainer& cloudStorage) {
  auto rank = [](const PropertiesContainer& tree) {
    return std::tuple(!IsEffectivelyEmpty(tree), ServicesOf(tree).ETag.Value(), GetTotalPlayTime(tree));
  };
  return rank(cloudStorage) > rank(localStorage) ? ChosenStorageResult::Cloud : ChosenStorageResult::Local;
}
