// One thing that the hero could do here: its picture, its name and the key that does it.
#pragma once
#include "engine/math/color.hpp"
#include "engine/ui/pointer_event.hpp"

class IInteraction;
class UILocalizedLabel;
class UiButton;
class UiImage;

class UIInteractionPresenter : public Component, public IPressedUnseen {
 public:
  enum class HintsType { Single, Scroll };  // Single: it is the only row

  void Present(Ref<IInteraction> interaction);
  Ref<IInteraction> Interaction() const { return _interaction; }

  bool IsSelected() const { return _isSelected; }
  void SetSelected(bool selected) {
    _isSelected = selected;
    ShowSelection();
  }
  HintsType HintType() const { return _hintType; }
  void SetHintType(HintsType type) {
    _hintType = type;
    ShowSelection();
  }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> ShowIcon(Ref<IInteraction> interaction);
  void ShowSelection();

  Ref<UILocalizedLabel> _label;
  Ref<UiImage> _icon, _background;
  Ref<UiButton> _button;
  Ref<SceneObject> _merchantOrderOverlay;  // shown for an item that is marked for a quest or a merchant's order
  Ref<SceneObject> _selection, _inputHints, _inputHintsScroll;

  Color _defaultBackgroundColor;
  Ref<IInteraction> _interaction;
  bool _isSelected = false;
  HintsType _hintType = HintsType::Single;
};
