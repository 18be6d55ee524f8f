#include "game/ui/windows/offers/pack_preview.hpp"

#include <algorithm>

#include "engine/assets/template.hpp"
#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/texture.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/rendering/look_copy.hpp"

REGISTER_TYPE(PackPreviewStage);
REGISTER_TYPE(PackPreviewPiece);
REGISTER_TYPE(PackPreviewImage);

static std::vector<Ref<PackPreviewStage>> stages;  // of all loaded scenes

Ref<PackPreviewStage> PackPreviewStage::In(const AssetReferenceScene& scene) {
  const auto found = std::ranges::find_if(
      stages, [&](auto& stage) { return WorldStreamer::FindLoaded(stage->Object().InScene()) == scene; });
  return found == stages.end() ? nullptr : *found;
}

void PackPreviewStage::Describe(Fields& f) {
  f("camera", _camera, Fill::Child);
  f("table", _table, Fill::Required);
  f("pictureSize", _pictureSize);
  f("degreesPerSecond", _degreesPerSecond);
}

void PackPreviewStage::OnCreated() {
  _camera->Target = _picture = Texture::CreateTarget(_pictureSize, _pictureSize);
  stages.push_back(this);
}

void PackPreviewStage::OnDestroyed() { std::erase(stages, Ref<PackPreviewStage>(this)); }

void PackPreviewStage::OnFrame() {
  const float turn = _degreesPerSecond * float(Time::Delta(Clock::Unscaled));
  _table->SetLocalRotation(Normalized(Quat::Euler(0, turn, 0) * _table->LocalRotation()));
}

void PackPreviewPiece::OnCreated() {
  CopyLook(_model->Root(), Object());
  Object().SetLayer(Layers::Index("PackPreview"), true);
}

void PackPreviewImage::Describe(Fields& f) { f("image", _image, Fill::Self); }

void PackPreviewImage::OnFrame() {
  const auto stage = PackPreviewStage::In(_scene);
  const Ptr<Texture> picture = stage ? stage->Picture() : nullptr;
  if (_image->Shown() == picture) return;
  _image->Show(picture);
  _image->SetEnabled(bool(picture));
}
