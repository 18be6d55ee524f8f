// A tab in a row of which only one is on. It only switches itself on; its owner switches the others off.
#pragma once
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class UiButton;
class UiGraphic;

class Window_EquipmentDetails_Tab : public Component {
 public:
  Event<bool> IsOnChanged;

  bool IsOn() const { return _isOn; }
  void SetIsOn(bool on);
  bool IsInteractable() const { return _interactable; }
  void SetIsInteractable(bool interactable);  // false hides it
  void UpdateUI();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Color _activeColor, _inactiveColor;
  std::vector<Ref<UiGraphic>> _images;
  Ref<Transform> _content;
  std::vector<Ref<SceneObject>> _whileOn, _whileOff;
  bool _interactable = true, _isOn = false;
};
