// A panel that a slot opens over its page.
#pragma once
#include "engine/scene/component.hpp"

class UiButton;
class UiGroup;

// It begins inactive. When the player goes back, the window calls `Back`, and closes only if that returns false.
class PageOverlay : public Component {
 public:
  Event<> Hidden;

  void Reveal();
  Task<> Hide();
  bool IsShown() const { return Object().ActiveSelf(); }
  bool Back();  // true if it was shown, and now hides

  SceneObject& CancelButton() const;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _cancelChoice;
  Ref<UiGroup> _covered;  // the page below, which keys and gamepads must not reach meanwhile
};
