// What a hero without a scroll is offered when he wants to travel to a fountain: an ad, or the shop.
#pragma once
#include "engine/core/completion_source.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class RewardedAdButton;

class Window_NotEnoughTeleportationScrolls : public KorvaneWindow, public IAsksPlayer {
 public:
  enum class Result { Closed, AdWatched, DonatePanelOpened };

  Task<Result> WaitForResult() const { return _completer.Task(); }  // when it has closed

  bool AwaitsAnswer() const override { return !_completer.Task().Done(); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void CloseWith(Result result);

  Ref<UiButton> _openDonatePanel;
  Ref<RewardedAdButton> _rewardedButton;
  Result _result = Result::Closed;
  CompletionSource<Result> _completer{this};
};
