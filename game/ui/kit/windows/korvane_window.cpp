#include "game/ui/kit/windows/korvane_window.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/data/types.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(KorvaneWindow);

static Task<> PlayIgnoringErrors(Ref<IPanelAnimation> animation, Task<> (IPanelAnimation::*play)(bool), bool instant) {
  try {
    co_await ((*animation).*play)(instant).Quiet();
  } catch (const std::exception&) {}
}

// Plays the window's own sound, or the usual one if it has none. Windows have sounds because a key that opens one
// doesn't click as a button does.
static void PlayOwnOr(const Ptr<AudioEffect>& own, std::string usual) {
  if (own)
    SoundManager::PlaySfx2D(own);
  else if (SoundManager::Instance)
    SoundManager::PlaySfx2D(std::move(usual)).Detach();
}

void KorvaneWindow::Describe(Fields& f) {
  WindowBase::Describe(f);
  f("openSfx", OpenSfx);
  f("closeSfx", CloseSfx);
}

Task<> KorvaneWindow::OpenAsync() {
  if (State() != WindowState::Pending) co_return;
  Object().SetActive(true);
  PlayOwnOr(OpenSfx, "AudioEffect-window-opens");
  const Task<> entering = EnterAnimations(Object());
  CallOnOpening();
  co_await entering;
  CallOnOpened();
}

Task<> KorvaneWindow::CloseAsync() {
  if (State() != WindowState::Opened) co_return;
  PlayOwnOr(CloseSfx, "AudioEffect-window-closes");
  const Task<> leaving = ExitAnimations(Object());
  CallOnClosing();
  co_await leaving;
  CallOnClosed();
}

Task<> KorvaneWindow::EnterAnimations(PanelAnimations animations, bool instant) {
  return Run(std::move(animations), &IPanelAnimation::Enter, instant);
}

Task<> KorvaneWindow::ExitAnimations(PanelAnimations animations, bool instant) {
  return Run(std::move(animations), &IPanelAnimation::Exit, instant);
}

Task<> KorvaneWindow::Run(PanelAnimations animations, Task<> (IPanelAnimation::*play)(bool), bool instant) {
  InteractionsBlocker().Activate();  // counted, so if runs overlap, the window is blocked until the last one has ended
  const Finally unblock{[&] { InteractionsBlocker().TryDeactivate(); }};
  std::vector<Task<>> all;
  for (auto animation : animations.All) all.push_back(PlayIgnoringErrors(animation, play, instant));
  co_await WhenAll(std::move(all));
}
