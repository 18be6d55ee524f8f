#include "game/player/hero/life.hpp"

#include "engine/camera/target_group.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/music/track_stack.hpp"
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/player/hero/attacker_marks.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/foot_steps.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/pose/player_weight_inertia.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_Defeat;

namespace {
constexpr float UntilDefeatSound = 0.2f, UntilDefeatWindow = 1.8f;
constexpr float ReviveInvulnerability = 4;
constexpr float RespawnBeat = 0.1f, RespawnRest = 1;
}  // namespace

Player::Life::Life(Player& player) : Entity(&player), _player(player) {
  ::Health& health = *player.Health();
  health.DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) { _achievements.NoteDamage(_player, hit); });
  health.HealValidation.Add(HealValidationId::DeadPlayerHealBlock, this, [this](HealValidationEventArgs& heal) {
    if (_deathHandled) heal.ModifiedHeal = std::min(heal.ModifiedHeal, 0);
  });
  health.Death.Add(this, &Life::Die);
  for (auto bone : player.Bodies()) _restingBones.push_back(bone->Tf().LocalPosition());
}

Task<> Player::Life::Die(DamageTakenEventArgs death) {
  if (_player.IsFrozen()) _player.ReviveDisabler.Activate("frozen");
  if (_player.IsPetrified()) _player.ReviveDisabler.Activate("Petrified");
  if (std::exchange(_deathHandled, true)) co_return;
  const CancelToken dying = _dying = CancelSource::Linked(this);

  if (SoundManager::Instance) SoundManager::Instance->MusicPlayer->Remove("boss-battle-music");
  _player._cameraFollowGroup->SetEnabled(false);
  Facade::Storage->CurrentCharacterStorage().Progress.Player.TotalDeathsCount += 1;
  _achievements.NoteDeath(_player, death);
  SoundManager::PlaySfx2D(_player._deathSfxRef).Detach();
  SetInControl(false);
  PlayerMover& mover = _player.Mover();
  mover.DropAll();
  _player.PrepareRagdoll(mover.LastGrounded() ? mover.PrevVelocity() : mover.FallVelocity());

  const bool isFatal = _player.Animator()->Is("fatal-hit");
  if (isFatal) _player.ReviveDisabler.Activate("fatal-hit");
  while (_player.DeathDelayer.IsActive()) co_await Wait::NextFrame(dying);
  if (isFatal) HeroAchievements::Unlock(HeroAchievements::DeathByFatalHit);
  Collapse(death);

  co_await Wait::Seconds(UntilDefeatSound, dying);
  SoundManager::PlaySfx2D(_player._defeatSfxRef).Detach();
  co_await Wait::Seconds(UntilDefeatWindow, dying);
  if (auto* pit = death.CustomData().Get<IDeadlyPit>(); pit && Facade::InDungeon())
    _player.ReviveDisabler.TryDeactivate(As<Entity>(pit));
  if (!HeroHooks::DefeatWindowReplaced.Any()) co_await WindowManager::OpenWindowAsync(WindowOf<Window_Defeat>);
}

void Player::Life::Collapse(const DamageTakenEventArgs& death) {
  _player.ActivateRagdoll(death);
  _player._body->SetKinematic(true);
  _player._collider->SetEnabled(false);
  HeroHooks::Collapsed.RaiseGuarded(_player);
  Hush(0.2f);
  _player.Animator()->SetEnabled(false);
  _player.Animator()->Animator().SetEnabled(false);
  _player.Mover().SetEnabled(false);
  _player.Mover().Mover().SetEnabled(false);
}

void Player::Life::SetInControl(bool isInControl) const {
  for (Component* part : std::initializer_list<Component*>{&_player.Collider(), &_player.Interactor(), &_player.Input(),
                                                           &_player.TargetFinder()})
    part->SetEnabled(isInControl);
  if (const auto inertia = _player.Find<PlayerWeightInertia>()) inertia->SetEnabled(isInControl);
}

// Takes the ragdoll's bones out of the physics simulation, where they would cost time and be hit by shots that the
// hero dodges, and puts them back into their joints.
void Player::Life::GatherBones() const {
  for (auto bone : _player.Bodies()) bone->SetEnabled(false);
  for (auto flesh : _player.Colliders()) flesh->SetEnabled(false);
  for (size_t i = 0; i < _restingBones.size(); ++i) _player.Bodies()[i]->Tf().SetLocalPosition(_restingBones[i]);
}

Task<> Player::Life::Revive() {
  Facade::CurrentRestoreGoldPositionOverride.reset();
  Hush(0);
  if (const auto place = Places.RevivePosition()) _player.Mover().Warp(*place);
  Restore();
  HeroHooks::RevivingOnTheSpot.RaiseGuarded(_player);
  BeInvulnerable().Detach();
  _player.Revived.RaiseGuarded();

  CharacterAnimator& animator = *_player.Animator();
  const auto rising = animator.GetCurrentAnimation() == "Falled"
                          ? animator.Play({.Animation = "Armed-Getup1", .LockLayer = true, .ExitFixedTimeOffset = 1})
                          : animator.PlayLocked("Armed-Revive1");
  co_await rising->WaitForExit();
  EndHush(1);
}

Task<> Player::Life::BeInvulnerable() {
  const Entity key(this);  // a separate key for each revive
  _player.Invulnerability.Activate(&key);
  Assets::Spawn("revive-vfx", Place::Under(_player.Tf())).Detach();
  co_await Wait::Seconds(ReviveInvulnerability, this);
  _player.Invulnerability.TryDeactivate(&key);
}

Task<> Player::Life::Respawn(bool onFountain) {
  Finally wake{[&] {
    EndHush(0.5f);
    if (Alive() && !_deathHandled) _player.Input().SetEnabled(true);
  }};
  Places.Clear();
  Restore();
  _player.Input().SetEnabled(false);
  Hush(0);
  co_await Wait::Seconds(RespawnBeat, this);
  if (onFountain) {
    _player.Animator()->Play({.Animation = "Relax-Sit-Idle", .LockLayer = true, .CrossFade = RespawnBeat});
    co_await Wait::Seconds(RespawnBeat, this);
  }
  SoundManager::PlaySfx2D(_player._respawnSfxRef).Detach();
  co_await Wait::Seconds(RespawnRest, this);
  if (!onFountain) co_return;
  const auto rising =
      _player.Animator()->Play({.Animation = "Relax-Sit-Standup", .LockLayer = true, .IgnoreLocked = true});
  if (co_await rising->WaitForEvent("unlock")) _player.Mover().AllowMovementBlend();
}

void Player::Life::Restore() {
  _deathHandled = false;
  _dying.Cancel();
  _player.Object().SetActive(false);
  Guarded(this, [&] { RestoreBody(); });
  _player._cameraFollowGroup->SetEnabled(true);
  _player.Object().SetActive(true);
  CharacterAnimator& animator = *_player.Animator();
  animator.SetEnabled(true);
  animator.Restore();
  animator.Animator().SetEnabled(true);
}

void Player::Life::RestoreBody() {
  _player.DeactivateRagdoll();
  GatherBones();
  _player.Object().SetLayer(Layers::Index("player-controller"));
  _achievements.Reset();
  _player._body->SetKinematic(true);
  SetInControl(true);
  _player.Mover().SetEnabled(true);
  _player.Mover().Mover().SetEnabled(true);
  _player.Mover().Mover().SetStepOffset(PlayerMover::StepOffset);

  _player.Stats().ApplyStats();
  _player.FootSteps().Restore();
  for (HealthBase* pool :
       std::initializer_list<HealthBase*>{_player.Health().Get(), &_player.Stamina(), &_player.ManaPool(),
                                          &_player.EnergyShield(), &_player.EnergyShieldOverflow()})
    pool->Restore();
  _player.TargetFinder().Restore();
  for (const auto effect : _player.AllDots()) effect->Stop();
  _player.Stunable().Stop();
  _player.Fatigueable().Stop();
}

// Makes the music, the surroundings and the effects quieter, as when somebody talks.
void Player::Life::Hush(float seconds) const {
  if (auto sound = SoundManager::Instance) sound->PushSnapshot(&_player, sound->NpcTalkSnapshot, seconds);
}

void Player::Life::EndHush(float seconds) const {
  if (auto sound = SoundManager::Instance; sound && sound->RemoveFromSnapshotStack(&_player))
    sound->ApplyTopSnapshot(seconds);
}
