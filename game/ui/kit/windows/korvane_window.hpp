// The base of the game's windows: they open and close with a sound and with the animations in their tree.
#pragma once
#include "game/ui/kit/animation/panel_animation.hpp"
#include "game/ui/kit/windows/window_base.hpp"

class AudioEffect;

// The window becomes Opened or Closed when its last animation has ended, and is blocked until then. Exceptions of event
// handlers are logged.
class KorvaneWindow : public WindowBase {
 public:
  Ptr<AudioEffect> OpenSfx, CloseSfx;

  // Plays animations, for example only those of a page: `co_await EnterAnimations(*_page)`. The window is blocked
  // meanwhile. An animation that fails counts as ended.
  Task<> EnterAnimations(PanelAnimations animations, bool instant = false);
  Task<> ExitAnimations(PanelAnimations animations, bool instant = false);

  void Describe(Fields& f) override;

 protected:
  void InternalOpen() override { OpenAsync().Detach(); }
  void InternalClose() override { CloseAsync().Detach(); }

 private:
  Task<> OpenAsync();
  Task<> CloseAsync();
  Task<> Run(PanelAnimations animations, Task<> (IPanelAnimation::*play)(bool), bool instant);
};

// Passed to IRewardsReceiver::WithConfig, it replaces the opening sound of the receiver's next window.
struct OverrideWindowOpenSfx {
  Ptr<AudioEffect> OpenSfxOverride;
};
