// Raises Stepped when a creature's foot comes down, which events of its animation clips report.
#pragma once
#include "engine/animation/animation_event.hpp"
#include "game/props/footprints/foot_prints_settings.hpp"

class CharacterBase;

enum class CreatureStepEvents : uint8_t {
  Measured,              // "step-l", "step-r" and "step-leg N"
  MeasuredAndHeroClips,  // also "StepL" and "StepR", and the functions FootL and FootR
};

// It is on the figure's object, as is the animator. A figure that belongs to no character leaves no prints.
class CreatureFootSteps : public Component, public AnimationReceiver {
 public:
  static inline Event<const CreatureFootSteps&, const Transform&> Stepped;

  CreatureFootShape Shape() const { return _shape; }
  float Size() const { return _size; }
  float MudSize() const { return _mudSize; }
  bool IsLeft(const Transform& foot) const;
  bool Treads() const;
  static bool Treads(const CharacterBase& character);

  bool OnAnimationEvent(Name function, const AnimationEvent& event) override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnEventFired(const AnimationEvent& event);
  void Step(const AnimationEvent& event, Ref<Transform> foot, double& steppedAt, float minInterval) const;

  Ref<Transform> _leftFoot, _rightFoot;  // null: those of a human body
  std::vector<Ref<Transform>> _legs;
  CreatureFootShape _shape = CreatureFootShape::Boot;
  float _size = 1, _mudSize = 1;
  CreatureStepEvents _events = CreatureStepEvents::Measured;
  bool _treadsDespiteBody = false;

  Ref<CharacterBase> _character;
  double _leftSteppedAt = -Infinity, _rightSteppedAt = -Infinity;
  std::vector<double> _legSteppedAt;
};
