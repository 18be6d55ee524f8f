// Shows the pity for each high tier: after how many chests without such an item one becomes likelier, and then certain.
#pragma once
#include "engine/scene/component.hpp"
#include "game/items/drops/drop_setting.hpp"

class LocString;
class UILocalizedLabel;

class Window_ProbabilitiesPityInfoPage : public Component {
 public:
  void Initialize();
  void AddRarityInfo(const RarityChance& rarity, const DropLimits& dropLimits);
  bool Any() const { return _hasInfo; }
  void Describe(Fields& f) override;

 private:
  void AddLine(const LocString& text);

  Ref<Transform> _holder;
  Ref<UILocalizedLabel> _labelTemplate;
  bool _hasInfo = false;
};
