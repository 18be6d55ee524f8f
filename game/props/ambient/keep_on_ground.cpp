// Keeps a shadow or a glow on the ground below its object, turned the way that the object is heading.
#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "game/props/surfaces/ground_material_provider.hpp"

class KeepOnGround : public Component {
 public:
  void OnLateFrame() override { _fx->SetPose(Ground().value_or(Tf().Position()), Quat::Look(Flat(Tf().Forward()))); }

  void Describe(Fields& f) override {
    f("fx", _fx, Fill::Required);
    f("castRadius", _castRadius);
  }

 private:
  // It looks through what merely stands there, which says of no material that it is made of it.
  std::optional<Vec3> Ground() const {
    constexpr int MostCasts = 10;
    constexpr float Beyond = 0.05f;
    Vec3 probe = Tf().Position() + Vec3::Up;
    for (int cast = 0; cast < MostCasts; ++cast) {
      const auto hit = CastDown(probe);
      if (!hit) break;
      if (hit->Collider->Find<GroundMaterialProvider>()) return hit->Point;
      probe.Y -= hit->Distance + Beyond;
    }
    return std::nullopt;
  }

  std::optional<CastHit> CastDown(Vec3 from) const {
    constexpr float Reach = 4;
    const LayerMask scenery = Layers::Mask({"Default"});
    if (_castRadius <= 0) return Physics::Ray(from, -Vec3::Up, Reach, scenery, Triggers::Ignore);
    return Physics::Sweep(Shape::Sphere(_castRadius), from, -Vec3::Up, Reach, scenery, Triggers::Ignore);
  }

  Ref<Transform> _fx;
  float _castRadius = 0;
};
REGISTER_TYPE(KeepOnGround);
