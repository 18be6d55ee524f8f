// Gives one camera a fog of its own while it draws.
#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/atmosphere.hpp"
#include "engine/render/rendering.hpp"
#include "game/world/air/fog_volume.hpp"

// Replaces the scene's fog when its camera begins to draw and puts the previous one back when that
// camera has ended, so that other cameras keep the blend of the fog volumes. It listens to the
// render events only while enabled.
class SingleCameraFog : public Component {
 public:
  void OnEnabled() override {
    Render::CameraBegins.Add(this, &SingleCameraFog::Begin);
    Render::CameraEnded.Add(this, &SingleCameraFog::End);
  }
  void OnDisabled() override {
    Render::CameraBegins.Remove(this, &SingleCameraFog::Begin);
    Render::CameraEnded.Remove(this, &SingleCameraFog::End);
  }
  void Describe(Fields& f) override {
    f("camera", _camera, Fill::Self);
    f("fogVolumeData", _fogVolumeData);
  }

 private:
  // Begin and End share this test, so that the fog is put back for the same camera for which it
  // was saved.
  bool Serves(const Camera& camera) const { return _camera.Get() == &camera && _fogVolumeData; }
  void Begin(Camera& camera) {
    if (!Serves(camera)) return;
    const FogSettings own{true, _fogVolumeData->Color, _fogVolumeData->StartDistance, _fogVolumeData->EndDistance};
    // The old fog must be saved in the same step, since End has no other source for it.
    _saved = std::exchange(Atmosphere::Current().Fog, own);
  }
  void End(Camera& camera) {
    if (Serves(camera)) Atmosphere::Current().Fog = _saved;
  }

  Ref<Camera> _camera;
  Ptr<FogVolumeData> _fogVolumeData;
  FogSettings _saved;
};
REGISTER_TYPE(SingleCameraFog);
