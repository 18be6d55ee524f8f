// A statue that comes down from its perch behind the hero's back, stands still while he looks at it, and strikes him.
#pragma once
#include "engine/scene/scene_object.hpp"

class AudioEffect;
class NavAgent;
class ParticleSystem;

class EchoesSentinel : public Component {
 public:
  void Wake();
  Task<> Settle();  // it goes back to its perch, and stays there

  Event<EchoesSentinel&> Struck;  // it has hit the hero

  bool IsAwake() const { return bool(_awake); }
  bool IsFrozen() const { return _isFrozen; }

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> Haunt(CancelToken awake);
  Task<> StepDown(CancelToken awake);
  Task<bool> Hunt(CancelToken awake);  // returns true after a blow, even one that misses
  Task<> Strike(CancelToken awake);
  Task<> StepHome(CancelToken token);

  bool IsHeroNear() const;
  bool IsWatched() const;
  bool ReachesHero() const;
  void SetFrozen(bool frozen);
  void ShowDust(bool shown) const;

  Ref<Transform> _body, _perch, _home;  // the statue, its perch, and the ground in front of the perch
  Ref<NavAgent> _agent;                 // on the body
  float _speed = 2.2f, _gazeRange = 22, _stepSeconds = 0.35f;
  Ref<ParticleSystem> _dust;
  Ptr<AudioEffect> _grindSfx, _strikeSfx;

  std::vector<Ref<EchoesSentinel>> _fellows;
  CancelSource _awake;
  Task<> _haunting;
  bool _isFrozen = false;
};
