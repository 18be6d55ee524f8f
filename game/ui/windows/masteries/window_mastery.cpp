#include "game/ui/windows/masteries/window_mastery.hpp"

#include "engine/data/types.hpp"
#include "engine/input/input_feel.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"
#include "game/ui/kit/widgets/pointer_relays.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/masteries/tree/mastery_tree_zoom.hpp"
#include "game/ui/windows/masteries/tree/ui_mastery_tree.hpp"
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection.hpp"
#include "game/ui/windows/masteries/window_masteries_active_mastery_slot_indicator.hpp"
#include "game/ui/windows/masteries/window_mastery_info_panel.hpp"

class Window_Masteries;

REGISTER_TYPE(Window_Mastery);

void Window_Mastery::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("scroll", _scroll, Fill::Required);
  f("zoom", _zoom, Fill::Child);
  f("sky", _sky, Fill::Child);
  f("infoPanel", _infoPanel, Fill::Required);
  f("skillSlots", _skillSlots, Fill::Required);
  f("activeMasteries", _activeMasteries, Fill::Child);
  f("seeAllMasteries", _seeAllMasteries, Fill::Required);
  f("apply", _apply, Fill::Required);
  f("undoOne", _undoOne, Fill::Required);
  f("title", _title, Fill::Required);
  f("freePoints", _freePoints, Fill::Required);
  f("downgradePricePresenter", _downgradePricePresenter, Fill::Required);
  f("downgradeBackground", _downgradeBackground, Fill::Required);
  f("downgradeVfx", _downgradeVfx);
  f("downgradeSfx", _downgradeSfx);
  f("purchaseSfx", _purchaseSfx);
}

Task<Ref<Window_Mastery>> Window_Mastery::OpenTree(Ptr<MasteryData> masteryData, Mode mode) {
  const Ref<Window_Mastery> window = co_await WindowManager::CreateWindowAsync(WindowHandlers::MasteryTree);
  window->Initialize(masteryData, mode);
  window->Open();
  co_return window;
}

void Window_Mastery::Initialize(Ptr<MasteryData> masteryData, Mode mode) {
  const bool takesBack = mode == Mode::Downgrade;
  _masteryData = std::move(masteryData);
  _mode = mode;
  _skillSlots->Object().SetActive(!takesBack);
  _seeAllMasteries->Object().SetActive(!takesBack);
  _downgradeBackground->SetActive(takesBack);
  _downgradePricePresenter->Object().SetActive(false);
  for (auto indicator : _activeMasteries) {
    indicator->Mode = mode;
    indicator->ShownMastery = _masteryData;
  }
}

void Window_Mastery::OnCreated() {
  KorvaneWindow::OnCreated();
  for (SceneObject* later : {&_infoPanel->Object(), &_apply->Object(), &_undoOne->Object()}) later->SetActive(false);
  Opening.Add(this, [this](WindowBase&) { return LoadTree(); });
  Closing.Add(this, [this](WindowBase&) { UndoAll(); });
  MasteryPoints::OfHero().Changed.Add(this, [this] {  // also covers records that are created later
    Scheduler::Schedule(this, &Window_Mastery::TempValueChangedDelayed);
  });
  _seeAllMasteries->Clicked.Add(this, &Window_Mastery::SeeAll);
  _apply->Clicked.Add(this, &Window_Mastery::Apply);
  _undoOne->Clicked.Add(this, &Window_Mastery::UndoOne);
  _sky->Clicked.Add(this, [this](PointerEvent& click) {
    if (Distance(click.Position, click.PressPosition) < InputFeel::DragThreshold) HideInfoButton();
  });
}

void Window_Mastery::OnFirstFrame() {
  KorvaneWindow::OnFirstFrame();
  for (auto indicator : _activeMasteries) indicator->ExitValidation = {this, &Window_Mastery::MayDiscard};
  RememberTree();
}

void Window_Mastery::RememberTree() {
  if (_masteryData && _masteryData->IsActive())
    MasteryPoints::OfHero().LastMasteryOpened = std::string(_masteryData->StoreMastery().Key());
}

Task<> Window_Mastery::LoadTree() {
  if (!_masteryData) co_return;
  const Ref<SceneObject> tree =
      co_await Assets::Spawn(_masteryData->UiMasteryTreeTemplate.Key(), Place::Under(_scroll->Viewport()));
  if (!tree || !Alive()) co_return;
  _scroll->SetContent(static_cast<UiRect*>(&tree->Tf()));
  _zoom->Begin();
  _presenters = tree->Find<UIMasteryTree>()->Presenters();
  for (auto presenter : _presenters) {
    presenter->SetMode(_mode);
    presenter->Clicked.Add(this, &Window_Mastery::NodeClicked);
  }
  TempValueChangedDelayed();
  if (_presenters.empty()) co_return;
  _title->Subscribe(_presenters.front()->Mastery()->Name);  // the root node has the name of the tree
  WindowFocus::Offer(&_presenters.front()->Object());
}

int Window_Mastery::Count() const { return MasteryPoints::AllTempPoints() + MasteryPoints::AllRemovePoints(); }

void Window_Mastery::TempValueChangedDelayed() {
  const int added = MasteryPoints::AllTempPoints(), removed = MasteryPoints::AllRemovePoints();
  ShowWithAnimations(*_apply, added + removed > 0);
  ShowWithAnimations(*_undoOne, added + removed > 0);
  _seeAllMasteries->SetInteractable(added < 1);
  _freePoints->Subscribe(LocString("Master", "Available Mastery Points", MasteryPoints::Free()));
  if (_mode == Mode::Downgrade) {
    _downgradePricePresenter->Object().SetActive(removed > 0);
    const int price = MasteryPoints::OfHero().GetDowngradePrice(removed);
    _downgradePricePresenter->Present({CurrencyType::Gold, price}, true);
  }
  Updated.RaiseGuarded();
}

void Window_Mastery::ShowWithAnimations(UiButton& button, bool shown) {
  if (button.Object().ActiveSelf() == shown) return;
  button.Object().SetActive(shown);
  if (shown) EnterAnimations(button.Object()).Detach();
}

void Window_Mastery::RegisterUndo(Callback<void()> action) { _undoActions.push_back(std::move(action)); }

void Window_Mastery::NodeClicked(UIMasterySkillPresenter& clicked) {
  if (_mode == Mode::Upgrade)
    ToggleSelection(clicked);
  else
    TakeBackPoint(clicked);
}

void Window_Mastery::ToggleSelection(UIMasterySkillPresenter& clicked) {
  const bool selects = !clicked.IsSelected();
  ClearSelection();
  clicked.SetSelected(selects);
  if (selects) {
    _infoPanel->Present(*this, *clicked.Mastery());
    _skillSlots->Hide();
  } else {
    _infoPanel->Hide();
    _skillSlots->Show();
  }
}

void Window_Mastery::TakeBackPoint(UIMasterySkillPresenter& clicked) {
  constexpr double VfxSeconds = 5;
  MasterySkill& record = clicked.Mastery()->StoreMasterySkill();
  if (!clicked.IsSelected() || record.TemporaryRemoveMasteryPoints >= record.Level) return;
  record.TemporaryRemoveMasteryPoints += 1;
  RegisterUndo({this, [skill = clicked.Mastery()] { skill->StoreMasterySkill().TemporaryRemoveMasteryPoints -= 1; }});
  SoundManager::PlaySfx2D(Ref(_downgradeSfx));
  if (_downgradeVfx) Clone(_downgradeVfx->Root(), Place::Under(clicked.Tf())).Destroy(VfxSeconds);
}

void Window_Mastery::ClearSelection() {
  for (auto presenter : _presenters) presenter->SetSelected(false);
}

void Window_Mastery::HideInfoButton() {
  if (!_infoPanel->Object().ActiveSelf()) return;
  const auto described = std::ranges::find_if(_presenters, [](auto& node) { return node->IsSelected(); });
  if (described != _presenters.end()) WindowFocus::Offer(&(*described)->Object());
  _infoPanel->Hide();
  if (_mode == Mode::Upgrade) _skillSlots->Show();
  ClearSelection();
}

void Window_Mastery::Apply() {
  if (_mode == Mode::Downgrade) {
    const int price = MasteryPoints::OfHero().GetDowngradePrice(MasteryPoints::AllRemovePoints());
    Wallet& wallet = Facade::Storage->CurrentCharacterStorage().Wallet;
    if (!wallet.TrySpendCurrencyWithSignal({CurrencyType::Gold, price})) return;
    SoundManager::PlaySfx2D(Ref(_purchaseSfx));
  }
  _undoActions.clear();
  MasteryPoints::ApplyAll();
  RememberTree();
  HideInfoButton();
}

void Window_Mastery::UndoOne() {
  HideInfoButton();
  if (_undoActions.empty()) return;
  const Callback<void()> last = std::move(_undoActions.back());
  _undoActions.pop_back();
  last();
}

void Window_Mastery::UndoAll() {
  _undoActions.clear();
  MasteryPoints::Discard();
}

Task<bool> Window_Mastery::MayDiscard() {
  if (Count() < 1) co_return true;
  const auto question = co_await WindowManager::OpenWindowAsync(WindowHandlers::UndoMasteriesConfirmation);
  co_return co_await question->WaitForResult();
}

Task<> Window_Mastery::GoBack() {
  if (_infoPanel->Object().ActiveSelf()) {
    HideInfoButton();
  } else if (_mode == Mode::Upgrade && _skillSlots->IsInSelection()) {
    _skillSlots->HideSelection();
  } else if (co_await MayDiscard()) {
    KorvaneWindow::InternalBack();
  }
}

Task<> Window_Mastery::SeeAll() {
  Close();
  co_await WindowManager::OpenWindowAsync(WindowOf<Window_Masteries>);
}
