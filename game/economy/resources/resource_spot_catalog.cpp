#include "game/economy/resources/resource_spot_catalog.hpp"

#include "engine/core/start_up.hpp"
#include "game/services/direct_asset_loader.hpp"

REGISTER_TYPE(ResourceSpotCatalog);
START_UP(ResetStatics, &ResourceSpotCatalog::ResetStatics);

namespace {
Task<Ptr<ResourceSpotCatalog>> sharedLoad;

Task<Ptr<ResourceSpotCatalog>> LoadCatalog() {
  const auto catalog =
      co_await DirectAssetLoader::LoadAssetAsync<ResourceSpotCatalog>(std::string(ResourceSpotCatalog::Address));
  if (!catalog) Log::Warning("ResourceSpotCatalog did not load: every resource spot decides its cycles alone");
  co_return catalog;
}
}  // namespace

Task<Ptr<ResourceSpotCatalog>> ResourceSpotCatalog::LoadAsync() {
  if (!sharedLoad) sharedLoad = LoadCatalog();
  return sharedLoad;
}

void ResourceSpotCatalog::ResetStatics() { sharedLoad = {}; }

std::optional<std::string> ResourceSpotCatalog::PoolKeyOf(const ResourceObjectSpawnerData& settings) const {
  for (auto& pool : _pools)
    if (pool.Settings.Get() == &settings) return pool.Key;
  return std::nullopt;
}

ResourceCycle::Pool ResourceSpotCatalog::PoolOf(const std::string& key) const {
  const auto found = _spotsByPool.find(key);
  return found == _spotsByPool.end() ? ResourceCycle::Pool() : found->second.Guids;
}

std::span<const ResourceSpot> ResourceSpotCatalog::SpotsOf(const std::string& key) const {
  const auto found = _spotsByPool.find(key);
  return found == _spotsByPool.end() ? std::span<const ResourceSpot>() : found->second.Spots;
}

std::vector<const ResourceSpotPool*> ResourceSpotCatalog::PoolsGiving(const Guid& item) const {
  std::vector<const ResourceSpotPool*> giving;
  for (auto& pool : _pools)
    if (pool.Item == item) giving.push_back(&pool);
  return giving;
}

void ResourceSpotCatalog::OnLoaded() {
  _spotsByPool.clear();
  for (auto& spot : _spots) {
    Members& members = _spotsByPool[spot.PoolKey];
    members.Guids.push_back(spot.Guid);
    members.Spots.push_back(spot);
  }
}

void ResourceSpotCatalog::Describe(Fields& f) {
  f("pools", _pools);
  f("spots", _spots);
}

void ResourceSpot::Describe(Fields& f) {
  f("guid", Guid);
  f("poolKey", PoolKey);
  f("scene", Scene);
  f("position", Position);
}

void ResourceSpotPool::Describe(Fields& f) {
  f("key", Key);
  f("name", Name);
  f("settings", Settings);
  Timing.Describe(f);
  f("item", Item);
  f("itemName", ItemName);
}
