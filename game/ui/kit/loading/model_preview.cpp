#include "game/ui/kit/loading/model_preview.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/scene.hpp"
#include "game/rendering/look_copy.hpp"

REGISTER_TYPE(ModelPreview);

static constexpr int PictureSize = 768;  // in pixels

void ModelPreview::Describe(Fields& f) {
  f("camera", _camera, Fill::Child);
  f("previewHolder", _previewHolder, Fill::Required);
  f("degreesPerSecond", _degreesPerSecond);
}

void ModelPreview::OnCreated() {
  _camera->Target = _picture = Texture::CreateTarget(PictureSize, PictureSize);
  SetVisible(false);
}

void ModelPreview::OnFrame() {
  const float turn = _degreesPerSecond * float(Time::Delta(Clock::Unscaled));
  _previewHolder->SetLocalRotation(Normalized(Quat::Euler(0, turn, 0) * _previewHolder->LocalRotation()));
}

void ModelPreview::SetVisible(bool visible) {
  _camera->SetEnabled(visible);
  _previewHolder->Object().SetActive(visible);
  SetEnabled(visible);
}

bool ModelPreview::IsVisible() const { return _camera->Enabled(); }

void ModelPreview::Show(const SceneObject& model) {
  if (_shown) _shown->DestroyNow();
  Scene& scene = *Object().InScene();
  _shown = &scene.Create(model.Name, _previewHolder.Get());
  _previewHolder->SetLocalRotation(Quat::Identity);

  const Bounds bounds = CopyLook(model, *_shown);
  _shown->SetLayer(Layers::Index("loading-screen"), true);
  if (bounds.IsEmpty()) return;

  // The model is scaled so that it fits into the picture however it turns. A model that lies along z, such as a blade,
  // is set up at a slant.
  const Vec3 size = bounds.Size();
  const float scale = _camera->OrthographicSize / std::max(Length(bounds.Extents()), 0.01f);
  const bool isFlat = 2 * size.X < std::min(size.Y, size.Z);  // like a shield, whose face is to be seen first
  const Quat slant =
      size.Z > 2 * std::max(size.X, size.Y) ? Quat::Euler(-60, 90, 0) : Quat::Euler(0, isFlat ? 240 : 150, 0);
  _shown->Tf().SetLocalScale(Vec3::One * scale);
  _shown->Tf().SetLocalPose(slant * (_previewHolder->Position() - bounds.Center()) * scale, slant);
}

float ModelPreview::HalfHeight() const {
  Bounds bounds = Bounds::Nothing();
  if (_shown)
    for (auto part : _shown->FindAllBelow<MeshRenderer>(true)) bounds = bounds.With(part->WorldBounds());
  return bounds.IsEmpty() ? 0 : bounds.Extents().Y;
}
