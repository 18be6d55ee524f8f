// Shows one status effect of the hero: how far it has built up, and once it is active, how long it will last.
#pragma once
#include <string>

#include "engine/scene/component.hpp"

class ElementalDotBase;
class UILocalizedLabel;
class UIPlayerElementalHealthBaseProvider;
class UiImage;

// Hidden unless the status is building up or active. The preset is "status-gauge"; a provider on the same object
// returns the status.
class UIPlayerElementalHealthBase : public Component {
 public:
  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Refresh();
  void ShowBuildUp();
  void ShowRemainingTime();

  Ref<UIPlayerElementalHealthBaseProvider> _provider;
  Ref<UiImage> _slider;  // a filled image
  Ref<SceneObject> _active, _inactive;
  Ref<UILocalizedLabel> _remainingActiveTime;

  Ref<ElementalDotBase> _state;
  std::string _text;
};
