#include "game/player/hero/statuses.hpp"

#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/player/movement/player_mover.hpp"

namespace {
constexpr Name StunId = "player-stun", FatigueId = "player-fatigue";
constexpr float MuffleSeconds = 0.5f;
constexpr float FatiguedSpeed = 0.75f, FatigueLockedShare = 0.5f, FatigueVolume = 0.5f;

void Muffle(bool isMuffled) {
  if (auto sound = SoundManager::Instance)
    sound->DistructingLowpassCutoffNormalizedValueScaler.CrossFade(StunId, isMuffled ? 0 : 1, MuffleSeconds, 1);
}
}  // namespace

Player::Statuses::Statuses(Player& player)
    : Entity(&player),
      Stun(player.Object(), DotMultipleActivationType::MaxDuration, this),
      Fatigue(player.Object(), DotMultipleActivationType::MaxDuration, this),
      _player(player),
      _stunLoop(Stun, Ringing(1), this),
      _fatigueLoop(Fatigue, Ringing(FatigueVolume), this) {
  Stun.Starts.Add(this, [this](ADot::StartArgs) { OnStunned(); });
  Stun.Ends.Add(this, [](const ADot::EndArgs&) { Muffle(false); });
  Fatigue.Starts.Add(this, [this](ADot::StartArgs) { SetFatigued(true); });
  Fatigue.Ends.Add(this, [this](const ADot::EndArgs&) { SetFatigued(false); });
}

DotLoopSound::Play Player::Statuses::Ringing(float volume) {
  return {this, [this, volume] { return SoundManager::PlaySfx2D(_player._stunSfxRef, true, volume); }};
}

void Player::Statuses::Stop() {
  Stun.Stop();
  Fatigue.Stop();
}

void Player::Statuses::Silence() {
  if (Stun.IsActive()) Muffle(false);  // the sound manager outlives him
  _stunLoop.Dispose();
  _fatigueLoop.Dispose();
}

void Player::Statuses::OnStunned() {
  _player.Animator()->PlayLocked("Stun");
  Muffle(true);
}

void Player::Statuses::SetFatigued(bool isFatigued) {
  PlayerMover& mover = _player.Mover();
  for (ActivationStack* burden : {&mover.SprintDisabler, &mover.HeavyRollOnlyActivator}) {
    if (isFatigued)
      burden->Activate(FatigueId);
    else
      burden->TryDeactivate(FatigueId);
  }
  mover.MaxSpeedScaler.Set(FatigueId, isFatigued ? FatiguedSpeed : 1);
  ::Stamina& stamina = _player.Stamina();
  stamina.LockedMaxValueAdd.Set(FatigueId, isFatigued ? float(stamina.MaxValue()) * FatigueLockedShare : 0);
}
