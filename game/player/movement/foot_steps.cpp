#include "game/player/movement/foot_steps.hpp"

#include "engine/sound/sound_source.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/pose/player_weight_inertia.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/props/footprints/foot_print_stamps.hpp"
#include "game/props/surfaces/ground_material_provider.hpp"
#include "game/props/water.hpp"

REGISTER_TYPE(FootSteps);

namespace {
constexpr float FullDepth = 0.7f;
constexpr int SoftStep = 1;
constexpr float DominantClipWeight = 0.5f, SlowBlendMinClipWeight = 0.15f, SlowBlendMaxSpeed = 0.5f;
constexpr float MinSameFootInterval = 0.3f;
}  // namespace

void FootSteps::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("leftFoot", _leftFoot, Fill::Required);
  f("rightFoot", _rightFoot, Fill::Required);
  f("stepsSoundsPreset", _sounds, Fill::Required);
  f("vfxStepWaterShallow", _vfxStepWaterShallow);
  f("vfxStepWaterMid", _vfxStepWaterMid);
  f("vfxStepWaterDeep", _vfxStepWaterDeep);
  f("dustStepParticles", _effects.Dust);
  f("inertiaSfxLoop", _inertiaSfxLoop);
}

void FootSteps::OnCreated() {
  _player->Animator()->EventFired.Add(this, &FootSteps::OnEventFired);
  _effects.Grounds = FootPrintsSettings::Load();
}

// His gear rattles as he starts, stops and turns.
void FootSteps::OnFrame() {
  constexpr float LoudestByTier[] = {0, 0.05f, 0.25f}, ChangePerSecond = 2;
  if (!_inertiaSfxLoop) return;
  const auto inertia = Find<PlayerWeightInertia>();
  const float wanted = inertia ? inertia->NormalizedInertiaLoad() * LoudestByTier[_player->Stats().GearMassTier()] : 0;
  _inertiaSfxLoop->Volume = MoveTowards(_inertiaSfxLoop->Volume, wanted, ChangePerSecond * float(Time::Delta()));
}

Ref<Water> FootSteps::WaterAround() const {
  return CurrentWater.empty() || WaterExcluder::KeepsDry(*this) ? nullptr : CurrentWater.front();
}

float FootSteps::NormalizedWaterCurrentWaterHeight() const {
  const auto water = WaterAround();
  return water ? Clamp01(std::abs(water->Tf().Position().Y - Tf().Position().Y) / FullDepth) : 0;
}

void FootSteps::Restore() {
  CurrentWater.clear();
  CurrentExcluders.clear();
}

bool FootSteps::OnAnimationEvent(Name function, const AnimationEvent& event) {
  const bool isCertain = function == "StepL" || function == "StepR";
  if (!isCertain && function != "FootL" && function != "FootR") return false;
  const bool isLeft = function == "StepL" || function == "FootL";
  if (isCertain || event.Weight > DominantClipWeight) Step(isLeft ? *_leftFoot : *_rightFoot, false);
  return true;
}

void FootSteps::OnEventFired(const AnimationEvent& event) {
  if (event.Text == "StepL") OnStepEvent(event, *_leftFoot, _leftSteppedAt);
  if (event.Text == "StepR") OnStepEvent(event, *_rightFoot, _rightSteppedAt);
  if (event.Text == "ledge-grab") Play(_sounds->Ladder, Tf().Position());
  if (event.Text == "ladder-step") {
    const auto ladder = _player->Mover().Climber().Ladder();
    const bool hasOwnSound = ladder && ladder->StepSoundRef().IsSet();
    Play(hasOwnSound ? ladder->StepSoundRef() : _sounds->Ladder, Tf().Position());
  }
}

FootSteps::StepKind FootSteps::KindOf(float clipWeight, bool softClip, float locomotionSpeed, double sinceSameFoot) {
  if (clipWeight > DominantClipWeight) return softClip ? StepKind::Soft : StepKind::Normal;
  const bool creeps = clipWeight >= SlowBlendMinClipWeight && locomotionSpeed <= SlowBlendMaxSpeed;
  return creeps && sinceSameFoot >= MinSameFootInterval ? StepKind::Soft : StepKind::None;
}

void FootSteps::OnStepEvent(const AnimationEvent& event, const Transform& foot, double& steppedAt) {
  const Animator& animator = _player->Animator()->Animator();
  const float speed = Length(Vec2{animator.Float("x"), animator.Float("y")});
  const StepKind kind = KindOf(event.Weight, event.Integer == SoftStep, speed, Time::Now() - steppedAt);
  if (kind == StepKind::None) return;
  steppedAt = Time::Now();
  Step(foot, kind == StepKind::Soft);
}

void FootSteps::Step(const Transform& foot, bool isSoft) {
  constexpr float Above = 0.1f, Reach = 0.5f;
  if (const auto inertia = Find<PlayerWeightInertia>()) inertia->OnStep();
  PlayerMover& mover = _player->Mover();
  mover.MaxSpeedScaler.Set("water", Clamp01(1.4f - 0.5f * NormalizedWaterCurrentWaterHeight()));
  mover.SprintDisabler.Set("water", IsInDeepWater());

  const float volume = mover.StepVolume() * (isSoft ? _sounds->SoftStepVolume : 1);
  for (IEquipmentSlot* slot : _player->Equipment().ArmourSlots())
    if (auto armour = slot->Data().As<ArmourData>()) Play(armour->AdditionalStepSound(), Tf().Position(), volume);

  const auto ground = Physics::Ray(foot.Position() + Vec3::Up * Above, -Vec3::Up, Reach, FootPrintStamps::GroundMask(),
                                   Triggers::Ignore);
  if (IsInWater())
    Wade(foot, volume);
  else if (ground)
    StepOnLand(foot, *ground, volume, isSoft);
  if (ground) Stepped.RaiseLogged(foot, *ground);
}

void FootSteps::StepOnLand(const Transform& foot, const CastHit& ground, float volume, bool isSoft) {
  if (volume > 0) PlayGroundSound(ground, volume);
  if (!isSoft) _effects.Emit(foot.Position(), ground);
  const int gearTier = _player->Stats().GearMassTier();
  if (gearTier == 1) Play(_sounds->AddMidWeightStepSound, ground.Point, volume);
  if (gearTier == 2) Play(_sounds->AddHeavyWeightStepSound, ground.Point, volume);
}

void FootSteps::PlayGroundSound(const CastHit& ground, float volume) const {
  const auto material = ground.Collider->Find<GroundMaterialProvider>();
  if (material && material->Sfx())
    SoundManager::PlaySfx(material->Sfx(), ground.Point, false, volume);
  else
    Play(material ? material->SfxRef() : _sounds->Fallback, ground.Point, volume);
}

// The sounds of the two nearest depths are mixed.
void FootSteps::Wade(const Transform& foot, float volume) const {
  constexpr float ShallowUpTo = 0.25f;
  constexpr double SplashSeconds = 2;
  const float height = NormalizedWaterCurrentWaterHeight();
  const bool isDeep = IsInDeepWater();
  const float mix = Clamp01(2 * height - (isDeep ? 1.f : 0.f));
  Play(isDeep ? _sounds->WaterMid : _sounds->WaterShallow, Tf().Position(), volume * (1 - mix));
  Play(isDeep ? _sounds->WaterDeep : _sounds->WaterMid, Tf().Position(), volume * mix);

  const auto& splash = isDeep ? _vfxStepWaterDeep : height > ShallowUpTo ? _vfxStepWaterMid : _vfxStepWaterShallow;
  Effects::Play(splash, Vec3{foot.Position().X, WaterAround()->Surface(), foot.Position().Z}, SplashSeconds);
}

void FootSteps::Play(const AssetRef<AudioEffect>& sound, Vec3 position, float volume) {
  if (volume > 0 && sound.IsSet()) SoundManager::PlaySfx(sound, position, false, volume).Detach();
}
