// Keeps a shadow or a glow on the ground below its object, turned in the direction that the object faces.
#include "engine/data/types.hpp"
#include "game/props/surfaces/ground_below.hpp"

class KeepOnGround : public Component {
 public:
  void OnLateFrame() override {
    constexpr float Reach = 4;
    const Vec3 own = Tf().Position();
    const auto hit = CastToGround(own + Vec3::Up, _castRadius, Reach);
    _fx->SetPose(hit && IsGround(*hit) ? hit->Point : own, Quat::Look(Flat(Tf().Forward())));
  }

  void Describe(Fields& f) override {
    f("fx", _fx, Fill::Required);
    f("castRadius", _castRadius);
  }

 private:
  Ref<Transform> _fx;
  float _castRadius = 0;
};
REGISTER_TYPE(KeepOnGround);
