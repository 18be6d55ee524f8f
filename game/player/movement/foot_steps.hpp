// The hero's feet: what is heard and seen of his steps, and the water in which he stands.
#pragma once
#include "engine/animation/animation_event.hpp"
#include "game/player/steps/step_effects.hpp"
#include "game/player/steps/steps_sounds.hpp"
#include "game/props/water_object.hpp"

class Player;
class SoundSource;

class FootSteps : public Component, public IWaterObject, public IWaterExcludeObject, public AnimationReceiver {
 public:
  enum class StepKind : uint8_t { None, Normal, Soft };

  Event<const Transform&, const CastHit&> Stepped;  // the foot, and the ground below it

  Ref<Water> WaterAround() const;  // null on land, and in a dry spot
  bool IsInWater() const { return bool(WaterAround()); }
  float NormalizedWaterCurrentWaterHeight() const;  // 1 from a depth of 0.7 m on
  bool IsInDeepWater() const { return NormalizedWaterCurrentWaterHeight() > 0.5f; }
  void Restore();  // he counts as dry until a Water adds him again

  // A clip with little weight in the blend makes steps only while the hero moves slowly, and only soft ones.
  static StepKind KindOf(float clipWeight, bool softClip, float locomotionSpeed, double sinceSameFoot);

  bool OnAnimationEvent(Name function, const AnimationEvent& event) override;
  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override { _effects.Dispose(); }
  void Describe(Fields& f) override;

 private:
  void OnEventFired(const AnimationEvent& event);
  void OnStepEvent(const AnimationEvent& event, const Transform& foot, double& steppedAt);
  void Step(const Transform& foot, bool isSoft);
  void StepOnLand(const Transform& foot, const CastHit& ground, float volume, bool isSoft);
  void Wade(const Transform& foot, float volume) const;
  void PlayGroundSound(const CastHit& ground, float volume) const;
  static void Play(const AssetRef<AudioEffect>& sound, Vec3 position, float volume = 1);

  Ref<Player> _player;
  Ref<Transform> _leftFoot, _rightFoot;
  Ptr<StepsSounds> _sounds;
  Ptr<Template> _vfxStepWaterShallow, _vfxStepWaterMid, _vfxStepWaterDeep;
  StepEffects _effects;
  Ref<SoundSource> _inertiaSfxLoop;
  double _leftSteppedAt = -Infinity, _rightSteppedAt = -Infinity;
};
