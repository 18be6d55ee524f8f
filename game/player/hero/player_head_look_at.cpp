// Turns the hero's head to his current target.
#include "engine/animation/pose_constraint.hpp"
#include "engine/data/types.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"

// Its Weight is set to 0 while the hero rolls, hammers or shoots an arrow volley.
class PlayerHeadLookAt : public PoseConstraint {
 public:
  void OnFrame() override {
    if (_player->IsFrozenOrPetrified()) return;
    const float share = Clamp01(float(Time::Delta()) * _speed);
    const std::optional<Vec3> target = TargetInSight();
    _interest = Lerp(_interest, target ? 1.f : 0.f, share);
    if (target)
      _lookTarget->SetPosition(Lerp(_lookTarget->Position(), *target, share));
    else if (_interest <= 0)
      _lookTarget->SetPosition(Tf().Position());
  }

  void Bend() override { _rig->Weight = _interest * Weight; }

  void Describe(Fields& f) override {
    PoseConstraint::Describe(f);
    f("player", _player, Fill::Parent);
    f("speed", _speed);
    f("minDot", _minDot);
    f("lookTarget", _lookTarget, Fill::Required);
    f("rig", _rig, Fill::Required);
  }

 private:
  std::optional<Vec3> TargetInSight() const {
    const auto target = _player->TargetFinder().CurrentTargetCollider();
    if (!target) return std::nullopt;
    const Vec3 center = target->WorldBounds().Center();
    if (Dot(Tf().Forward(), Normalized(center - Tf().Position())) < _minDot) return std::nullopt;
    return center;
  }

  Ref<Player> _player;
  float _speed = 10;      // per second: how fast the head follows a target, and turns to or from one
  float _minDot = -0.5f;  // the cosine of the widest angle at which he still looks
  Ref<Transform> _lookTarget;
  Ref<PoseConstraint> _rig;  // aims the head at `_lookTarget`
  float _interest = 0;
};
REGISTER_TYPE(PlayerHeadLookAt);
