// The named regions on the map. One is shown once ground that the hero has explored touches it.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/scene_object.hpp"

class UIMapRegion;
class Window_Map;

class MapRegionLayer : public Component {
 public:
  Task<> InitializeFoundRegionsAsync();  // looks at one that isn't found yet in each frame

  // Of the smallest region there; none if there is none, or that one isn't found.
  std::optional<LocString> FoundRegionNameAt(Vec3 worldPosition) const;

  void Describe(Fields& f) override;

 private:
  bool TouchesExploredGround(const UIMapRegion& region, std::span<const Vec2Int> cells) const;

  Ref<Window_Map> _map;
  Ref<Transform> _regionsCanvasGroup;
  Ref<UIMapRegion> _regionTemplate;
  std::vector<Ref<UIMapRegion>> _regions;
};
