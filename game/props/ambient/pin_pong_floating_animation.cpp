// Bobs up and down around where it starts, and wanders to the sides.
#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/core/ranged_float.hpp"

class PinPongFloatingAnimation : public Component {
 public:
  void OnFirstFrame() override {
    // Drawn once, so that copies bob at different speeds while each keeps its own.
    _selectedSpeed = _speed.GetRandom();
    _startPosition = Tf().Position();
    _isDown = Random::Value() > 0.5f;
    PickTarget();
  }

  void OnFrame() override {
    constexpr float Arrived = 0.01f;
    if (Distance(Tf().Position(), _target) <= Arrived) {
      _isDown = !_isDown;
      PickTarget();
    }
    // MoveTowards stops at the target instead of passing it, so even a long frame ends in an
    // arrival.
    Tf().SetPosition(MoveTowards(Tf().Position(), _target, _selectedSpeed * float(Time::Delta())));
  }

  void Describe(Fields& f) override {
    f("up", _up);
    f("down", _down);
    f("offset", _offset);
    f("speed", _speed);
  }

 private:
  void PickTarget() {
    // Measured from the start and not from the last target, so the wandering doesn't add up. With
    // the defaults and a start at height 2, the targets alternate between 2.25 and 1.75.
    _target = _startPosition + Vec3::Up * (_isDown ? -_down : _up) + Flat(Random::InSphere()) * _offset;
  }

  float _up = 0.25f, _down = 0.25f, _offset = 0.1f;  // metres
  RangedFloat _speed{0.25f, 1};

  bool _isDown = false;
  Vec3 _target, _startPosition;
  float _selectedSpeed = 0;
};
REGISTER_TYPE(PinPongFloatingAnimation);
