/*
 * Takes the player through one craft: SelectSchema sets up the resources and bars, BeginCraft
 * takes the price and turns to the game page, and hits then arrive through ApplyHit. When the last
 * bar is completed, CompleteCraft swaps the resources for the piece. Finished and abandoned crafts
 * both end in CompleteMiniGame, which selects the same schema again and so builds new bars. The
 * routines share _craft: while it is set no second craft can begin, and cancelling it ends the
 * pauses between bars.
 */
#include "game/ui/windows/items/crafting/window_crafting.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "engine/scene/clone.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/app/rewards/window_received_item.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/items/crafting/crafted_set_achievements.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/save/schema/storage.hpp"
#include "game/ui/kit/small_windows/window_crafting_bar_difficulty.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/items/bench/item_choice_overlay.hpp"
#include "game/ui/windows/items/bench/required_resources_row.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/crafting/window_crafting_bar.hpp"

REGISTER_TYPE(Window_Crafting);
// The event is static and so outlives each window; clearing it here drops listeners left from
// before.
START_UP(ResetStatics, [] { Window_Crafting::ItemCrafted.Clear(); });

namespace {
constexpr double BeforeFirstBar = 0.25, BeforeSweep = 0.25, BetweenBars = 0.5, GradeSeconds = 0.25;
}

void Window_Crafting::OnCreated() {
  KorvaneWindow::OnCreated();
  _gradeIndicator->SetValue(0);
  _miniGamePage->SetActive(false);
  _hitButton->Clicked.Add(this, [this] { ClickedHit.Raise(); });
  _leaveButton->Clicked.Add(this, &Window_Crafting::Back);
  _beginCraftingButton->Clicked.Add(this, &Window_Crafting::BeginCraft);
  _selectSchemaOverlay->Chosen.Add(this, &Window_Crafting::SelectSchema);
  // FocusNextStep does nothing while the list is open, so the focus has to be offered again when
  // it hides.
  _selectSchemaOverlay->Hidden.Add(this, &Window_Crafting::FocusNextStep);
  SelectSchema(nullptr);
}

void Window_Crafting::InternalBack() {
  if (_isPieceMade) return;  // it is shown in a moment
  // Both pages are active while TurnPage runs, so the game counts as open only once the resources
  // page is off. Leaving it then forfeits the price, but the resources haven't been taken yet.
  if (_miniGamePage->ActiveSelf() && !_resourcesPage->ActiveSelf())
    CompleteMiniGame().Detach();
  else if (!_selectSchemaOverlay->Back())
    KorvaneWindow::InternalBack();
}

// Choosing

void Window_Crafting::SelectSchema(Ptr<IInventoryItem> schemaItem) {
  _schemaItem = std::move(schemaItem);
  // An item that isn't a schema leaves _schemaItem set but _schemaData null, so the other methods
  // test _schemaData to learn whether something is chosen.
  _schemaData = _schemaItem ? _schemaItem->Data<CraftingSchemaData>() : nullptr;
  // Raised before the bars are rebuilt: a listener that asks for NormalizedProgress now still gets
  // that of the old bars.
  SchemaSelected.Raise(_schemaData);
  PresentSchema();
  _requiredResources->Show(_schemaData ? _schemaData->GetRequiredResources(*_schemaItem)
                                       : std::vector<ResourceCount>());
  BuildBars();
  FocusNextStep();
}

void Window_Crafting::PresentSchema() {
  const bool isChosen = bool(_schemaData);
  _selectSchemaTooltip->SetActive(!isChosen);
  _beginCraftingButton->Object().SetActive(isChosen);
  _price->Object().SetActive(isChosen);
  if (isChosen) _price->Present(_schemaData->Price(), true);

  // A new adapter rather than a shared one, so that the flags set below don't mark the same item
  // in other cells.
  const auto cell = Make<UIInventoryItemAdapter>(isChosen ? _schemaItem : nullptr);
  cell->MultiSelectionEnabled = isChosen;  // both flags together show the check mark
  cell->IsSelected = isChosen;
  auto offerSchemas = [this](const auto&) {
    _selectSchemaOverlay->Show([](IInventoryItem& item) { return bool(item.Data<CraftingSchemaData>()); });
  };
  _selectedSchemaPresenter->Present(cell, {this, offerSchemas}, {this, [this](const auto&) { SelectSchema(nullptr); }});
}

void Window_Crafting::BuildBars() {
  // The list is emptied before the bars are destroyed, so that it never holds a destroyed one.
  for (auto bar : std::exchange(_bars, {})) bar->Object().DestroyNow();
  // Without a schema the loop doesn't run and no bars remain. With 5 levels and 3 difficulties,
  // bars 0 to 2 get their own and bars 3 and 4 share the last.
  for (int level = 0; _schemaData && level < _schemaData->CraftingLevels(); ++level) {
    auto& bar = Clone(*_bar->Get<Window_CraftingBar>(), Place::Under(*_barsHolder));
    bar.Initialize(GetItemClampedOrDefault(_difficulties, level));
    bar.SetActive(false);
    _bars.push_back(&bar);
  }
}

void Window_Crafting::FocusNextStep() {
  if (_selectSchemaOverlay->IsShown()) return;
  SceneObject& onFirstPage = _schemaData ? _beginCraftingButton->Object() : _selectedSchemaPresenter->Object();
  WindowFocus::Offer(_miniGamePage->ActiveSelf() ? &_hitButton->Object() : &onFirstPage);
}

// Forging

Task<> Window_Crafting::BeginCraft() {
  // The wallet comes last, after all the checks that can refuse, so that a refused craft costs
  // nothing.
  if (_craft || !_schemaData || !_requiredResources->CheckOrShake()) co_return;
  if (!Facade::Storage->CurrentCharacterStorage().Wallet.TrySpendCurrencyWithSignal(_schemaData->Price())) co_return;
  _craft = CancelSource::Linked(this);
  // Each routine keeps the token of its own craft, because CompleteMiniGame resets _craft and a
  // later craft sets a new source.
  const CancelToken craft = _craft;
  SoundManager::PlaySfx2D(_purchaseSfx);
  BeginCrafting.Raise();
  _gradeIndicator->SetValue(0);

  co_await TurnPage(_resourcesPage, _miniGamePage);
  co_await Wait::Seconds(BeforeFirstBar, craft);
  co_await PlayBar(_bars.front(), craft);
}

Task<> Window_Crafting::PlayBar(Ref<Window_CraftingBar> bar, CancelToken craft) {
  // Already the current bar during the pause, but not yet playing, so ApplyHit refuses strikes
  // until Play.
  _currentBar = bar;
  bar->SetActive(true);
  co_await Wait::Seconds(BeforeSweep, craft);
  bar->Play();
}

bool Window_Crafting::ApplyHit() {
  if (!_currentBar || !_currentBar->IsPlaying()) return false;  // between bars: a bar must not be completed twice
  const bool landed = _currentBar->ApplyHit();
  ApplyHitAsync().Detach();
  return landed;
}

Task<> Window_Crafting::ApplyHitAsync() {
  const CancelToken craft = _craft;
  // Computed after misses too, since it also moves the indicator. Misses don't end a bar; only
  // striking all its zones does.
  const float grade = CalculateCraftingGrade();
  if (!_currentBar->IsCompleted()) co_return;
  _currentBar->Stop();
  _currentBar->SetActive(false);

  // Bars are played in order. A bar that got no zones counts as completed and is passed over.
  const auto next = std::ranges::find_if(_bars, [](auto bar) { return !bar->IsCompleted(); });
  if (next == _bars.end()) {
    co_await CompleteCraft(grade);
    co_return;
  }
  co_await Wait::Seconds(BetweenBars, craft);
  co_await PlayBar(*next, craft);
}

int Window_Crafting::SumOverBars(int (Window_CraftingBar::*count)() const) const {
  int sum = 0;
  for (auto bar : _bars) sum += std::invoke(count, *bar);
  return sum;
}

// Ignores misses: with bars of 3 and 2 zones, 2 struck zones give 2 / 5 = 0.4.
float Window_Crafting::NormalizedProgress() const {
  const int zones = SumOverBars(&Window_CraftingBar::AllHitPointsCount);
  return zones < 1 ? 0 : float(SumOverBars(&Window_CraftingBar::CompletedHitsCount)) / float(zones);
}

float Window_Crafting::CalculateCraftingGrade() {
  const int zones = SumOverBars(&Window_CraftingBar::AllHitPointsCount);
  if (zones < 1) return 0;
  // Each miss cancels a struck zone. With 5 zones, 4 struck and 1 miss give 3 / 5 = 0.6, while 1
  // struck and 8 misses give -1.4, clamped to -1. Once all zones are struck, only the misses keep
  // the grade below 1.
  const int score =
      SumOverBars(&Window_CraftingBar::CompletedHitsCount) - SumOverBars(&Window_CraftingBar::MissedHitsCount);
  const float grade = std::clamp(float(score) / float(zones), -1.f, 1.f);
  Tweens::Value(this, _gradeIndicator->Value(), grade, GradeSeconds,
                [this](float at) { _gradeIndicator->SetValue(at); });
  return grade;
}

// Finishing

Task<> Window_Crafting::CompleteCraft(float craftingGrade) {
  // The exchange is made before the first wait, so closing the window during the pause can't lose
  // the piece.
  const Ptr<IInventoryItem> crafted = ConsumeResourcesAndReceiveCraftedItem(craftingGrade);
  // Blocks Back during the pause, which would otherwise start CompleteMiniGame a second time.
  _isPieceMade = true;
  co_await Wait::Seconds(BetweenBars, _craft);
  _isPieceMade = false;
  co_await CompleteMiniGame();
  co_await Facade::RewardsReceiver->ShowReceived({crafted}, Showing::AtOnce);
}

Ptr<IInventoryItem> Window_Crafting::ConsumeResourcesAndReceiveCraftedItem(float craftingGrade) {
  CraftingSchemaData& schema = *_schemaData;
  for (auto& each : schema.GetRequiredResources(*_schemaItem))
    InventoryExtensions::RemoveItems(Facade::Storage->CurrentCharacterStorage().Inventory, *each.Resource, each.Count);

  Reward result(schema.Result());
  result.ItemDurability = 1;
  const auto crafted =
      SourcedRewardsReceiver(*Facade::RewardsReceiver, ItemSource::Craft, schema.AssetName()).Receive(result).at(0);
  // The key contains the schema's guid, so each schema asks for a stream of its own.
  RandomStream rnd = PersistedRng::Take(fmt::format("{}/{}", PersistedRng::DomainCrafting, schema.Guid().ToString()));
  schema.SetupCraftingGrade(*_schemaItem, *crafted, craftingGrade, &rnd);
  schema.Result()->InitializeDrop(*crafted);
  CraftedSetAchievements::Crafted(*schema.Result());
  // Raised last, so that listeners find the resources taken and the piece graded and initialised.
  ItemCrafted.RaiseGuarded(schema);
  return crafted;
}

Task<> Window_Crafting::CompleteMiniGame() {
  // From here IsForging is false, but AwaitsAnswer stays true and BeginCraft stays blocked until
  // _craft is reset after the page has turned.
  _craft.Cancel();  // ends the routine that waits in a pause between bars
  if (_currentBar) _currentBar->Stop();
  EndCrafting.Raise();
  co_await TurnPage(_miniGamePage, _resourcesPage);
  _craft = {};
  // Choosing the same schema again refreshes the resources after a craft and replaces the played
  // bars with unplayed ones.
  SelectSchema(_schemaItem);
}

Task<> Window_Crafting::TurnPage(Ref<SceneObject> from, Ref<SceneObject> to) {
  to->SetActive(true);
  EnterAnimations(*to).Detach();
  co_await ExitAnimations(*from);
  // The window may have been closed during the animation. Throwing also ends the routines that
  // await this one, before they touch its members.
  if (!Alive()) throw Cancelled{};
  // Must come before FocusNextStep, which takes an active game page as the sign that the hit
  // button needs the focus.
  from->SetActive(false);
  FocusNextStep();
}

void Window_Crafting::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("resourcesPage", _resourcesPage, Fill::Required);
  f("selectedSchemaPresenter", _selectedSchemaPresenter, Fill::Required);
  f("selectSchemaTooltip", _selectSchemaTooltip, Fill::Required);
  f("selectSchemaOverlay", _selectSchemaOverlay, Fill::Required);
  f("requiredResources", _requiredResources, Fill::Required);
  f("pricePresenter", _price, Fill::Required);
  f("beginCraftingButton", _beginCraftingButton, Fill::Required);
  f("purchaseSfx", _purchaseSfx);
  f("miniGamePage", _miniGamePage, Fill::Required);
  f("barsHolder", _barsHolder, Fill::Required);
  f("bar", _bar, Fill::Required);
  f("difficulties", _difficulties);
  f("hitButton", _hitButton, Fill::Required);
  f("leaveButton", _leaveButton, Fill::Required);
  f("gradeIndicator", _gradeIndicator, Fill::Required);
}

void Window_Crafting::Validate(Checker& check) const {
  check.Expect(!_difficulties.empty(), "has no difficulties");
  // Each bar reads its difficulty when it is built, and Play picks one of the animations at
  // random, so neither may be missing.
  for (auto& difficulty : _difficulties)
    check.Expect(difficulty && !difficulty->Animations.empty(), "has a difficulty without animations");
}
