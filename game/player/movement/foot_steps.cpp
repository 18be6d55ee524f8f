#include "game/player/movement/foot_steps.hpp"

#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/pose/player_weight_inertia.hpp"
#include "game/props/water.hpp"

REGISTER_TYPE(FootSteps);

namespace {
constexpr float FullDepth = 0.7f;
constexpr int SoftStep = 1;
constexpr float DominantClipWeight = 0.5f, SlowBlendMinClipWeight = 0.15f, SlowBlendMaxSpeed = 0.5f;
constexpr float MinSameFootInterval = 0.3f;
}  // namespace

void FootSteps::Describe(Fields& f) {
  f("ladderSound", _ladderSound);
  f("player", _player, Fill::Self);
  f("stepSound", _stepSound);
  f("softStepVolume", _softStepVolume);
}

void FootSteps::OnCreated() { _player->Animator()->EventFired.Add(this, &FootSteps::OnAnimationEvent); }

Ref<Water> FootSteps::WaterAround() const {
  return CurrentWater.empty() || !CurrentExcluders.empty() ? nullptr : CurrentWater.front();
}

float FootSteps::NormalizedWaterCurrentWaterHeight() const {
  const auto water = WaterAround();
  return water ? Clamp01(std::abs(water->Tf().Position().Y - Tf().Position().Y) / FullDepth) : 0;
}

void FootSteps::Restore() {
  CurrentWater.clear();
  CurrentExcluders.clear();
}

void FootSteps::OnAnimationEvent(const AnimationEvent& event) {
  if (event.Text == "StepL") OnStepEvent(event, _leftSteppedAt);
  if (event.Text == "StepR") OnStepEvent(event, _rightSteppedAt);
  if (event.Text == "ladder-step" || event.Text == "ledge-grab") {
    const auto ladder = _player->Mover().Climber().Ladder();
    const bool hasOwnSound = ladder && ladder->StepSoundRef().IsSet();
    SoundManager::PlaySfx(hasOwnSound ? ladder->StepSoundRef() : _ladderSound, Tf().Position()).Detach();
  }
}

// A clip that hardly counts in the pose makes steps only while he creeps.
void FootSteps::OnStepEvent(const AnimationEvent& event, double& steppedAt) {
  const Animator& animator = _player->Animator()->Animator();
  const bool isDominant = event.Weight > DominantClipWeight;
  const bool creeps = event.Weight >= SlowBlendMinClipWeight && Time::Now() - steppedAt >= MinSameFootInterval &&
                      Length(Vec2{animator.Float("x"), animator.Float("y")}) <= SlowBlendMaxSpeed;
  if (!isDominant && !creeps) return;
  steppedAt = Time::Now();
  Step(!isDominant || event.Integer == SoftStep);
}

void FootSteps::Step(bool isSoft) {
  if (const auto inertia = Find<PlayerWeightInertia>()) inertia->OnStep();
  PlayerMover& mover = _player->Mover();
  mover.MaxSpeedScaler.Set("water", Clamp01(1.4f - 0.5f * NormalizedWaterCurrentWaterHeight()));
  if (IsInDeepWater())
    mover.SprintDisabler.Activate("water");
  else
    mover.SprintDisabler.TryDeactivate("water");

  const float volume = mover.StepVolume() * (isSoft ? _softStepVolume : 1);
  if (volume <= 0) return;
  for (IEquipmentSlot* slot : _player->Equipment().ArmourSlots())
    if (auto armour = slot->Data().As<ArmourData>(); armour && armour->AdditionalStepSound().IsSet())
      SoundManager::PlaySfx(armour->AdditionalStepSound(), Tf().Position(), false, volume).Detach();
  if (!IsInWater() && mover.LastGrounded()) SoundManager::PlaySfx(_stepSound, Tf().Position(), false, volume).Detach();
}
