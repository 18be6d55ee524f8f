/*
 * Finds the group a renderer is sorted with; while no group is enabled, it skips the search.
 */
#include "engine/render/sorting_group.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(SortingGroup);

const SortingGroup* SortingGroup::Of(const Renderer& renderer) {
  if (s_enabled == 0) return nullptr;
  const auto group = renderer.FindAbove<SortingGroup>();
  // A nearest group that isn't running gives null, even if one further up runs.
  return group && group->Running() ? group.Get() : nullptr;
}
