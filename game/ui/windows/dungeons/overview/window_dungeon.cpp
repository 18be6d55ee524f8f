/*
 * Fills the window's first page with the cards of the floors and keeps it in step with the
 * calendar. Initialize builds the cards, selects one and asks for the week's notice. Rebuild runs
 * it again for the same dungeon when the countdown elapses or the calendar reports another date,
 * then redraws the second page if that is open. _shownDate and _shownCycleId remember what was
 * last drawn, so that a real change can be told from a repeated event. Handlers are attached in
 * OnCreated or when Card adds a card, not in Initialize, which can run many times.
 */
#include "game/ui/windows/dungeons/overview/window_dungeon.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/core/stable_sort.hpp"
#include "game/dungeons/analytics/dungeon_run_analytics.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/hooks/services/i_dungeon_modifiers.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/objectives/dungeon_objectives_service.hpp"
#include "game/dungeons/quests/dungeon_quests.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/dungeons/bounty/window_dungeon_bounty.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_endless_card.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_level_presenter.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_stage_presenter.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_countdowns.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_modifier_list.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_toast.hpp"
#include "game/ui/windows/dungeons/week/ui_dungeon_new_week.hpp"

REGISTER_TYPE(Window_Dungeon);

// A single reference without Fill::Required may be absent and is tested before it is used; the
// required ones are used without a test.
void Window_Dungeon::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("allLevels", _allLevels, Fill::Required);
  f("presenters", _presenters);
  f("endless", _endless);
  f("levelSelection", _levelSelection, Fill::Required);
  f("selectedLevelPresenter", _selectedLevelPresenter, Fill::Required);
  f("stagePresenters", _stagePresenters);
  f("enter", _enter, Fill::Required);
  f("back", _back);
  f("completePreviousStage", _completePreviousStage, Fill::Required);
  f("dungeonStartHint", _dungeonStartHint, Fill::Required);
  f("title", _title, Fill::Required);
  f("floorTitle", _floorTitle);
  f("modifiersTitle", _modifiersTitle);
  f("modifiers", _modifiers);
  f("countdowns", _countdowns);
  f("loading", _loading);
  f("endlessRules", _endlessRules);
  f("lockedToast", _lockedToast);
  f("newWeek", _newWeek);
}

void Window_Dungeon::OnCreated() {
  KorvaneWindow::OnCreated();
  _levelSelection->SetActive(false);
  if (_loading) _loading->SetActive(false);
  if (_countdowns) _countdowns->Elapsed.Add(this, &Window_Dungeon::Rebuild);
  if (_back) _back->Clicked.Add(this, [this] { Back(); });
  _selectedLevelPresenter->ChestClicked.Add(this, &Window_Dungeon::OpenBounty);
  if (_endless) {
    _endless->Clicked.Add(this, [this](auto&) { ChooseEndless().Detach(); });
    _endless->LockedClicked.Add(this,
                                [this](auto&) { ShowLocked("Dungeon Locked Floor", EndlessRules::UnlockStage.Floor); });
  }
  if (DungeonServices::Calendar) DungeonServices::Calendar->Changed.Add(this, &Window_Dungeon::OnCalendarChanged);
  if (const auto objectives = DungeonObjectivesService::Instance)
    objectives->FloorsInvalidated.Add(this, &Window_Dungeon::OnFloorsInvalidated);
  _enter->Clicked.Add(this, &Window_Dungeon::Enter);
  for (auto& row : _stagePresenters) {
    // The message gets the number of the stage before: a click on locked stage 3 passes 2.
    row->LockedClicked.Add(this, [this](UIDungeonStagePresenter& locked) {
      if (locked.Stage()) ShowLocked("Dungeon Locked Stage", locked.Stage()->Stage - 1);
    });
    // A row must have its stage before its toggle goes on, because the hint reads Stage().
    // UpdateButton also runs when a toggle goes off, so that the button follows whichever row is
    // on, if there is one.
    row->Toggle().Changed.Add(this, [this, row](bool isOn) {
      if (isOn) ShowStartHint(row->Stage()->Level->Level, row->Stage()->Stage);
      UpdateButton();
    });
  }
}

void Window_Dungeon::Initialize(Ref<DungeonSettings> dungeon) {
  const int cycle = DungeonServices::Calendar ? DungeonServices::Calendar->CurrentCycleId() : -1;
  // Must be worked out before the next lines overwrite both fields. If cycle 41 was shown and the
  // calendar now says 42, the week has flipped. At the first call _shownCycleId is still -1, and
  // without a calendar cycle is -1, so neither case counts as a flip.
  const bool weekFlippedWhileOpen =
      dungeon == _dungeon && State() == WindowState::Opened && _shownCycleId >= 0 && cycle > _shownCycleId;
  _shownCycleId = cycle;
  _dungeon = dungeon;
  _title->Subscribe(dungeon->Title);
  _shownDate = DungeonPlans::CurrentDate();

  DungeonRunAnalytics::WindowOpened(dungeon);
  DungeonQuests::WindowOpened(dungeon);
  if (DungeonServices::Meta) DungeonServices::Meta->MarkVisit(dungeon);
  if (DungeonServices::Modifiers) DungeonServices::Modifiers->PrepareAsync(dungeon).Detach();
  // The cards come first, since the selection looks only at those that BuildCards has activated.
  BuildCards();
  SelectHighestUnlocked();
  ShowWeekNotice(weekFlippedWhileOpen);
}

// The floors

// The delays grow from card to card, so that the cards appear one after another.
static void SetDelay(const SceneObject& card, float delay) {
  // Animations below inactive objects need their delay too, as they may be activated later.
  constexpr bool AlsoInactive = true;
  for (auto& animation : card.FindAllBelow<IPanelAnimationDelay>(AlsoInactive)) animation->Delay = delay;
}

void Window_Dungeon::BuildCards() {
  constexpr float FirstDelay = 0.1f, NextDelay = 0.02f;
  // Without a first card there is nothing to clone, so the endless card and the links are left as
  // they are too.
  if (_presenters.empty() || !_presenters.front()) return;
  std::vector<Ref<DungeonLevelSettings>> floors;
  for (auto& floor : _dungeon->Levels)
    if (floor) floors.push_back(floor);
  StableSortBy(floors, [](auto& floor) { return floor->Level; });

  float delay = FirstDelay;
  // With five floors the cards start at 0.10, 0.12, 0.14, 0.16 and 0.18 seconds. The loop leaves
  // delay at 0.20, which the endless card takes below.
  for (size_t i = 0; i < floors.size(); ++i, delay += NextDelay) {
    UIDungeonLevelPresenter& card = Card(i);
    card.Object().SetActive(true);
    card.Initialize(floors[i]);
    SetDelay(card.Object(), delay);
  }
  // Cards left over from a dungeon with more floors are hidden, not destroyed, so that Card can
  // hand them out again.
  for (size_t i = floors.size(); i < _cards.size(); ++i) _cards[i]->Object().SetActive(false);

  if (_endless) {
    // Card may just have added clones to the row, so the endless card is moved to the last index
    // among its siblings: with six children, to 5.
    _endless->Tf().SetSiblingIndex(int(_endless->Tf().Parent()->Children().size()) - 1);
    RefreshEndless();
    SetDelay(_endless->Object(), delay);
  }
  // Comes last, because the links are made from the cards that are active now.
  LinkFloors();
}

// Returns the card at this index and adds cards until there is one. The first is the model itself
// and the later ones are its clones, placed under the same parent. Each gets its handlers here,
// just once, however often it is initialized afterwards.
UIDungeonLevelPresenter& Window_Dungeon::Card(size_t index) {
  while (_cards.size() <= index) {
    const auto model = _presenters.front();
    const Ref<UIDungeonLevelPresenter> card =
        _cards.empty() ? model : &Clone(*model, Place::Under(*model->Tf().Parent()));
    card->Clicked.Add(this, &Window_Dungeon::ChooseFloor);
    card->LockedClicked.Add(this, [this](UIDungeonLevelPresenter& locked) {
      if (locked.Floor()) ShowLocked("Dungeon Locked Floor", locked.Floor()->Level - 1);
    });
    card->ChestClicked.Add(this, &Window_Dungeon::OpenBounty);
    _cards.push_back(card);
  }
  return *_cards[index];
}

void Window_Dungeon::SelectHighestUnlocked() {
  const auto shown = size_t(std::ranges::count_if(_cards, [](auto& card) { return card->Object().ActiveSelf(); }));
  for (size_t i = 0; i < shown; ++i) {
    // A card is the highest if it is unlocked and the next one is locked or there is none: with
    // floors 1 and 2 unlocked and 3 locked, that is index 1. This picks a single card as long as
    // the unlocked floors come first. The active cards are the first ones in _cards, so i + 1
    // stays among them.
    const bool isHighest = _cards[i]->IsUnlocked() && (i + 1 == shown || !_cards[i + 1]->IsUnlocked());
    _cards[i]->SetSelected(isHighest);
    // A rebuild while the window is open leaves the focus where the player has it.
    if (isHighest && State() == WindowState::Pending) Focus = &_cards[i]->Face().Object();
  }
}

void Window_Dungeon::RefreshEndless() {
  // The calendar can report a change before Initialize has set a dungeon.
  if (!_endless || !_dungeon) return;
  _endless->SetUnlocked(DungeonEndless::IsUnlocked(_dungeon));
  _endless->SetRecord(DungeonEndless::DeepestOf(_dungeon));
}

void Window_Dungeon::RefreshBounties() {
  RefreshEndless();
  for (auto& card : _cards)
    if (card->Object().ActiveSelf()) card->RefreshBounty();
  if (_selectedLevelPresenter->Floor()) _selectedLevelPresenter->RefreshBounty();
}

Task<> Window_Dungeon::OpenBounty(UIDungeonLevelPresenter& card) {
  if (_openingBounty || !card.Floor()) co_return;
  // Read before the wait, during which a rebuild may give the card another floor.
  const int floor = card.Floor()->Level;
  _openingBounty = true;
  // Clears the flag on each way out, early returns and exceptions included; otherwise no bounty
  // could be opened again.
  const Finally opened{[this] { _openingBounty = false; }};
  try {
    const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_DungeonBounty>);
    if (!window) co_return;
    if (!Alive() || IsClosingOrClosed()) {  // this window has closed meanwhile, so the bounty closes too
      co_await Wait::Until(window, [window] { return window->State() == WindowState::Opened; });
      window->Close();
      co_return;
    }
    window->Changed.Add(this, &Window_Dungeon::RefreshBounties);
    window->Initialize(_dungeon, floor);
  } catch (const std::exception& error) { Log::Exception(error); }
}

void Window_Dungeon::ShowLocked(Name key, int previous) {
  if (_lockedToast) _lockedToast->Show(DungeonUIText::Key(key, previous));
}

// The calendar

void Window_Dungeon::OnCalendarChanged() {
  RefreshBounties();
  // The calendar also reports changes within the same date; for those, refreshing the bounties is
  // enough.
  if (_dungeon && DungeonPlans::CurrentDate() != _shownDate) Rebuild();
}

void Window_Dungeon::Rebuild() {
  if (!_dungeon) return;
  Initialize(_dungeon);
  // Initialize has renewed only the first page. If the second is open, it still shows the old week
  // and is filled again for the same floor.
  if (!_levelSelection->ActiveSelf()) return;
  if (_endlessShown)
    ShowEndless();
  else if (_selectedLevelPresenter->Floor())
    ShowFloor(_selectedLevelPresenter->Floor());
}

void Window_Dungeon::ShowWeekNotice(bool weekFlippedWhileOpen) {
  if (!_newWeek || _newWeek->IsShowing() || !DungeonServices::Meta) return;
  const WeekNotice notice = DungeonServices::Meta->PickWeekNotice(_dungeon, weekFlippedWhileOpen);
  if (notice.Kind != WeekNoticeKind::None) PlayWeekNoticeAsync(notice.Kind, notice.Plan, weekFlippedWhileOpen).Detach();
}

// The notice counts as seen once the player has pressed "Continue"; otherwise it is shown again another time.
Task<> Window_Dungeon::PlayWeekNoticeAsync(WeekNoticeKind kind, NewWeekPlan plan, bool weekFlippedWhileOpen) {
  constexpr int StarsPerFloor = StageKey::StagesPerFloor * Count(StarMask::All);
  // Kept for the time after the wait: _dungeon may be another one by then, and the notice must be
  // acknowledged for the dungeon it was shown for.
  const auto dungeon = _dungeon;
  // Empty entries don't count, just as BuildCards makes no cards for them.
  const auto floors = std::ranges::count_if(dungeon->Levels, [](auto& floor) { return bool(floor); });
  const TimeSpan untilReset = DungeonServices::Calendar ? DungeonServices::Calendar->UntilCycleReset() : TimeSpan();
  const bool isSeen = co_await _newWeek->ShowAsync({.Kind = kind,
                                                    .Plan = plan,
                                                    .MaxStars = StarsPerFloor * int(floors),
                                                    .UntilReset = untilReset,
                                                    .WeekFlippedWhileOpen = weekFlippedWhileOpen},
                                                   {this, [this] { return State() == WindowState::Opened; }});
  if (isSeen && DungeonServices::Meta) DungeonServices::Meta->AcknowledgeWeekNotice(dungeon);
}
