// How the hero meets the ground: after a drop, and after a blow.
#include "engine/camera/impulse.hpp"
#include "engine/data/checker.hpp"
#include "engine/physics/character_controller.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/movement/foot_steps.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/props/water.hpp"

namespace {
// Indices of the fall heights, counted from the highest down.
constexpr int HardFall = 0, HurtingFall = 2, LeastFall = 5;
constexpr int HeavyLanding = 3;  // this one counts from the lowest
constexpr float ModerateDamagePerMetre = 1.5f, HardDamagePerSquareMetre = 2.5f;
constexpr float EffectSeconds = 3;

constexpr AnimationData Landing(Name state, float exitOffset) {
  return {
      .Animation = state, .LockLayer = true, .CrossFade = 0, .ExitFixedTimeOffset = exitOffset, .IgnoreLocked = true};
}
// The landing animations, each for drops up to the fall threshold of the same index.
constexpr AnimationData Landings[LeastFall] = {
    Landing("OneHand_Base_Jump_End_4", 0.5f), Landing("OneHand_Base_Jump_End_3", 0.6f),
    Landing("OneHand_Base_Jump_End_2", 0.5f), Landing("OneHand_Base_Jump_End_1", 0.35f), Landing("Armed-Land", 0.35f)};

Task<> ShowForAWhile(std::string effect, Vec3 position) {
  if (auto shown = co_await Assets::Spawn(effect, Place::At(position))) shown->Destroy(EffectSeconds);
}
}  // namespace

float PlayerMover::FallThreshold(int fromTop) const {
  return GetItemClampedOrDefault(_fallHeight, int(_fallHeight.size()) - 1 - fromTop - LoadTier());
}

bool PlayerMover::LandsSoftly() const { return _player->UniqueMechanics().Has<UM_Monolith>(); }

void PlayerMover::Land() {
  const float height = LastFallHeight = _maxY - Tf().Position().Y;
  if (height <= FallThreshold(LeastFall)) return;
  if (height > FallThreshold(HurtingFall) && height < FallThreshold(HardFall)) {
    if (LandsSoftly())
      UM_Monolith::SaySoftLanding(*_player);
    else
      TakeFallDamage(ModerateDamagePerMetre * height);
  }
  if (height > FallThreshold(HardFall) || _player->IsStunned()) {
    FallHard(height).Detach();
    return;
  }

  int landing = LeastFall - 1;
  while (height > FallThreshold(landing)) --landing;
  _charAnimator->Play(Landings[landing]);
  PlayLandedFx(height, _landVfx, _landSoundRef);
}

void PlayerMover::DropToGroundBelow() {
  _mover->SetEnabled(true);
  _mover->Move(-Vec3::Up);
  _lastGrounded = _mover->IsGrounded();
  if (!_lastGrounded) {
    _mover->Move(Vec3::Up);
    return;
  }
  // Pretends a drop that makes him land heavily but doesn't hurt him, whatever he carries. Without `Hair`, rounding
  // errors would decide whether it hurts.
  constexpr float Hair = 0.001f;
  const float heavy = std::min(GetItemClampedOrDefault(_fallHeight, HeavyLanding), FallThreshold(HurtingFall));
  _maxY = std::max(_maxY, Tf().Position().Y + heavy - Hair);
  Land();
}

void PlayerMover::Validate(Checker& check) const {
  check.Expect(int(_fallHeight.size()) > HeavyLanding, "needs at least four fall heights");
}

Task<> PlayerMover::FallHard(float height) {
  const float damage = HardDamagePerSquareMetre * height * height;
  if (LandsSoftly()) {
    _charAnimator->Play(Landings[HardFall]);
    _landCameraImpulse->Fire();
    PlayLandedFx(height, _fallVfx, _fallSoundRef);
    UM_Monolith::SaySoftLanding(*_player);
    co_return;
  }
  if (const FallingDown fall{.Height = height}; height > FallThreshold(HardFall))
    if (auto roll = TryGetFallRoll(fall); roll && TryRollInsteadOfFalling(Tf().Forward(), *roll, fall)) {
      TakeFallDamage(damage);
      PlayLandedFx(height, _landVfx, _landSoundRef);
      co_return;
    }

  const auto lying = _charAnimator->Play(Landing("Falled", 0));
  if (!lying->EntranceSuccess()) co_return;
  TakeFallDamage(damage);
  PlayLandedFx(height, _fallVfx, _fallSoundRef);
  const bool hasLain = co_await lying->WaitForExit();
  co_await _player->Stunable().WaitForDeactivation();
  if (hasLain && _player->Health()->IsAlive()) _charAnimator->Play(Landing("Armed-Getup1", 0.5f));
}

void PlayerMover::TakeFallDamage(float damage) {
  _player->Health()->TakeDamage(CeilToInt(damage), nullptr, {FallDamageTag{}});
}

void PlayerMover::PlayLandedFx(float height, const AssetRef<Template>& vfx, const AssetRef<AudioEffect>& sfx) {
  Landed.RaiseLogged(height);
  if (auto water = _player->FootSteps().WaterAround())
    water->Land(Tf().Position());
  else
    PlayImpact(vfx, sfx);
}

void PlayerMover::PlayImpact(const AssetRef<Template>& vfx, const AssetRef<AudioEffect>& sfx) {
  SoundManager::PlaySfx(sfx, Tf().Position()).Detach();
  if (vfx.IsSet()) ShowForAWhile(vfx.Key(), Tf().Position()).Detach();
}

Ref<IFallRoll> PlayerMover::TryGetFallRoll(const FallingDown& fall) const {
  if (!_player->Health()->IsAlive() || _player->IsStunned() || _player->IsFrozenOrPetrified()) return nullptr;
  for (auto& [owner, roll] : FallRolls) {
    bool allows = false;
    if (owner && roll) Guarded(owner, [&] { allows = roll->Allows(fall); });
    if (allows) return roll;
  }
  return nullptr;
}

bool PlayerMover::TryRollInsteadOfFalling(Vec3 direction, IFallRoll& provider, const FallingDown& fall) {
  constexpr float LeastDirection = 1e-6f;
  direction = Normalized(LengthSquared(Flat(direction)) < LeastDirection ? Tf().Forward() : Flat(direction));
  const auto roll = PlayRoll(LoadTier());
  if (!roll->EntranceSuccess()) return false;

  IsFallRolling = true;
  FollowFallRoll(roll, ++_fallRollId).Detach();
  DodgeRunPoint.Begin(roll->ExitSuccess());
  Face(direction);
  _forceLook = direction;
  ScaleRollDistance(roll);
  RaiseDiveRolled(0, false);
  PlayRollSound(LoadTier());
  Guarded(this, [&] { provider.Rolled(fall); });
  KeepRollInvulnerable(roll, RollInvulnerability).Detach();
  return true;
}

Task<> PlayerMover::FollowFallRoll(Ptr<ITransitionResult> roll, int id) {
  co_await roll->WaitForExit();
  if (!IsFallRolling || id != _fallRollId) co_return;
  IsFallRolling = false;
  co_await EndRollWith(roll);
}

void PlayerMover::KnockDown(std::optional<Vec3> playerForward) {
  if (!_player->Health()->IsAlive() || IsFallRolling) return;
  const Vec3 facing = playerForward.value_or(Tf().Forward());
  const FallingDown blow{.IsBlow = true, .AttackerDirection = playerForward};
  if (auto roll = TryGetFallRoll(blow); roll && TryRollInsteadOfFalling(-facing, *roll, blow)) return;

  const auto fall = _charAnimator->Play({.Animation = "Armed-Knockdown", .LockLayer = true, .IgnoreLocked = true});
  if (!fall->EntranceSuccess()) return;
  Face(facing);
  _forceLook = Flat(facing);
  LieAndGetUp(fall).Detach();
}

Task<> PlayerMover::LieAndGetUp(Ptr<ITransitionResult> fall) {
  if (co_await fall->WaitForEvent("hit")) PlayImpact(_fallVfx, _fallSoundRef);
  if (co_await fall->WaitForExit() && _player->Health()->IsAlive())
    _charAnimator->Play({.Animation = "Armed-Getup1", .LockLayer = true, .IgnoreLocked = true});
}
