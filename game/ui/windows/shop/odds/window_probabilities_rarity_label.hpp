// A label with the name and the chance of a tier or a kind of item, on a background in its colour.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiGraphic;

struct RarityHeader {
  LocString Title;
  float Chance = 0;  // 0.25 is 25 %
  Color BackgroundColor;
};

class Window_ProbabilitiesRarityLabel : public Component {
 public:
  void Initialize(const RarityHeader& header);
  void Describe(Fields& f) override;

 private:
  Ref<UiGraphic> _headerBackground;
  Ref<UILocalizedLabel> _rarityName, _rarityProbability;
};
