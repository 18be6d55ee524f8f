#include "game/ui/windows/offers/pack_preview.hpp"

#include <algorithm>

#include "engine/assets/template.hpp"
#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/texture.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/economy/offers/donate_pack.hpp"
#include "game/items/definitions/item_data.hpp"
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

void PackPreviewStage::Show(const Ptr<DonatePack>& pack) {
  if (std::exchange(_pack, pack) == pack) return;
  for (auto piece : _table->FindAllBelow<PackPreviewPiece>(true)) {
    const auto isThis = [&](const Reward& reward) { return reward.Item == piece->Item(); };
    piece->Object().SetActive(std::ranges::any_of(pack->Rewards(), isThis));
  }
}

Task<> PackPreviewPiece::ShowItem() {
  const Ptr<Template> model = co_await _item->DropPrefab().LoadSafe(&Object());
  if (!model || !Alive()) co_return;
  CopyLook(model->Root(), Object());
  Object().SetLayer(Layers::Index("PackPreview"), true);
}

void PackPreviewImage::Describe(Fields& f) { f("image", _image, Fill::Self); }

void PackPreviewImage::Show(AssetReferenceScene scene, Ptr<DonatePack> pack) {
  _scene = std::move(scene);
  _pack = std::move(pack);
}

void PackPreviewImage::OnFrame() {
  const auto stage = PackPreviewStage::In(_scene);
  if (stage) stage->Show(_pack);
  const Ptr<Texture> picture = stage ? stage->Picture() : nullptr;
  if (_image->Shown() == picture) return;
  _image->Show(picture);
  _image->SetEnabled(bool(picture));
}
