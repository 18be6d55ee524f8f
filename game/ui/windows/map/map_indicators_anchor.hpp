// Marks the point of the world from which the map measures. It stands in a scene that is always loaded.
#pragma once
#include "engine/scene/component.hpp"

class MapIndicatorsAnchor : public Component {
 public:
  static inline Ref<MapIndicatorsAnchor> Instance;  // the one that was created last

  void OnCreated() override { Instance = this; }
};
