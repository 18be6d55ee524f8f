// The one dodge button: a roll, a step back, or for the wearer of a ring a dash.
#include "engine/core/task_groups.hpp"
#include "engine/navigation/nav.hpp"
#include "game/animation/unlock.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/core/nearly_equal.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/hero/hero_achievements.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/movement/foot_steps.hpp"
#include "game/player/movement/locomotion_states.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/props/water.hpp"

namespace {
struct RollKind {
  Name State;
  float ExitOffset;
};
constexpr RollKind Rolls[] = {
    {"OneHand_Base_Low_Roll_F", 1.0f}, {"OneHand_Base_Roll_F", 0.9f}, {"OneHand_Base_Heavy_Roll_F", 0.8f}};
constexpr int Heaviest = 2;

constexpr float LeastRollInput = 0.05f, DodgeCrossFade = 0.1f;
constexpr float LeastPrice = 10, PriceShareOfStamina = 0.1f;
constexpr float DashDistance = 3.5f, DashSeconds = 0.2f;
constexpr Name RollDistanceScalerKey = "roll-distance";
}  // namespace

struct PlayerMover::Dodge {
  int Price = 0;
  bool IsExhausted = false;
  Callback<void()> Perfect;  // empty for an ordinary dodge
};

void PlayerMover::DiveRoll() {
  if (_charAnimator->Is("stun") || _player->IsStunned() || MoverDisabler.IsActive() || MovementDeactivator.IsActive() ||
      !IsEffectivelyGrounded())
    return;
  const bool rolls = Length(_moveDirection) > LeastRollInput;
  Dodge dodge{RollStaminaPrice(float(_player->Stamina().MaxValue()), nullptr,
                               rolls ? StaminaAction::Roll : StaminaAction::StepBack)};

  if (_charAnimator->Is("dodge-interrupt")) {  // out of a step back
    _charAnimator->SetLocked(false);
    dodge.Price *= 2;
  } else if (_charAnimator->Is("interacting")) {
    if (_charAnimator->IsNot("allow-movement-blend")) return;
    _animator->SetInteger("allow-movement-blend", 0);
    _charAnimator->SetLocked(false);
  }
  dodge.Perfect = PerfectDodge();
  if (dodge.Perfect) dodge.Price = 0;
  dodge.IsExhausted = _player->Exhaustion().IsExhaustedFor(dodge.Price);

  if (!rolls)
    StepBack(dodge).Detach();
  else if (!dodge.IsExhausted && _player->UniqueMechanics().Has<UM_Shadow>())
    DashInsteadOfRoll(dodge).Detach();
  else
    Roll(dodge).Detach();
}

int PlayerMover::RollStaminaPrice(float maxStamina, HeroStatSources* sources, StaminaAction action) const {
  const float share = maxStamina * PriceShareOfStamina;
  const float price =
      share > LeastPrice
          ? HeroStatSourcesRecording::Stat(
                sources, HeroStat::Stamina, share,
                HeroStatTerm::Times(maxStamina, HeroStatOperand::Number, PriceShareOfStamina, HeroStatOperand::Percent))
          : HeroStatSourcesRecording::Base(sources, LeastPrice);
  return CeilToInt(_player->Stats().StaminaPrice(action, price, nullptr, sources));
}

Ptr<ITransitionResult> PlayerMover::PlayRoll(int weight) {
  const auto roll = _charAnimator->Play({.Animation = Rolls[weight].State,
                                         .LockLayer = true,
                                         .CrossFade = DodgeCrossFade,
                                         .ExitFixedTimeOffset = Rolls[weight].ExitOffset,
                                         .IgnoreLocked = true});
  roll->SubscribeForEvent("roll-foot", this, [this] { _animator->SetInteger("roll-attack-allowed", 1); });
  return roll;
}

void PlayerMover::PlayRollSound(int weight) const {
  SoundManager::PlaySfx(weight < Heaviest ? _diveRollSfxRef : _heavyRollSfxRef, Tf().Position()).Detach();
}

Task<> PlayerMover::Roll(Dodge dodge) {
  const int weight = dodge.IsExhausted || HeavyRollOnlyActivator.IsActive()
                         ? Heaviest
                         : std::min(LoadTier() + _player->FootSteps().IsInDeepWater(), Heaviest);
  const auto roll = PlayRoll(weight);
  if (!roll->EntranceSuccess()) co_return;
  dodge.Perfect();
  ScaleRollDistance(roll);
  if (dodge.IsExhausted) _player->Exhaustion().PlayDodge(*roll);
  EndRollWith(roll).Detach();  // started first, so that its events come before code that waits for the run point
  DodgeRunPoint.Begin(roll->ExitSuccess());
  HeroAchievements::Increment(HeroAchievements::Rolls);
  TryPlayWaterRollFx();
  DropAll();
  SpendStamina(dodge.Price, dodge.IsExhausted);
  RaiseDiveRolled(dodge.Price, false);
  Face(_moveDirection);

  PlayRollSound(weight);
  for (IEquipmentSlot* slot : _player->Equipment().ArmourSlots())
    if (auto armour = slot->Data().As<ArmourData>())
      SoundManager::PlaySfx(armour->AdditionalRollSound(), Tf().Position()).Detach();

  co_await KeepRollInvulnerable(
      roll, dodge.IsExhausted ? _player->Exhaustion().RollInvulnerabilityDuration() : RollInvulnerability);
  TryPlayWaterRollFx();
}

Task<> PlayerMover::EndRollWith(Ptr<ITransitionResult> roll) {
  co_await roll->WaitForExit();
  _animator->SetInteger("roll-attack-allowed", 0);
  RaiseRollEnded();
  RaiseDodgeEnded();
}

Task<> PlayerMover::KeepRollInvulnerable(Ptr<ITransitionResult> roll, float seconds) {
  const int id = BeginInvulnerability();
  co_await roll->WaitForTime(seconds);
  EndInvulnerability(id);
}

int PlayerMover::BeginInvulnerability() {
  Object().SetLayer(Layers::Index("invulnerable-player"));
  return ++_invulnerabilityId;
}

// A dodge that another one cut short ends a frame later, and must not make the hero vulnerable during the new one.
void PlayerMover::EndInvulnerability(int id) {
  if (Alive() && id == _invulnerabilityId) Object().SetLayer(Layers::Index("player-controller"));
}

Task<> PlayerMover::StepBack(Dodge dodge) {
  const Name state =
      LocomotionStates::StepBackOf(_player->Equipment().ActiveHands(), dodge.IsExhausted ? Heaviest : LoadTier());
  const auto step = _charAnimator->Play({.Animation = state,
                                         .LockLayer = true,
                                         .CrossFade = DodgeCrossFade,
                                         .IgnoreLocked = true,
                                         .TransitionToSelf = true});
  if (!step->EntranceSuccess()) co_return;
  dodge.Perfect();
  if (dodge.IsExhausted) _player->Exhaustion().PlayStepBack(*step);
  TryPlayWaterRollFx();
  step->SubscribeForEvent("dash", this, [this] { _animator->SetInteger("dodge-interrupt", 1); });
  DodgeRunPoint.Begin(StepBackRunPoint(step));

  if (const PlayerInput& input = _player->Input(); input.IsMouseAimActive())
    Face(input.CharacterPlaneDirectionToMouse);
  else if (const auto target = _player->TargetFinder().CurrentTarget())
    Face(target->Tf().Position() - Tf().Position());
  DropAll();
  SpendStamina(dodge.Price, dodge.IsExhausted);
  RaiseSteppedBack(dodge.Price);

  co_await step->ExitSuccess();
  RaiseDodgeEnded();
  TryPlayWaterRollFx();
  _animator->SetInteger("dodge-interrupt", 0);
}

Task<bool> PlayerMover::StepBackRunPoint(Ptr<ITransitionResult> stepBack) {
  const Task<bool> dash = stepBack->WaitForEvent("dash"), exit = stepBack->ExitSuccess();
  const size_t first = co_await WhenAny({WithoutResult(dash), WithoutResult(exit)});
  co_return (first == 0 ? dash : exit).Result();
}

Task<> PlayerMover::DashInsteadOfRoll(Dodge dodge) {
  const Ref<UM_Shadow> ring = _player->UniqueMechanics().TryGet<UM_Shadow>();
  const auto pose = _charAnimator->Play({.Animation = "Armed-Fall",
                                         .LockLayer = true,
                                         .CrossFade = 0.05f,
                                         .ExitFixedTimeOffset = DashSeconds,
                                         .IgnoreLocked = true});
  if (!pose->EntranceSuccess()) co_return;
  dodge.Perfect();
  Face(_moveDirection);
  Vec3 destination = Tf().Position() + Tf().Forward() * (DashDistance * _player->Stats().RollDistanceScale());
  destination = Nav::Nearest(destination, 1).value_or(destination);
  SpendStamina(dodge.Price, false);
  RaiseDiveRolled(dodge.Price, true);
  HeroAchievements::Increment(HeroAchievements::Rolls);
  TryPlayWaterRollFx();

  {
    const CompletionSource<bool> dashed(nullptr);
    DodgeRunPoint.Begin(dashed.Task());
    Finally over{[&] { dashed.TrySet(!pose->ExitSuccess().Done() || pose->ExitSuccess().Result()); }};
    SoundManager::PlaySfx2D(ring->DashStartSfx).Detach();
    co_await InShadow(ring->DashMaterial,
                      {this, [this, destination] { return Dash(destination - Tf().Position(), DashSeconds); }});
    SoundManager::PlaySfx2D(ring->DashEndSfx).Detach();
    RaiseDodgeEnded();
    Unlock(*_charAnimator, *pose);
  }
  TryPlayWaterRollFx();
}

void PlayerMover::ScaleRollDistance(Ptr<ITransitionResult> roll) {
  const int version = ++_rollDistanceVersion;
  const float scale = _player->Stats().RollDistanceScale();
  if (NearlyEqual(scale, 1.f)) {
    RootMotionScaler.Remove(RollDistanceScalerKey);
    return;
  }
  RootMotionScaler.Set(RollDistanceScalerKey, scale);
  auto forget = [version](this auto, PlayerMover& self, Ptr<ITransitionResult> scaled) -> Task<> {
    co_await scaled->WaitForExit();
    if (self._rollDistanceVersion == version) self.RootMotionScaler.Remove(RollDistanceScalerKey);
  };
  forget(*this, roll).Detach();
}

void PlayerMover::RaiseDiveRolled(int staminaPrice, bool isDash) {
  LastRollWasDash = isDash;
  DiveRolled.RaiseLogged(staminaPrice);
}

void PlayerMover::TryPlayWaterRollFx() const {
  if (auto water = _player->FootSteps().WaterAround()) water->Roll(Tf().Position());
}
