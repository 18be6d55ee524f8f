// The animations and the strike of one leap out of deep water. Whoever makes it moves the body.
#pragma once
#include "engine/core/task.hpp"
#include "engine/scene/scene_object.hpp"

class CharacterAnimator;
class CharacterBase;
class ITransitionResult;
class IWaterLeapStriker;
class NpcEquipment;
class RootMotion;

// Crouch, Rising in every frame of the rise, TakeOff(0), Land. While it exists the body neither flinches nor is moved
// by its animations. For a body without the states it does nothing.
class FishmanWaterLeap : public Entity {
 public:
  static constexpr float SpearPushOff = 0, MacePushOff = 0.3f;  // so long before the end of the rise the charge begins
  static constexpr Name ReadyState = "WaterLeap-Ready", Key = "water-leap";

  explicit FishmanWaterLeap(SceneObject& body);
  ~FishmanWaterLeap() override;

  void Crouch();
  void Rising(float secondsLeft);
  void TakeOff(float secondsToJump);  // once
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
