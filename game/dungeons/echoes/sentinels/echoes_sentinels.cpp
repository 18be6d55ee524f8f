/*
 * Turns presses on winches into progress of the puzzle, and shows that progress on the winches and
 * the slab. A press starts Wind, which hands WindOn to the winch as its callback; WindOn feeds the
 * seconds to the puzzle. Once a winch is wound up, OnLocked either sends a wave or, after the last
 * one, settles the sentinels and reports the trial. The puzzle holds the state, so the Show
 * methods only copy it to the scene and can be repeated.
 */
#include "game/dungeons/echoes/sentinels/echoes_sentinels.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/echoes/echoes_winch.hpp"
#include "game/dungeons/echoes/sentinels/echoes_sentinel.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(EchoesSentinels);
DEBUG_COMMAND(&EchoesSentinels::NextWinch, {.Description = "Which winch of a dungeon's slab has to be wound next"});

int EchoesSentinels::NextWinch() const {
  for (int i = 0; i < EchoesSentinelHall::Winches; ++i)
    if (Puzzle().IsReal(i) && !Puzzle().IsLocked(i)) return i;
  return -1;
}

LocString EchoesSentinels::TaskText() const {
  return {"Master", "Dungeon Sentinels Task", Puzzle().Wound(), Puzzle().Needed()};
}

void EchoesSentinels::ShowTask() {
  if (HasTask()) Say("Dungeon Sentinels Hint");
}

void EchoesSentinels::Say(Name key) const {  // texts that show no progress ignore the numbers
  TellHero({"Master", key, Puzzle().Wound(), Puzzle().Needed()});
}

void EchoesSentinels::StartSolved() {
  EchoesTrial::StartSolved();
  // Without this check, a trial that is already solved would show its message and raise Updated a
  // second time.
  if (!IsRolled() || !HasTask()) return;
  Solve();
  ShowWinches();
  ShowSlab();
  OnSolved();
}

void EchoesSentinels::OnCreated() {
  EchoesTrial::OnCreated();
  // The capture copies i before raising it, so each handler keeps the number of its own winch.
  for (int i = 0; const auto& winch : _winches)
    winch->Pressed.Add(this, [this, i = i++](EchoesWinch&) { Wind(i).Detach(); });
  for (const auto& sentinel : _sentinels) sentinel->Struck.Add(this, [this](EchoesSentinel&) { OnHeroStruck(); });
}

void EchoesSentinels::OnHeroStruck() {
  for (const auto& winch : _winches) winch->LetGo();
}

void EchoesSentinels::Arrange() {
  // Has to come before ShowSlab, which measures the lift from this place.
  _slabDown = _slab->LocalPosition();
  ShowWinches();
  ShowSlab();
}

void EchoesSentinels::OnAttached() {
  if (HasTask() && IsAwake()) OnWoken();
}

void EchoesSentinels::OnWoken() {
  for (int i = 0; const auto& sentinel : _sentinels)
    if (Puzzle().IsLive(i++)) sentinel->Wake();
}

Task<> EchoesSentinels::Wind(int index) {
  // One winch at a time: a press is ignored while another is being wound.
  if (std::ranges::any_of(_winches, [](const auto& winch) { return winch->IsWinding(); })) co_return;
  if (!Puzzle().IsReal(index)) {
    Say("Dungeon Winch Fake");
    co_return;
  }
  const Callback<bool(float)> windOn{this, [this, index](float seconds) { return WindOn(index, seconds); }};
  if (!co_await _winches[size_t(index)]->Wind(_winding, windOn)) co_return;
  SoundManager::PlaySfx(_winches[size_t(index)]->Tf().Position(), _lockedSfx);
  OnLocked();
}

bool EchoesSentinels::WindOn(int index, float seconds) {
  const bool holds = Puzzle().Wind(index, seconds);
  _winches[size_t(index)]->ShowProgress(Puzzle().Progress(index));
  ShowSlab();
  return holds;
}

void EchoesSentinels::OnLocked() {
  ShowWinches();
  // The winch that solves the trial brings no wave, as this returns first.
  if (Puzzle().IsSolved()) {
    OnSolved();
    return;
  }
  Say("Dungeon Winch Locked");
  if (const int wave = Puzzle().Wave(); wave >= 0) SpawnWave("sentinels", "wave", wave);
}

void EchoesSentinels::OnSolved() {
  for (const auto& sentinel : _sentinels) sentinel->Settle().Detach();
  Say("Dungeon Sentinels Open");
  Updated.RaiseLogged();
}

void EchoesSentinels::ShowWinches() const {
  for (int i = 0; const auto& winch : _winches) {
    const bool isLocked = Puzzle().IsLocked(i);
    winch->ShowReal(Puzzle().IsReal(i));
    winch->ShowLocked(isLocked);
    winch->ShowProgress(isLocked ? 0 : Puzzle().Progress(i));
    // Fake winches stay armed, so that a press on them reaches Wind and its message.
    winch->SetArmed(!isLocked && !Puzzle().IsSolved());
    ++i;
  }
}

void EchoesSentinels::ShowSlab() const {
  // With a lift of 5 and GateLift at 0.4, the slab hangs 2 above its resting place.
  _slab->SetLocalPosition(_slabDown + Vec3::Up * (_slabLift * Puzzle().GateLift()));
  _slabBlock->SetEnabled(!Puzzle().IsSolved());
}

void EchoesSentinels::Describe(Fields& f) {
  EchoesTrial::Describe(f);
  _winding.Describe(f);
  f("winches", _winches);
  f("sentinels", _sentinels);
  f("lockedSfx", _lockedSfx);
  f("slab", _slab, Fill::Required);
  f("slabBlock", _slabBlock, Fill::Required);
  f("slabLift", _slabLift);
}
