// Makes one of many: other see-through things are drawn behind all that lies below it or before it, never in between.
#pragma once
#include "engine/render/renderer.hpp"

// It draws nothing itself; its order and place stand for those of the renderers below it. Among themselves they keep
// their own, as far as their materials share a queue.
class SortingGroup : public Renderer {
 public:
  static const SortingGroup* Of(const Renderer& renderer);  // the nearest above; none if it is sorted by itself
  uint32_t Number() const { return _number; }

  void OnEnabled() override { ++s_enabled; }
  void OnDisabled() override { --s_enabled; }
  Bounds LocalBounds() const override { return {}; }
  void Collect(SceneItems&) override {}

 private:
  static inline uint32_t s_made = 0, s_enabled = 0;
  const uint32_t _number = ++s_made;
};
