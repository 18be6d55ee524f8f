// Shows the rewards that a quest promises, as cells of items.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class UIInventoryItem;
struct Reward;

class UIQuestRewards : public Component {
 public:
  void Show(const std::vector<Reward>& rewards);
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _holder;
  Ref<UIInventoryItem> _itemTemplate;
};
