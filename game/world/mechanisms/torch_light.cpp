// Makes the light of a flame flicker. The light is stronger in dark surroundings.
#include "engine/data/types.hpp"
#include "engine/render/light.hpp"
#include "engine/render/light_probes.hpp"
#include "game/core/ranged_float.hpp"

class TorchLight : public Component {
 public:
  void OnEnabled() override {
    _light->Intensity = 0;
    _isNewlyLit = true;
  }

  void OnFrame() override {
    // Until the first flicker. The light's own values may be those of the night or of a larger fire: it would flash.
    if (std::exchange(_isNewlyLit, false)) {
      _light->Intensity = Darkness() * _intensity.Middle();
      _light->Range = _range.Middle();
    }
    _flickerTimer += float(Time::Delta());
    if (_flickerTimer < _flickerSpeed) return;
    _flickerTimer = 0;
    _light->Intensity = Darkness() * _intensity.GetRandom();
    _light->Range = _range.GetRandom();
  }

  void Describe(Fields& f) override {
    f("light", _light, Fill::Self);
    f("intensity", _intensity);
    f("range", _range);
    f("flickerSpeed", _flickerSpeed);
  }

 private:
  static float GetBrightness(Color color) { return 0.3f * color.R + 0.59f * color.G + 0.11f * color.B; }

  float Darkness() const {
    constexpr float Daylight = 0.3f, Gloom = 0.1f, ShareByDay = 0.2f;
    const Color sky = LightProbes::At(_light->Tf().Position() + Vec3::Up).Ambient.Evaluate(Vec3::Up);
    return Lerp(ShareByDay, 1.f, InverseLerp(Daylight, Gloom, GetBrightness(sky)));
  }

  Ref<Light> _light;
  RangedFloat _intensity{1.8f, 2.2f}, _range{5, 8};
  float _flickerSpeed = 0.1f, _flickerTimer = 0;  // seconds between two changes, and since the last
  bool _isNewlyLit = false;
};
REGISTER_TYPE(TorchLight);
