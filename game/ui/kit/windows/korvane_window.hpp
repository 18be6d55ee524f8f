// The base of the game's windows: they open and close with a sound and with the animations in their tree.
#pragma once
#include "game/ui/kit/animation/panel_animation.hpp"
#include "game/ui/kit/windows/window_base.hpp"

class AudioEffect;

// It is Opened, or Closed, when the last animation has ended, and blocked until then. What a handler of its events
// throws is logged.
class KorvaneWindow : public WindowBase {
 public:
  Ptr<AudioEffect> OpenSfx, CloseSfx;

  // For pages and inner panels too: `co_await EnterAnimations(*_page)`. The window is blocked meanwhile, and an
  // animation that fails counts as ended.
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

// Given along with a reward, it makes the window that shows the reward open with another sound.
struct OverrideWindowOpenSfx {
  Ptr<AudioEffect> OpenSfxOverride;
};
