#include "game/dungeons/echoes/echoes_winder.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_wheel.hpp"
#include "game/effects/ring_gauge.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

void WindingStyle::Describe(Fields& f) {
  f("windReach", Reach);
  f("windTurnPerSecond", TurnPerSecond);
  f("windSfx", Sfx);
}

void EchoesWinder::OnCreated() {
  _axle = EchoesWheel::Axle(_wheel);
  ShowProgress(_progress);  // its owner may have called this already
}

void EchoesWinder::Change(bool& state, bool now) {
  if (std::exchange(state, now) != now) InteractionsChanges.Raise(*this);
}

void EchoesWinder::Turn(float degrees) {
  if (_wheel) _wheel->SetLocalRotation(_wheel->LocalRotation() * Quat::AngleAxis(degrees, _axle));
}

void EchoesWinder::ShowProgress(float progress) {
  _progress = progress;
  if (_ring) _ring->SetValue(progress);
}

Task<bool> EchoesWinder::Wind(WindingStyle style, Callback<bool(float)> step) {
  _isWinding = true;
  _slips = false;
  Finally idle{[&] { _isWinding = false; }};
  SoundManager::PlaySfx(Tf().Position(), style.Sfx);
  const UnbrokenWork work(*this, style.Reach, style.Blows);
  do {
    co_await Wait::NextFrame(this);
    if (_slips || !work.KeepsOn()) {
      TellHero({"Master", style.SlipKey});
      co_return false;
    }
    Turn(style.TurnPerSecond * float(Time::Delta()));
  } while (!step(float(Time::Delta())));
  co_return true;
}

void EchoesWinder::Describe(Fields& f) {
  f("wheel", _wheel);
  f("ring", _ring);
}
