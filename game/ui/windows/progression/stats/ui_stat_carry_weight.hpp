// The mass of the hero's gear on two bars of one scale: against what he can carry, and against the fixed tiers of mass.
#pragma once
#include <string>

#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiImage;
class UiLayoutElement;

class UIStatCarryWeight : public Component {
 public:
  void UpdateUI();  // in the next frame

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Redraw();
  void PlaceMarker(float mass, float middle, float heavy);
  void ShowPreviews(bool pending);
  void Write(UILocalizedLabel& label, float number, std::string_view format);

  Ref<UiImage> _indicator;
  Ref<UILocalizedLabel> _massLabel;
  Ref<UiLayoutElement> _lightWeight, _middleWeight, _heavyWeight, _lightMass, _middleMass, _heavyMass;
  Ref<UILocalizedLabel> _lightWeightLabel, _middleWeightLabel, _heavyWeightLabel;
  Ref<UILocalizedLabel> _lightWeightLabelPreview, _middleWeightLabelPreview, _heavyWeightLabelPreview;
  std::string _text;
};
