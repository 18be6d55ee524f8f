// The second page of a dungeon's window: the stages of a floor, or the endless floor, and the button that enters it.
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/objectives/dungeon_objectives_service.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_endless_card.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_level_presenter.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_stage_presenter.hpp"
#include "game/ui/windows/dungeons/overview/window_dungeon.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_modifier_list.hpp"
#include "game/ui/windows/dungeons/week/ui_dungeon_new_week.hpp"

// For references to a scene object itself; the overload below takes components and switches the
// object they sit on. Both do nothing if the reference is empty.
static void ShowIf(bool shown, const Ref<SceneObject>& optional) {
  if (optional) optional->SetActive(shown);
}
static void ShowIf(bool shown, const auto& optional) {
  if (optional) optional->Object().SetActive(shown);
}

// Turning the pages

Task<> Window_Dungeon::TurnPage(Ref<SceneObject> from, Ref<SceneObject> to) {
  // The old page stays active until its exit animations have ended, since hiding it earlier would
  // cut them off. The caller plays the enter animations of the new page.
  co_await ExitAnimations(*from);
  from->SetActive(false);
  to->SetActive(true);
}

Task<> Window_Dungeon::ChooseFloor(UIDungeonLevelPresenter& card) {
  // Taken before the waits, since a rebuild may initialize the card anew meanwhile.
  const auto floor = card.Floor();
  ShowFloor(floor);
  // Enter switches the button off and leaves it so after a successful start, so each choice of a
  // page switches it on again.
  _enter->SetInteractable(true);
  co_await TurnPage(_allLevels, _levelSelection);
  if (!_stagePresenters.empty()) _stagePresenters.front()->Toggle().SetOn(true);
  // Set here as well as by the toggle's handler, so that the hint names stage 1 of this floor even
  // if the first toggle was on already and reports no change.
  ShowStartHint(floor->Level, 1);
  co_await EnterAnimations(*_levelSelection);
  WindowFocus::Offer(&_enter->Object());
}

Task<> Window_Dungeon::ChooseEndless() {
  if (!DungeonEndless::IsUnlocked(_dungeon)) {  // the week has ended since the card was drawn
    // The card is redrawn from the current state, and the player stays on the first page.
    RefreshEndless();
    co_return;
  }
  ShowEndless();
  _enter->SetInteractable(true);
  co_await TurnPage(_allLevels, _levelSelection);
  co_await EnterAnimations(*_levelSelection);
  WindowFocus::Offer(&_enter->Object());
}

Task<> Window_Dungeon::GoBack() {
  // While the week's notice is showing, going back neither turns the page nor closes the window.
  if (_newWeek && _newWeek->IsShowing()) co_return;
  if (!_levelSelection->ActiveInTree()) {
    InternalClose();
    co_return;
  }
  // Unlike in TurnPage, both pages are active for a while: the floors come in as the stages go
  // out. The focus moves only once the second page is hidden.
  _allLevels->SetActive(true);
  EnterAnimations(*_allLevels).Detach();
  co_await ExitAnimations(*_levelSelection);
  _levelSelection->SetActive(false);
  FocusOnFloors();
}

// A floor

void Window_Dungeon::ShowFloor(Ref<DungeonLevelSettings> floor) {
  // Both kinds of floor share this page, so this undoes what ShowEndless has switched. The flag
  // must be cleared before LinkStages, which leaves out the large card's chest while it is set.
  _endlessShown = false;
  _selectedLevelPresenter->Object().SetActive(true);
  ShowIf(false, _endlessPreview);
  ShowIf(true, _modifiers);
  ShowIf(false, _endlessRules);
  if (_modifiersTitle) _modifiersTitle->Subscribe(DungeonUIText::Key("Dungeon Floor Modifiers"));
  _selectedLevelPresenter->Initialize(floor);
  if (_floorTitle) _floorTitle->Subscribe(DungeonUIText::FloorTitle(floor->Level));
  if (_modifiers) _modifiers->ShowAsync(_dungeon, floor->Level).Detach();
  for (size_t i = 0; i < _stagePresenters.size(); ++i) {
    // Rows and stages are matched by index. With three rows and two stages, the third row is
    // hidden and keeps its old stage.
    const bool isThere = i < floor->Stages.size();
    _stagePresenters[i]->Object().SetActive(isThere);
    if (isThere) _stagePresenters[i]->Initialize(floor->Stages[i]);
  }
  // The button and the links depend on which rows are there and unlocked, so they follow the loop.
  UpdateButton();
  LinkStages();
  LoadObjectivesAsync(floor).Detach();
}

Task<> Window_Dungeon::LoadObjectivesAsync(Ref<DungeonLevelSettings> floor) {
  // Each load takes a new number. If floor 1 loads as number 4 and the player then opens floor 2
  // as number 5, the late result of 4 no longer matches and is dropped.
  const int version = ++_objectivesVersion;
  // Alive() is tested first, so that the version isn't read from a window that is gone.
  const auto isCurrent = [this, version] { return Alive() && _objectivesVersion == version; };
  const auto service = DungeonObjectivesService::Instance;
  if (!service) co_return;
  ShowIf(!service->HasCachedFloor(_dungeon, floor->Level), _loading);
  // Runs after success, failure and early returns alike. An outdated load must not hide the mark,
  // which now belongs to a newer one.
  const Finally loaded{[&] {
    if (isCurrent()) ShowIf(false, _loading);
  }};
  try {
    const auto pool = _dungeon->Objectives;
    const auto stages = co_await service->GetFloorAsync(_dungeon, floor->Level, this);
    if (!isCurrent() || !pool) co_return;
    // The service may return more or fewer stages than there are rows, so the loop stops at the
    // shorter list.
    for (size_t i = 0; i < std::min(_stagePresenters.size(), stages.size()); ++i)
      if (_stagePresenters[i]->Object().ActiveSelf()) _stagePresenters[i]->SetObjectives(stages[i], *pool);
  } catch (const std::exception& error) { Log::Exception(error); }
}

void Window_Dungeon::OnFloorsInvalidated(Ref<DungeonSettings> dungeon) {
  const auto floor = _selectedLevelPresenter->Floor();
  // Reloads only if a floor of this dungeon is on the page. Otherwise nothing is lost, since
  // ShowFloor loads the objectives whenever a floor is shown.
  if (dungeon == _dungeon && !_endlessShown && _levelSelection->ActiveSelf() && floor)
    LoadObjectivesAsync(floor).Detach();
}

// The endless floor

void Window_Dungeon::ShowEndless() {
  // Makes a load that is still running outdated, so it can't write into the rows. It won't hide
  // the loading mark either, which is why that is done here.
  ++_objectivesVersion;
  _endlessShown = true;
  ShowIf(false, _loading);
  _selectedLevelPresenter->Object().SetActive(false);
  if (const auto preview = EndlessPreview()) {
    preview->Object().SetActive(true);
    preview->SetUnlocked(true);
    preview->SetRecord(0);  // hidden, since _modifiersTitle shows the record
  }
  if (_floorTitle) _floorTitle->Subscribe(DungeonUIText::Key("Dungeon Endless Title"));
  if (_modifiersTitle)
    _modifiersTitle->Subscribe(DungeonUIText::EndlessDeepest(DungeonEndless::DeepestOf(_dungeon), false));
  ShowIf(false, _modifiers);
  ShowIf(true, _endlessRules);
  for (auto& row : _stagePresenters) row->Object().SetActive(false);
  _dungeonStartHint->Subscribe(DungeonUIText::Key("Dungeon Endless Description"));
  // Set directly, not through UpdateButton: ChosenRow doesn't check whether a row is hidden, so a
  // locked row that is still on would take the button away.
  _completePreviousStage->SetActive(false);
  _enter->Object().SetActive(true);
  LinkStages();
}

// A copy of the endless floor's card, at the place where other floors have their large card.
Ref<UIDungeonEndlessCard> Window_Dungeon::EndlessPreview() {
  // Made when first needed and then kept. Without an endless card there is nothing to copy, and
  // the result is null.
  if (_endlessPreview || !_endless) return _endlessPreview;
  const auto& place = static_cast<const UiRect&>(_selectedLevelPresenter->Tf());
  _endlessPreview = &Clone(*_endless, Place::Under(*place.Parent()));
  _endlessPreview->Object().Name = "endless-preview";
  // The copy is there to be looked at; the floor is entered with the button.
  _endlessPreview->Face().SetInteractable(false);
  auto& area = static_cast<UiRect&>(_endlessPreview->Tf());
  // Under the same parent and with the same anchors, pivot, position and size, the copy covers
  // just the area of the large card, which ShowEndless hides.
  area.SetAnchors(place.AnchorMin(), place.AnchorMax());
  area.SetPivot(place.Pivot());
  area.SetAnchoredPosition(place.AnchoredPosition());
  area.SetSizeDelta(place.SizeDelta());
  area.SetSiblingIndex(place.SiblingIndex() + 1);
  return _endlessPreview;
}

// Entering a stage

Ref<UIDungeonStagePresenter> Window_Dungeon::ChosenRow() const {
  for (auto& row : _stagePresenters)
    if (row->Toggle().IsOn()) return row;
  // No row is on. UpdateButton then allows entering, and Enter takes the floor's first stage.
  return nullptr;
}

void Window_Dungeon::ShowStartHint(int floor, int stage) {
  _dungeonStartHint->Subscribe(DungeonUIText::Key("dungeon start hint", floor, stage));
}

void Window_Dungeon::UpdateButton() {
  const auto row = ChosenRow();
  const bool isAllowed = !row || row->IsUnlocked();
  // Exactly one of the two is shown: the button, or the message that the stage before must be
  // completed. Enter reads the message's state to refuse a locked stage.
  _completePreviousStage->SetActive(!isAllowed);
  _enter->Object().SetActive(isAllowed);
}

Task<> Window_Dungeon::Enter() {
  if (!_endlessShown && _completePreviousStage->ActiveSelf()) co_return;
  // Keeps a second press from starting another run while this one is being started. Only a failed
  // start switches the button on again here.
  _enter->SetInteractable(false);
  if (_endlessShown && !DungeonEndless::IsUnlocked(_dungeon)) {  // the week has ended since the page was opened
    RefreshEndless();
    ShowLocked("Dungeon Locked Floor", EndlessRules::UnlockStage.Floor);
    co_return;
  }
  try {
    if (_endlessShown) {
      co_await DungeonEndless::StartAsync(_dungeon);
    } else {
      const auto row = ChosenRow();
      const Ref<DungeonLevelStageSettings> chosen = row ? row->Stage() : nullptr;
      co_await Facade::DungeonMode->Enter(chosen ? chosen : _selectedLevelPresenter->Floor()->Stages.at(0));
    }
  } catch (const std::exception& error) {
    Log::Exception(error);
    // The button may be gone after the wait, so the reference is tested again.
    if (_enter) _enter->SetInteractable(true);
  }
}
