// Each region has its own sun and sky. They are blended like the fog, and by the same volumes.
#include "engine/data/types.hpp"
#include "engine/render/atmosphere.hpp"
#include "engine/render/light.hpp"
#include "game/world/air/fog_volume_system.hpp"

namespace {
struct LightOfDay {
  Color Sun, SkyLight, GroundLight;
  float Intensity = 1.7f, Ambient = 0.55f;

  void Add(const LightOfDay& other, float share) {
    Sun = Sun + other.Sun * share;
    SkyLight = SkyLight + other.SkyLight * share;
    GroundLight = GroundLight + other.GroundLight * share;
    Intensity += other.Intensity * share;
    Ambient += other.Ambient * share;
  }
  void Describe(Fields& f) {
    f("sun", Sun);
    f("intensity", Intensity);
    f("skyLight", SkyLight);
    f("groundLight", GroundLight);
    f("ambient", Ambient);
  }
};
}  // namespace

class RegionLight : public Component {  // on the object of a FogVolume
 public:
  LightOfDay Look;
  void Describe(Fields& f) override { Look.Describe(f); }
};
REGISTER_TYPE(RegionLight);

// On the sun's object. Outside of all regions, it restores the original light once, and then leaves the light to other
// code.
class Daylight : public Component {
 public:
  void OnLateFrame() override {
    if (!FogVolumeEvaluator::Instance) return;
    LightOfDay blend{Color::Clear, Color::Clear, Color::Clear, 0, 0};
    float taken = 0;
    const Vec3 place = FogVolumeEvaluator::Instance->Tf().Position();
    FogVolumeSystem::EachShareAt(place, [&](const FogVolume& volume, float share) {
      const auto region = volume.Find<RegionLight>();
      if (!region) return;
      blend.Add(region->Look, share);
      taken += share;
    });
    if (taken <= 0) {
      Restore();
      return;
    }
    const Atmosphere& air = Atmosphere::Current();
    if (!_plain) _plain = {_sun->Tint, air.SkyLight, air.GroundLight, _sun->Intensity, air.Ambient};
    blend.Add(*_plain, 1 - taken);
    Show(blend);
  }
  void OnDisabled() override { Restore(); }
  void Describe(Fields& f) override { f("sun", _sun, Fill::Self); }

 private:
  void Restore() {
    if (const auto plain = std::exchange(_plain, std::nullopt)) Show(*plain);
  }
  void Show(const LightOfDay& light) {
    Atmosphere& air = Atmosphere::Current();
    air.SkyLight = light.SkyLight;
    air.GroundLight = light.GroundLight;
    air.Ambient = light.Ambient;
    if (!_sun) return;
    _sun->Tint = light.Sun;
    _sun->Intensity = light.Intensity;
  }

  Ref<Light> _sun;
  std::optional<LightOfDay> _plain;
};
REGISTER_TYPE(Daylight);
