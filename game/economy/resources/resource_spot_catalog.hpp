// All resource spots of the world, by pools: a spot has to know its whole pool, even in scenes that aren't loaded.
#pragma once
#include <optional>
#include <unordered_map>

#include "game/economy/resources/resource_object_spawner.hpp"

struct ResourceSpot {
  ::Guid Guid;  // of its spawner
  std::string PoolKey, Scene;
  Vec3 Position;
  void Describe(Fields& f);
};

struct ResourceSpotPool {
  std::string Key, Name;
  Ptr<ResourceObjectSpawnerData> Settings;
  ResourceTiming Timing;
  Guid Item;  // that its spots give
  std::string ItemName;

  ::ResourceCycleSettings ResourceCycleSettings() const { return Timing.ResourceCycleSettings(); }
  void Describe(Fields& f);
};

// Its file is written from the scenes by `content_check --write-guids`, and the check fails while it is stale.
class ResourceSpotCatalog : public Asset {
 public:
  static constexpr std::string_view Address = "ResourceSpotCatalog";

  static Task<Ptr<ResourceSpotCatalog>> LoadAsync();  // loaded once for all callers; null if it is missing
  static void ResetStatics();

  const std::vector<ResourceSpotPool>& Pools() const { return _pools; }
  const std::vector<ResourceSpot>& Spots() const { return _spots; }
  std::optional<std::string> PoolKeyOf(const ResourceObjectSpawnerData& settings) const;
  ResourceCycle::Pool PoolOf(const std::string& key) const;  // these two are empty for a key that no spot has
  std::span<const ResourceSpot> SpotsOf(const std::string& key) const;
  std::vector<const ResourceSpotPool*> PoolsGiving(const Guid& item) const;

  void OnLoaded() override;
  void Describe(Fields& f) override;

 private:
  struct Members {
    std::vector<Guid> Guids;
    std::vector<ResourceSpot> Spots;
  };

  std::vector<ResourceSpotPool> _pools;
  std::vector<ResourceSpot> _spots;
  std::unordered_map<std::string, Members> _spotsByPool;  // only for look-ups, never iterated
};
