// The animations and the strike of one leap out of deep water. The code that creates it moves the body.
#pragma once
#include "engine/core/task.hpp"
#include "engine/scene/scene_object.hpp"

class CharacterAnimator;
class CharacterBase;
class ITransitionResult;
class IWaterLeapStriker;
class NpcEquipment;
class RootMotion;

// Call Crouch, then Rising in every frame of the rise, then TakeOff(0) and Land. While it exists, hits don't make the
// body flinch, and its animations don't move it. It does nothing for a body whose animator lacks ReadyState.
class FishmanWaterLeap : public Entity {
 public:
  static constexpr float SpearPushOff = 0, MacePushOff = 0.3f;  // seconds left of the rise when it takes off
  static constexpr Name ReadyState = "WaterLeap-Ready", Key = "water-leap";

  explicit FishmanWaterLeap(SceneObject& body);
  ~FishmanWaterLeap() override;

  void Crouch();
  void Rising(float secondsLeft);
  void TakeOff(float secondsToJump);  // only the first call counts
  Task<bool> Land();                  // whether the landing was played to its end

 private:
  bool CanPlay() const;
  bool HoldsSpear() const;
  Ptr<ITransitionResult> Play(Name withMace, Name withSpear, float crossFade);
  void Strike();
  void Hold(bool isHeld);

  Ref<CharacterAnimator> _animator;
  Ref<CharacterBase> _character;
  Ref<NpcEquipment> _equipment;
  Ref<IWaterLeapStriker> _striker;
  Ref<RootMotion> _rootMotion;
  bool _tookOff = false, _struck = false;
};
