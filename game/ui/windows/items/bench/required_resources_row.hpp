// Shows the materials that a piece of work needs: a cell for each, with how many the hero has and how many he needs.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/items/reward.hpp"

class UIInventoryItem;

// Its look is the preset "required-resources".
class RequiredResourcesRow : public Component {
 public:
  void Show(std::vector<ResourceCount> required);
  bool CheckOrShake();  // whether the hero has all; the cells of what he lacks shake
  void Describe(Fields& f) override { f("cell", _cellTemplate, Fill::Required); }

 private:
  Ref<UIInventoryItem> _cellTemplate;  // inactive
  std::vector<ResourceCount> _required;
  std::vector<Ref<UIInventoryItem>> _cells;  // one for each of _required
};
