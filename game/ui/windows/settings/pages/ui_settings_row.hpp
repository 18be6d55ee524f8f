// One setting in the list of a page.
#pragma once
#include "engine/ui/widgets/ui_selectable.hpp"

class UiButton;
class UiLayoutElement;

class UISettingsRow : public Component {
 public:
  // The control that takes the focus in this row, or the row's own button if there is nothing to set.
  UiSelectable& Control() const;
  bool ChangesWithSideArrows() const;
  Ref<SceneObject> Details() const { return _details; }
  bool IsShown() const { return Object().ActiveInTree(); }

  void SetNavigation(const UiSelectable::Links& links);
  void SetSelected(bool selected);
  void SetTall(bool tall, float height);

  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UiLayoutElement> _layout;
  Ref<UiSelectable> _control;
  Ref<SceneObject> _outline, _details;  // shown while the row is selected; the details are in the page's side panel
  Ref<UiLayoutElement> _wideControl;
  float _wideControlWidth = 340, _tallWideControlWidth = 380;
};
