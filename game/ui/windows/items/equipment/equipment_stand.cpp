/*
 * Shows a piece of equipment as the picture of a model on a separate stage, with the same picture
 * mirrored beneath it. Each stand clones its own stage when it is created and destroys it when it
 * goes, as the stage isn't placed under the stand. Enabling or disabling the stand switches the
 * stage with it.
 */
#include "game/ui/windows/items/equipment/equipment_stand.hpp"

#include "engine/assets/template.hpp"
#include "engine/data/types.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/ui/kit/loading/model_preview.hpp"

REGISTER_TYPE(EquipmentStand);

static constexpr Vec3 StagePosition{100, -2000, 0};  // far from the world, and from the loading screen's stage

// The taller the model, the lower its reflection lies, so that the two meet at its foot.
static float ReflectionHeight(float halfHeight) {
  constexpr float Flat = 0.1f, Tall = 1, Highest = 0.2f, Lowest = -1, UnitsPerMetre = 400 / 0.7f;
  // A half height of 0.1 gives 0.2 * 571.4, about 114, and 1 gives about -571. Halfway, 0.55 gives
  // -0.4 * 571.4, about -229.
  return Lerp(Highest, Lowest, InverseLerp(Flat, Tall, halfHeight)) * UnitsPerMetre;
}

void EquipmentStand::Describe(Fields& f) {
  f("previewImage", _previewImage, Fill::Required);
  f("previewImageMirrored", _previewImageMirrored, Fill::Required);
  f("mirroredTexture", _mirroredTexture, Fill::Required);
  f("stage", _stageTemplate, Fill::Required);
}

void EquipmentStand::OnCreated() {
  _stage = Clone(_stageTemplate->Root(), Place::At(StagePosition)).Find<ModelPreview>();
}

void EquipmentStand::OnDestroyed() {
  if (_stage) _stage->Object().Destroy();
}

void EquipmentStand::UseCamera(bool isSeen) {
  // Until a model has been loaded there is nothing to switch; Show makes the stage visible itself.
  if (_stage && _stage->HasModel()) _stage->SetVisible(isSeen);
}

Task<> EquipmentStand::Show(Ref<EquipmentData> equipment) {
  // A call during a load is dropped, not queued, so the model already loading is the one that
  // appears.
  if (!equipment || std::exchange(_isLoading, true)) co_return;
  const Finally done{[&] { _isLoading = false; }};
  const Ptr<Template> model = co_await equipment->DropPrefab().LoadSafe(&Object());
  // If the load fails or the stand is gone by then, the pictures are left untouched.
  if (!model || !Alive()) co_return;
  _stage->SetVisible(true);
  _stage->Show(model->Root());
  for (auto image : {_previewImage, _previewImageMirrored}) {
    image->Show(_stage->Picture());
    image->Object().SetActive(true);
  }
  // Comes after the model is shown, because HalfHeight is read from the stage. Only the height
  // changes; x is kept.
  _mirroredTexture->SetAnchoredPosition(
      {_mirroredTexture->AnchoredPosition().X, ReflectionHeight(_stage->HalfHeight())});
}
