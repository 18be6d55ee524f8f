// The base class of trials in which the hero must protect a thing from enemies until the time is up.
#pragma once
#include <optional>

#include "engine/assets/template.hpp"
#include "game/dungeons/defence/defence_horde.hpp"
#include "game/dungeons/puzzles/dungeon_puzzle.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/player/interaction/interactable.hpp"

class DefendChallengeGUI;
class Health;

// The hero starts the trial by touching the thing; nothing harms it before. The trial's state is lost when its room is
// unloaded.
class DefenceTrial : public DungeonPuzzle, public IDungeonEndTrial, public IInteractable, public IInteraction {
 public:
  using DungeonPuzzle::Validate;

  void StartSolved() override;

  bool CanInteract() const override { return _canInteract; }
  std::span<const Ref<IInteraction>> Interactions() override { return {&_itself, 1}; }
  Ref<IInteractable> Interactable() override { return this; }
  void Interact(IInteraction&, PlayerInteractor& interactor) override;

  void DebugHold(int seconds, std::optional<int> health);  // leaves this much time, and this much health of the thing

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  DefenceTrial(::Name name, DefenceHorde::Loot loot) : _horde(*this, name, loot) {}

  void SetUp(const PlacedDungeonBlock& placed) override { _horde.SetUp(placed); }
  virtual int FullSeconds() const = 0;
  virtual void Begin() = 0;       // called when the hero has touched the thing
  virtual Task<> Succeed() = 0;   // called when the time is up
  virtual Task<> Fail() = 0;      // called when the thing is broken
  virtual void ShowSolved() = 0;  // shows the end state at once: the hero has passed the trial before

  bool IsSolved() const final { return _isOver; }
  bool IsBegun() const { return _isBegun; }
  double Progress() const;  // the share of the time that has passed
  bool TryEnd();            // cancels Running(); returns false if the trial was over already
  CancelToken Running() const { return _running; }
  DefenceHorde& Horde() { return _horde; }

  // Calls Succeed when the time is up. The display shows `ahead` seconds less than are left.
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
