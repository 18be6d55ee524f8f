// Marks the reference point of the map in the world. It lies in a scene that is loaded whenever the open world is.
#pragma once
#include "engine/scene/component.hpp"

class MapIndicatorsAnchor : public Component {
 public:
  static inline Ref<MapIndicatorsAnchor> Instance;  // the one that was created last

  void OnCreated() override { Instance = this; }
};
