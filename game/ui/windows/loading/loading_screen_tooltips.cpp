#include "game/ui/windows/loading/loading_screen_tooltips.hpp"

#include "engine/core/random.hpp"
#include "engine/core/start_up.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/loading/loading_screen_tooltip_data.hpp"
#include "game/ui/kit/loading/model_preview.hpp"

REGISTER_TYPE(LoadingScreenTooltips);
START_UP(ResetStatics, [] { LoadingScreenTooltips::AllowTooltips = true; });

namespace {
constexpr int NotableStars = 5;

template <class T> const T& AnyOf(const std::vector<T>& all) { return all[size_t(Random::Int(0, int(all.size())))]; }

bool LooksGoodAlone(const ItemData& item) {
  return !item.ItemCategory().Is(ItemCategory::Gloves) && !item.ItemCategory().Is(ItemCategory::Boots);
}
}  // namespace

void LoadingScreenTooltips::Describe(Fields& f) {
  f("loadingScreen", _loadingScreen, Fill::Parent);
  f("label", _label, Fill::Required);
  f("itemName", _itemName, Fill::Required);
  f("picture", _picture, Fill::Required);
  f("stage", _stage, Fill::Required);
  f("hintSeconds", _hintSeconds);
}

void LoadingScreenTooltips::OnCreated() {
  _label->Clear();
  _itemName->Clear();
  Hide();
  _loadingScreen->Begins.Add(this, [this](ILoadingScreen&) { ChooseTip(); });
  _loadingScreen->FullHided.Add(this, [this](ILoadingScreen&) { Hide(); });
}

void LoadingScreenTooltips::OnFirstFrame() {
  if (_loadingScreen->IsInProcess() && !_label->Key().IsSet()) ChooseTip();
}

void LoadingScreenTooltips::OnFrame() {
  const bool isDue = _tooltipPending || Time::Now(Clock::Unscaled) - _hintShownAt >= _hintSeconds;
  if (isDue && _loadingScreen->IsInProcess()) ChooseTip();
}

void LoadingScreenTooltips::OnDestroyed() {
  if (_preview) _preview->Object().Destroy();
}

void LoadingScreenTooltips::Hide() {  // frees the model, whose picture takes megabytes, until the next loading
  if (_preview) _preview->Object().Destroy();
  _preview = nullptr;
  _shownPreview.Release();
  _picture->Show(nullptr);
  _picture->SetEnabled(false);
}

void LoadingScreenTooltips::ChooseTip() {
  _tooltipPending = _loadingPreview;
  if (_tooltipPending) return;
  _hintShownAt = Time::Now(Clock::Unscaled);
  if (!AllowTooltips) return;

  std::vector<Ptr<LoadingScreenTooltipData>> matching;
  for (auto& tip : Facade::Tooltips)
    if (tip && tip->IsShownOn(InputDeviceChangeHandler::CurrentInputType())) matching.push_back(tip);
  if (matching.empty()) return;
  const LoadingScreenTooltipData& tip = *AnyOf(matching);
  _label->Subscribe(tip.Text());

  std::vector<Exhibit> exhibits = ExhibitsOf(tip);
  if (exhibits.empty()) exhibits = Borrowed();
  if (!exhibits.empty()) ShowModel(AnyOf(exhibits)).Detach();
}

std::vector<LoadingScreenTooltips::Exhibit> LoadingScreenTooltips::ExhibitsOf(const LoadingScreenTooltipData& tip) {
  std::vector<Exhibit> all;
  for (auto& item : tip.Items())
    if (item && item->DropPrefab().IsSet()) all.push_back({item->DropPrefab(), item->Name()});
  if (all.empty())
    for (auto& model : tip.Prefabs()) all.push_back({model, {}});
  return all;
}

// Returns models for a tip without its own: from all tips, sets and five-star equipment. An item may be listed twice.
std::vector<LoadingScreenTooltips::Exhibit> LoadingScreenTooltips::Borrowed() {
  std::vector<Exhibit> all;
  auto add = [&](const ItemData& item) {
    if (item.DropPrefab().IsSet()) all.push_back({item.DropPrefab(), item.Name()});
  };
  for (auto& tip : Facade::Tooltips)
    if (tip)
      for (auto& item : tip->Items())
        if (item) add(*item);
  for (auto& [equipment, sets] : Facade::EquipmentSetsByEquipment)
    if (equipment && LooksGoodAlone(*equipment)) add(*equipment);
  for (auto& item : Facade::Items)
    if (item.As<EquipmentData>() && item->Rarity() && item->Rarity()->StarsCount() == NotableStars &&
        LooksGoodAlone(*item))
      add(*item);
  for (auto& tip : Facade::Tooltips)
    if (tip)
      for (auto& model : tip->Prefabs())
        if (model.IsSet()) all.push_back({model, {}});
  return all;
}

Task<> LoadingScreenTooltips::ShowModel(Exhibit exhibit) {
  _loadingPreview = true;
  const Finally arrived{[&] { _loadingPreview = false; }};
  const auto handle = exhibit.Model.Load();
  const Ptr<Template> model = co_await handle.Wait();
  if (!Alive() || !_loadingScreen->IsInProcess()) co_return;
  if (!_preview) {
    _preview = &Clone(*_stage->Get<ModelPreview>());
    _preview->Object().SurviveSceneLoads();
    _picture->Show(_preview->Picture());
  }
  _shownPreview = handle;
  _preview->SetVisible(true);
  _preview->Show(model->Root());
  _picture->SetEnabled(true);
  _itemName->Clear();
  _itemName->Subscribe(exhibit.Name);
}
