/*
 * Switches platforms and wheels with the saved flag: every change of the flag, and its value on
 * the first frame, goes through Apply. While the flag is off, an elevator set to struggle runs an
 * endless tween that moves the disabled platforms by hand and turns the wheels to match.
 */
#include "game/world/traversal/elevator.hpp"

#include "engine/tween/tweens.hpp"
#include "game/animation/props/baked_spline_animate.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/world/traversal/elevator_wheel.hpp"

REGISTER_TYPE(Elevator);

void Elevator::OnFirstFrame() {
  // Set before the listener is added, so that the single Apply below covers it.
  if (_autoActivate) IsActive() = true;
  IsActive().ValueChanged.Add(this, [this](const auto& change) { Apply(change.NewValue); });
  Apply(IsActive());
}

void Elevator::Apply(bool isActive) {
  // A struggle still running would go on moving the platforms and wheels against the new state.
  _struggler.Kill();
  for (auto platform : _platforms) platform->SetEnabled(isActive);
  for (auto wheel : _wheels) {
    wheel->SetEnabled(isActive || _struggleWhenDisabled);
    // The struggle may have left the wheels at 0 or -0.5.
    if (isActive) wheel->SetSide(1);
  }
  if (!isActive && _struggleWhenDisabled) _struggler = Struggle();
}

// Jerks forward for one second, and back for two.
Tween Elevator::Struggle() {
  constexpr double Breath = 0.2;
  // One second at speed 1 and two at -0.5 cancel out, so each round ends where it began.
  constexpr float Back = -0.5f;
  return Sequence(this)
      .Call([this] { StartWheels(1); })
      .Append(Jerk(1, 1))
      .Call([this] { StopWheels(true); })
      .Pause(Breath)
      .Call([this] { StartWheels(Back); })
      .Append(Jerk(2, Back))
      .Call([this] { StopWheels(false); })
      .Pause(Breath)
      .Repeat();
}

// Uses the tween's own time, which ends exactly at `seconds`. A sum of frame times doesn't, and the platforms would
// drift away.
Tween Elevator::Jerk(double seconds, float speed) {
  auto advance = [this, speed, last = 0.f](float elapsed) mutable {
    // The tween repeats with the same `last`. When a new round starts, `elapsed` is below it:
    // after 1, a time of 0.1 gives a step of 0.1 and not -0.9.
    const float step = elapsed - (elapsed < last ? 0 : last);
    last = elapsed;
    // Normalized time is a share of the path's duration: 0.1 s at speed -0.5 on a 10 s path
    // changes it by -0.005.
    for (auto platform : _platforms)
      platform->SetNormalizedTime(platform->NormalizedTime() + step * speed / platform->Duration());
  };
  return Tweens::Value(this, 0.f, float(seconds), seconds, advance).Ease(Ease::Linear);
}

void Elevator::StartWheels(float side) const {
  for (auto wheel : _wheels) {
    wheel->SetSide(side);
    SoundManager::PlaySfx(wheel->Tf().Position(), wheel->StartSfx());
  }
}

void Elevator::StopWheels(bool withSound) const {
  for (auto wheel : _wheels) {
    wheel->SetSide(0);
    if (withSound) SoundManager::PlaySfx(wheel->Tf().Position(), wheel->StopSfx());
  }
}

void Elevator::Describe(Fields& f) {
  DescribeFlag(f);
  f("autoActivate", _autoActivate);
  f("struggleWhenDisabled", _struggleWhenDisabled);
  f("platforms", _platforms, Fill::Child);
  f("wheels", _wheels, Fill::Child);
}
