// Spins its object, even while the game is paused: an ornament.
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

class SimpleRotator : public Component {
 public:
  Vec3 RotateAngle;  // degrees a second about its own axes

  void OnFrame() override {
    const Quat turn = Quat::Euler(RotateAngle * float(Time::Delta(Clock::Unscaled)));
    Tf().SetLocalRotation(Normalized(Tf().LocalRotation() * turn));
  }
  void Describe(Fields& f) override { f("rotateAngle", RotateAngle); }
};
REGISTER_TYPE(SimpleRotator);
