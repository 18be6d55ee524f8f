// A question with the buttons `yes` and `cancel`. The texts are in the template.
#pragma once
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class Window_YesNoDialogue : public KorvaneWindow, public IAsksPlayer {
 public:
  Task<bool> WaitForResult() const { return _completer.Task(); }  // true for Yes, false for any other way of closing

  bool AwaitsAnswer() const override { return !_completer.Task().Done(); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _yes, _cancel;
  CompletionSource<bool> _completer{this};
};
