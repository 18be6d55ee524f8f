// One status of the hero: how far it is built up, and once it runs how long it will last.
#pragma once
#include <string>

#include "engine/scene/component.hpp"

class ElementalDotBase;
class UILocalizedLabel;
class UIPlayerElementalHealthBaseProvider;
class UiImage;

// Hidden while there is neither. The preset is "status-gauge"; a provider beside it says which status it is.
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
