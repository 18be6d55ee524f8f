// The window at a dungeon's door. A row of cards shows its floors and what the hero has reached there this week. A card
// opens the page with the floor's stages, from which he enters the dungeon. The last card is the endless floor.
#pragma once
#include <vector>

#include "game/dungeons/logic/dungeon_date.hpp"
#include "game/dungeons/logic/week/new_week.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class DungeonLevelSettings;
class DungeonLevelStageSettings;
class DungeonSettings;
class UIDungeonCountdowns;
class UIDungeonEndlessCard;
class UIDungeonLevelPresenter;
class UIDungeonModifierList;
class UIDungeonNewWeek;
class UIDungeonStagePresenter;
class UIDungeonToast;
class UILocalizedLabel;

// It is rebuilt when a new week begins while it is open.
class Window_Dungeon : public KorvaneWindow {
 public:
  void Initialize(Ref<DungeonSettings> dungeon);  // before it is opened
  Ref<DungeonSettings> Dungeon() const { return _dungeon; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override { GoBack().Detach(); }

 private:
  // The floors
  void BuildCards();
  UIDungeonLevelPresenter& Card(size_t index);
  void SelectHighestUnlocked();
  void RefreshEndless();
  void RefreshBounties();
  Task<> OpenBounty(UIDungeonLevelPresenter& card);
  void ShowLocked(Name key, int previous);

  // The calendar
  void OnCalendarChanged();
  void Rebuild();
  void ShowWeekNotice(bool weekFlippedWhileOpen);
  Task<> PlayWeekNoticeAsync(WeekNoticeKind kind, NewWeekPlan plan, bool weekFlippedWhileOpen);

  // A single floor: window_dungeon_floor.cpp
  Task<> ChooseFloor(UIDungeonLevelPresenter& card);
  Task<> ChooseEndless();
  Task<> GoBack();
  void ShowFloor(Ref<DungeonLevelSettings> floor);
  Task<> LoadObjectivesAsync(Ref<DungeonLevelSettings> floor);
  void OnFloorsInvalidated(Ref<DungeonSettings> dungeon);
  void ShowEndless();
  Ref<UIDungeonEndlessCard> EndlessPreview();
  Task<> TurnPage(Ref<SceneObject> from, Ref<SceneObject> to);

  // Keys and gamepads: window_dungeon_focus.cpp
  void LinkFloors();
  void LinkStages();
  void FocusOnFloors();

  // Entering a stage
  Ref<UIDungeonStagePresenter> ChosenRow() const;
  void ShowStartHint(int floor, int stage);
  void UpdateButton();
  Task<> Enter();

  Ref<SceneObject> _allLevels, _levelSelection;           // the two pages
  std::vector<Ref<UIDungeonLevelPresenter>> _presenters;  // the first is cloned for further cards
  Ref<UIDungeonEndlessCard> _endless;
  Ref<UIDungeonLevelPresenter> _selectedLevelPresenter;
  std::vector<Ref<UIDungeonStagePresenter>> _stagePresenters;  // by stage
  Ref<UiButton> _enter, _back;
  Ref<SceneObject> _completePreviousStage, _loading, _endlessRules;
  Ref<UILocalizedLabel> _title, _dungeonStartHint, _floorTitle, _modifiersTitle;
  Ref<UIDungeonModifierList> _modifiers;
  Ref<UIDungeonCountdowns> _countdowns;
  Ref<UIDungeonToast> _lockedToast;
  Ref<UIDungeonNewWeek> _newWeek;

  std::vector<Ref<UIDungeonLevelPresenter>> _cards;  // by floor; cards that aren't needed are hidden
  Ref<DungeonSettings> _dungeon;
  Ref<UIDungeonEndlessCard> _endlessPreview;
  int _objectivesVersion = 0;  // the results of older loads are dropped
  DungeonDate _shownDate;
  int _shownCycleId = -1;
  bool _openingBounty = false, _endlessShown = false;
};
