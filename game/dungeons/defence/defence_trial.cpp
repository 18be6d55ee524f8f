/*
 * Carries a trial from the first touch to its end, while subclasses supply the length, the attack
 * and the endings. Interact runs Touch, which makes the thing vulnerable and calls Begin; a
 * subclass starts CountDown from there. The end comes either from CountDown through Succeed or
 * from the death of _health through Fail. Both can be called in one trial, so each has to ask
 * TryEnd first and stop if it returns false.
 */
#include "game/dungeons/defence/defence_trial.hpp"

#include "engine/data/checker.hpp"
#include "engine/scene/clone.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/defence/defend_challenge_gui.hpp"
#include "game/dungeons/defence/defended_objective_damage.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

DEBUG_COMMAND(&DefenceTrial::DebugHold,
              {.Description = "Leave only so many <seconds> of a defence, and what is defended so much <health>",
               .Options = {{"seconds"}, {"health", ""}}});

void DefenceTrial::OnCreated() {
  DefendedObjectiveDamage::IgnoreHeroSide(_health);
  _health->SetInvulnerable(true);
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { Fail().Detach(); });
}

void DefenceTrial::StartSolved() {
  _isOver = true;
  _canInteract = false;
  // If the trial isn't attached yet, OnFirstFrame shows the end state instead. ShowSolved may run
  // twice, so it must bear repeating.
  if (IsAttached()) ShowSolved();
}

void DefenceTrial::OnFirstFrame() {
  if (_isOver) ShowSolved();
}

void DefenceTrial::Interact(IInteraction&, PlayerInteractor& interactor) { Touch(&interactor).Detach(); }

Task<> DefenceTrial::Touch(Ref<PlayerInteractor> interactor) {
  if (_isBegun || _isOver) co_return;
  const auto touching = interactor->Player().Animator()->PlayLocked(PlayerEquipment::TouchAnimation);
  // If the animation can't start, nothing has changed yet and the hero can simply try again.
  if (!touching->EntranceSuccess()) co_return;
  // Closes the trial to further touches during the animation, as _isBegun is only set after the
  // hit.
  _canInteract = false;
  interactor->Player().Mover().RotateToTarget(&Tf());
  const bool hasTouched = co_await touching->WaitForEvent("Hit");
  // The trial may have been destroyed during the wait, so its fields must not be used before this
  // check.
  if (!Alive()) co_return;
  if (!hasTouched) {
    _canInteract = true;
    co_return;
  }
  _isBegun = true;
  _health->SetInvulnerable(false);
  // Has to exist before Begin, whose tasks wait on Running().
  _running = CancelSource::Linked(this);
  Begin();
}

Ref<DefendChallengeGUI> DefenceTrial::ShowCountdown() const {
  if (!_guiTemplate) return nullptr;
  const auto display = Clone(_guiTemplate->Root()).Find<DefendChallengeGUI>();
  display->ObserveHealth(*_health);
  return display;
}

// Lasts FullSeconds() whatever `ahead` is. With 90 seconds and `ahead` 1, _left runs from 89 down
// to 0, which makes 90 steps of one second, and the last one shows 0.
Task<> DefenceTrial::CountDown(int ahead) {
  const auto display = ShowCountdown();
  const Finally hide{[display] {
    if (display) display->Object().Destroy();
  }};
  const int full = FullSeconds();
  for (_left = full - ahead; _left + ahead > 0; --_left) {
    if (display) display->UpdateTimerUI(_left, full);
    co_await Wait::Seconds(1, _running);
  }
  Succeed().Detach();
}

// With 45 of 90 seconds left this is 0.5. It means something only once CountDown has set _left;
// before that the result is 1.
double DefenceTrial::Progress() const { return 1 - double(_left) / FullSeconds(); }

void DefenceTrial::DebugHold(int seconds, std::optional<int> health) {
  // Can only shorten the countdown, which goes on from the new value.
  _left = std::min(_left, seconds);
  if (health) _health->SetValue(*health);
}

bool DefenceTrial::TryEnd() {
  // Sets the flag and reads its old value in one step, so only the first caller gets true, even if
  // the time runs out just as the thing breaks.
  if (std::exchange(_isOver, true)) return false;
  _running.Cancel();
  return true;
}

void DefenceTrial::KillHero() {
  if (Facade::Player) Facade::Player->Health()->Kill();
}

void DefenceTrial::Describe(Fields& f) {
  DungeonPuzzle::Describe(f);
  f("health", _health, Fill::Self);
  f("guiTemplate", _guiTemplate);
}

void DefenceTrial::Validate(Checker& check) const {
  check.Expect(HasExit(), "has no gates, so it guards nothing");
  check.Expect(bool(_health), "has nothing that could break");
}
