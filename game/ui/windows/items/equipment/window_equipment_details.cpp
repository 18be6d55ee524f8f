#include "game/ui/windows/items/equipment/window_equipment_details.hpp"

#include "engine/assets/template.hpp"
#include "engine/data/types.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/ui/kit/loading/model_preview.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details_pages.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details_tab.hpp"

REGISTER_TYPE(Window_EquipmentDetails);

static constexpr Vec3 StagePosition{100, -2000, 0};  // far from the world, and from the loading screen's

// The taller the model, the lower its reflection lies, so that the two meet at its foot.
static float ReflectionHeight(float halfHeight) {
  constexpr float Flat = 0.1f, Tall = 1, Highest = 0.2f, Lowest = -1, UnitsPerMetre = 400 / 0.7f;
  return Lerp(Highest, Lowest, InverseLerp(Flat, Tall, halfHeight)) * UnitsPerMetre;
}

void Window_EquipmentDetails::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("itemName", _itemName);
  f("tabs", _tabs, Fill::Child);
  f("pages", _pages, Fill::Child);
  f("previewImage", _previewImage, Fill::Required);
  f("previewImageMirrored", _previewImageMirrored, Fill::Required);
  f("mirroredTexture", _mirroredTexture, Fill::Required);
  f("stage", _stageTemplate, Fill::Required);
}

void Window_EquipmentDetails::OnCreated() {
  KorvaneWindow::OnCreated();
  _stage = Clone(_stageTemplate->Root(), Place::At(StagePosition)).Find<ModelPreview>();
  for (size_t i = 0; i < _tabs.size(); ++i) {
    _pages.at(i)->Object().SetActive(_tabs[i]->IsOn());
    _tabs[i]->IsOnChanged.Add(this, [this, i](bool isOn) { OnTabChanged(i, isOn); });
  }
  _tabs.front()->SetIsOn(true);
}

void Window_EquipmentDetails::OnDestroyed() {
  if (_stage) _stage->Object().Destroy();
  KorvaneWindow::OnDestroyed();
}

void Window_EquipmentDetails::OnTabChanged(size_t index, bool isOn) {
  _pages[index]->Object().SetActive(isOn);
  if (!isOn) return;
  for (auto tab : _tabs) tab->SetIsOn(tab == _tabs[index]);
}

void Window_EquipmentDetails::Initialize(Ptr<IInventoryItem> item) {
  if (_itemName) _itemName->Subscribe(item->Name());
  ShowPreview(item->Data<EquipmentData>()).Detach();
  for (size_t i = 0; i < _tabs.size(); ++i) {
    _pages[i]->Initialize(item);
    _tabs[i]->SetIsInteractable(_pages[i]->AppliesToRings || !item->Data<RingData>());
  }
}

void Window_EquipmentDetails::ShowItemName(bool show) {
  if (_itemName) _itemName->Object().SetActive(show);
}

Task<> Window_EquipmentDetails::ShowPreview(Ref<EquipmentData> equipment) {
  if (!equipment || std::exchange(_preview, true)) co_return;
  const Finally done{[&] { _preview = false; }};
  const Ptr<Template> model = co_await equipment->DropPrefab().LoadSafe(&Object());
  if (!model || !Alive()) co_return;
  _stage->SetVisible(true);
  _stage->Show(model->Root());
  for (auto image : {_previewImage, _previewImageMirrored}) {
    image->Show(_stage->Picture());
    image->Object().SetActive(true);
  }
  _mirroredTexture->SetAnchoredPosition(
      {_mirroredTexture->AnchoredPosition().X, ReflectionHeight(_stage->HalfHeight())});
}

void Window_EquipmentDetails::InternalBack() {
  const auto shown = std::ranges::find_if(_pages, [](auto page) { return page->Object().ActiveSelf(); });
  if (shown == _pages.end() || !(*shown)->Back()) KorvaneWindow::InternalBack();
}
