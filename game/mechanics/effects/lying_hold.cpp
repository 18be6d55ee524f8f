/*
 * Slows the animation of a knocked-down enemy while it lies. Hold() enters the enemy under a new
 * version and starts KeepDown(), which waits in WaitForFall() for a lying window, sets the speed
 * factor and watches until the window ends. The coroutine goes on only while `_holds` still has
 * its version, so Release() or a newer hold ends it.
 */
#include "game/mechanics/effects/lying_hold.hpp"

#include "game/animation/character_animator.hpp"

namespace {
const Animator& BodyOf(const AI& enemy) { return enemy.Animator()->Animator(); }
}  // namespace

// A window from 0.2 to 0.6 of a 2 s state lasts 0.8 s, or 2 s at a scale of 2.5.
float LyingHold::LyingSeconds(const LyingWindow& window, float stateLength, float lyingScale) {
  return std::max(lyingScale, 1.f) * (window.To - window.From) * stateLength;
}

bool LyingHold::CanStayDown(Ref<AI> enemy) {
  return enemy && enemy->Health()->Value() > 0 && enemy->IsKnockedDown() && !enemy->IsFrozenOrPetrified() &&
         enemy->Animator();
}

bool LyingHold::IsCurrent(Ref<AI> enemy, int version) const {
  const Held* held = _holds.Find(enemy);
  return held && held->Version == version;
}

bool LyingHold::IsSlowing(Ref<AI> enemy) const {
  const Held* held = enemy ? _holds.Find(enemy) : nullptr;
  return held && held->IsSlowed;
}

bool LyingHold::IsWaiting(Ref<AI> enemy) const {
  const Held* held = enemy ? _holds.Find(enemy) : nullptr;
  return held && !held->IsSlowed;
}

void LyingHold::Hold(Ref<AI> enemy, std::span<const LyingWindow> windows, float lyingScale, double waitLimit,
                     Callback<void(AI&)> started) {
  // These cases return before Release(), so a hold that is already running goes on.
  if (!enemy || windows.empty() || lyingScale <= 1) return;
  Release(enemy);
  _holds[enemy].Version = ++_version;
  KeepDown(enemy, {windows.begin(), windows.end()}, lyingScale, Time::Now() + waitLimit, std::move(started), _version)
      .Detach();
}

Task<> LyingHold::KeepDown(Ref<AI> enemy, Windows windows, float lyingScale, double giveUpAt,
                           Callback<void(AI&)> started, int version) {
  // The version check keeps a coroutine that ends late from removing the entry and the speed
  // factor of a newer hold.
  const Finally release{[&] {
    if (Alive() && IsCurrent(enemy, version)) Release(enemy);
  }};
  const auto lying = co_await WaitForFall(enemy, std::move(windows), giveUpAt, version);
  if (!lying) co_return;

  enemy->Animator()->SpeedScaler.Set(_key, SpeedFor(lyingScale));
  // Set before the callback, so that IsSlowing() is already true in `started`.
  _holds[enemy].IsSlowed = true;
  Guarded(this, [&] { started(*enemy); });
  auto stillLies = [&] {
    const Animator& body = BodyOf(*enemy);
    const StateInfo state = body.Current(0);
    return !body.InTransition(0) && lying->IsOf(state) && state.NormalizedTime <= lying->To;
  };
  while (GoesOn(enemy, version) && stillLies()) co_await Wait::NextFrame(this);
}

// An enemy that already lies when the blow lands is only kept down if the blow knocks it down again.
Task<std::optional<LyingWindow>> LyingHold::WaitForFall(Ref<AI> enemy, Windows windows, double giveUpAt, int version) {
  if (!CanStayDown(enemy)) co_return std::nullopt;
  const StateInfo before = BodyOf(*enemy).Current(0);
  bool isNewFall = false;
  // GoesOn() has to be asked after each wait and before BodyOf(), as the enemy may have died or
  // lost its animator meanwhile.
  for (; GoesOn(enemy, version) && Time::Now() <= giveUpAt; co_await Wait::NextFrame(this)) {
    const Animator& body = BodyOf(*enemy);
    if (body.InTransition(0)) {
      const StateInfo next = body.Next(0);
      isNewFall |= std::ranges::any_of(windows, [&](const LyingWindow& window) { return window.IsOf(next); });
      continue;
    }
    const StateInfo state = body.Current(0);
    // Another state, or the same one at an earlier time, means a new fall: 0.8 at first and 0.1
    // now is a restart.
    isNewFall |= state.ShortName != before.ShortName || state.NormalizedTime < before.NormalizedTime;
    const auto lying = std::ranges::find_if(windows, [&](const LyingWindow& window) { return window.Holds(state); });
    if (isNewFall && lying != windows.end()) co_return *lying;
  }
  co_return std::nullopt;
}

void LyingHold::Release(Ref<AI> enemy) {
  // Read first, since IsSlowing() looks at the entry that Remove() deletes.
  const bool isSlowed = IsSlowing(enemy);
  _holds.Remove(enemy);
  if (isSlowed && enemy->Animator()) enemy->Animator()->SpeedScaler.Remove(_key);
}

void LyingHold::Dispose() {
  for (const auto& [enemy, held] : _holds) Release(enemy);
}
