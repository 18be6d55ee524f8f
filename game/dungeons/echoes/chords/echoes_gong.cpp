/*
 * Turns hits on the hitbox and interactions into one path, Strike, which filters them, rings the
 * gong and raises Struck. Changes of the light go through ShowLit, whose version counter decides
 * whether a glow may end it.
 */
#include "game/dungeons/echoes/chords/echoes_gong.hpp"

#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/hero_struck.hpp"

REGISTER_TYPE(EchoesGong);

void EchoesGong::OnCreated() {
  ShowLit(_lit);  // its owner may have called this already
  if (_hitbox) ListenToHeroStrikes(*_hitbox, {this, &EchoesGong::Strike});
}

void EchoesGong::Strike() {
  constexpr double RepeatSeconds = 1.2;
  // After a strike at 10 s, one at 11 s is dropped and one at 11.5 s rings.
  if (!_armed || Time::Now() - _lastStruck < RepeatSeconds) return;
  _lastStruck = Time::Now();
  Ring(true);
  Struck.RaiseLogged(*this);
}

void EchoesGong::Ring(bool glow) {
  constexpr Vec3 Wobble{10, 0, 0};
  constexpr double WobbleSeconds = 0.7;
  constexpr int Swings = 6;
  constexpr float Elasticity = 0.6f;
  SoundManager::PlaySfx(Tf().Position(), _note);
  if (_disc) {
    Tweens::CompleteAll(_disc.Get());
    Tweens::PunchTurn(*_disc, Wobble, WobbleSeconds, Swings, Elasticity);
  }
  if (glow) Flash();
}

void EchoesGong::Flash() { Glow().Detach(); }

Task<> EchoesGong::Glow() {
  ShowLit(true);
  // Read after ShowLit, which raises the version; read before, it would never match and the light
  // would stay on.
  const int glow = _glowVersion;
  co_await Wait::Seconds(_glowSeconds, this);
  if (glow == _glowVersion) ShowLit(false);
}

void EchoesGong::ShowLit(bool lit) {
  ++_glowVersion;
  _lit = lit;
  if (_glow) _glow->SetActive(lit);
}

void EchoesGong::Describe(Fields& f) {
  f("hitbox", _hitbox);
  f("disc", _disc);
  f("glow", _glow);
  f("note", _note);
  f("glowSeconds", _glowSeconds);
}
