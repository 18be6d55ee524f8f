/*
 * Keeps a list of the enabled controls, so that a change of the lock state, reported through a
 * static hook, can be explained on the first one that has a hint view, or else by a popup. Apart
 * from that, each control reads the player's lock state in every frame to switch its three state
 * objects.
 */
#include "game/ui/windows/hud/controls/ui_lock_target_stick.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(UILockTargetStick);

namespace {
using LockStates = PlayerTargetFinder::LockStates;
constexpr int LevelOfTargeting = 5;

std::vector<Ref<UILockTargetStick>> Visible;  // in the order in which they were enabled
void ResetStatics() { Visible.clear(); }
}  // namespace
START_UP(ResetStatics, &ResetStatics);
START_UP(BeforeFirstScene, [] {
  HeroHooks::LockStateChanged.Add([](PlayerTargetFinder& finder) { UILockTargetStick::ShowHint(finder.LockState()); });
});

Name UILockTargetStick::HintKey(LockStates state) {
  // Indexed by the state's number, so the order must match that of LockStates, and a further state
  // needs an entry here, or the read would run past the end.
  static constexpr Name Hints[] = {"lock-target-hint-auto", "lock-target-hint-locked", "lock-target-hint-off"};
  return Hints[size_t(state)];
}

void UILockTargetStick::ShowHint(LockStates state) {
  const LocString text(HintTable, HintKey(state));
  for (const auto stick : Visible)
    if (stick && stick->_hint.View) {
      stick->ShowHint(text);
      return;
    }
  TellHero(text);
}

void UILockTargetStick::Describe(Fields& f) {
  f("lockedState", _lockedState, Fill::Required);
  f("autoState", _autoState, Fill::Required);
  f("disabledState", _disabledState, Fill::Required);
  f("hint", _hint.View);
}

void UILockTargetStick::OnCreated() {
  auto& experience = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Experience;
  experience.ValueChanged.Add(this, [this](auto&&...) { UpdateVisibility(); });
  UpdateVisibility();
}

void UILockTargetStick::OnEnabled() { Visible.push_back(this); }
void UILockTargetStick::OnDisabled() { std::erase(Visible, Ref<UILockTargetStick>(this)); }

void UILockTargetStick::UpdateVisibility() {
  // One hero is enough for all: with heroes of level 2 and 7, the control is shown for both.
  Object().SetActive(std::ranges::any_of(Facade::Storage->CharacterStorage, [](const auto& hero) {
    return hero->Progress.Player.Level.Level() >= LevelOfTargeting;
  }));
}

void UILockTargetStick::OnFrame() {
  // Comes before the check for a player, so that a hint also runs out while there is none.
  _hint.HideIfDue();
  if (!Facade::Player) return;
  const LockStates state = Facade::Player->TargetFinder().LockState();
  _lockedState->SetActive(state == LockStates::Locked);
  _autoState->SetActive(state == LockStates::AutoLock);
  _disabledState->SetActive(state == LockStates::Disabled);
}
