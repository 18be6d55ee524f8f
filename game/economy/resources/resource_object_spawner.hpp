// A spot where the hero can harvest a material, which comes back in cycles.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/scene/component.hpp"
#include "game/core/ranged_float.hpp"
#include "game/core/serialized_time_span.hpp"
#include "game/economy/resources/resource_cycle.hpp"

class ResourceSpotCatalog;
struct TimerObjectState;

// How often a resource comes back, and at how many of its spots.
struct ResourceTiming {
  SerializedTimeSpan CycleDuration = TimeSpan(12, 0, 0), RestDuration = TimeSpan(6, 0, 0);
  RangedFloat CountFactor{0.75f, 1.5f};

  ::ResourceCycleSettings ResourceCycleSettings() const;
  void Describe(Fields& f);
};

struct ResourceLooks {
  AssetRef<::Template> Template, InactiveTemplate;  // InactiveTemplate: while there is nothing to get
  void Describe(Fields& f);
};

// Shared by the spots of one kind, which form a pool.
class ResourceObjectSpawnerData : public Asset {
 public:
  ResourceLooks Looks;
  ResourceTiming Timing;
  void Describe(Fields& f) override;
};

// It decides once, when its scene is loaded, whether it is stocked. A harvested resource removes itself.
class ResourceObjectSpawner : public Component {
 public:
  const ::Guid& Guid() const { return _guid; }
  Ref<ResourceObjectSpawnerData> Settings() const { return _settings; }
  // These return what the settings have. Without settings, or if those lack a template, they return the spawner's own.
  const ResourceTiming& Timing() const { return _settings ? _settings->Timing : _timing; }
  const AssetRef<::Template>& Template() const;
  const AssetRef<::Template>& InactiveTemplate() const;

  TimerObjectState& State() const;
  std::string PoolKeyOf(Ref<ResourceSpotCatalog> catalog) const;
  void Harvest();

  void OnFirstFrame() override { ShowAsync().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> ShowAsync();
  Task<Ref<SceneObject>> SpawnAsync(AssetRef<::Template> model);
  void WatchHarvest(SceneObject& resource);

  ::Guid _guid;
  Ptr<ResourceObjectSpawnerData> _settings;
  ResourceLooks _looks;
  ResourceTiming _timing;
};
