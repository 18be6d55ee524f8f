// The base of the trials in which the hero calls enemies upon something, and must keep it whole until the time is up.
#pragma once
#include <optional>

#include "engine/assets/template.hpp"
#include "game/dungeons/defence/defence_horde.hpp"
#include "game/dungeons/puzzles/dungeon_puzzle.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/player/interaction/interactable.hpp"

class DefendChallengeGUI;
class Health;

// Nothing harms it before he has touched it. It keeps no state of its own beyond its room.
class DefenceTrial : public DungeonPuzzle, public IDungeonEndTrial, public IInteractable, public IInteraction {
 public:
  using DungeonPuzzle::Validate;

  void StartSolved() override;

  bool CanInteract() const override { return _canInteract; }
  std::span<const Ref<IInteraction>> Interactions() override { return {&_itself, 1}; }
  Ref<IInteractable> Interactable() override { return this; }
  void Interact(IInteraction&, PlayerInteractor& interactor) override;

  void DebugHold(int seconds, std::optional<int> health);  // leaves him so many, and it as much

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  DefenceTrial(::Name name, DefenceHorde::Loot loot) : _horde(*this, name, loot) {}

  void SetUp(const PlacedDungeonBlock& placed) override { _horde.SetUp(placed); }
  virtual int FullSeconds() const = 0;
  virtual void Begin() = 0;       // he has touched it
  virtual Task<> Succeed() = 0;   // the time is up
  virtual Task<> Fail() = 0;      // it is broken
  virtual void ShowSolved() = 0;  // at once, since he has passed it before

  bool IsSolved() const final { return _isOver; }
  bool IsBegun() const { return _isBegun; }
  double Progress() const;  // of the time, from 0 to 1
  bool TryEnd();            // false if it was over already; stops all that waits for Running()
  CancelToken Running() const { return _running; }
  DefenceHorde& Horde() { return _horde; }

  // Succeeds at its end. The numbers may run some seconds ahead of the time.
  Task<> CountDown(int ahead = 0);
  static void KillHero();

 private:
  Task<> Touch(Ref<PlayerInteractor> interactor);
  Ref<DefendChallengeGUI> ShowCountdown() const;

  Ref<Health> _health;
  Ptr<Template> _guiTemplate;

  Ref<IInteraction> _itself = this;
  DefenceHorde _horde;
  CancelSource _running;
  int _left = 0;  // of the countdown, in seconds
  bool _canInteract = true, _isBegun = false, _isOver = false;
};
