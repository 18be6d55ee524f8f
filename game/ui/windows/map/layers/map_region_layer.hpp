// The named regions on the map. A region appears once the hero has explored ground that touches it.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/scene_object.hpp"

class UIMapRegion;
class Window_Map;

class MapRegionLayer : public Component {
 public:
  Task<> InitializeFoundRegionsAsync();  // shows the found regions, then checks the others, one in each frame

  // The name of the smallest region there; nullopt if there is none, or if that one isn't found yet.
  std::optional<LocString> FoundRegionNameAt(Vec3 worldPosition) const;

  void Describe(Fields& f) override;

 private:
  bool TouchesExploredGround(const UIMapRegion& region, std::span<const Vec2Int> cells) const;

  Ref<Window_Map> _map;
  Ref<Transform> _regionsCanvasGroup;
  Ref<UIMapRegion> _regionTemplate;
  std::vector<Ref<UIMapRegion>> _regions;
};
