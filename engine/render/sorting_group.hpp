// Sorts the transparent renderers on and below its object as one. If all materials have the same queue, others are
// drawn behind or over all of them, never between.
#pragma once
#include "engine/render/renderer.hpp"

// It draws nothing itself. Among other renderers, those of the group are sorted by the group's SortingOrder and place.
// Within the group they are sorted by their own, if their materials have the same queue.
class SortingGroup : public Renderer {
 public:
  static const SortingGroup* Of(const Renderer& renderer);  // the nearest from its object up, or null
  uint32_t Number() const { return _number; }

  void OnEnabled() override { ++s_enabled; }
  void OnDisabled() override { --s_enabled; }
  Bounds LocalBounds() const override { return {}; }
  void Collect(SceneItems&) override {}

 private:
  static inline uint32_t s_made = 0, s_enabled = 0;
  const uint32_t _number = ++s_made;
};
