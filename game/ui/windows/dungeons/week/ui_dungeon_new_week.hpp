// The notice over a dungeon's window that a new week has begun; the first one only introduces the week. A band with the
// seven days slides in: the old week runs out and its stars go, the days turn to the new week, and a marker hops to
// today.
#pragma once
#include <optional>
#include <vector>

#include "engine/core/completion_source.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/layout_size.hpp"
#include "game/dungeons/logic/week/new_week.hpp"
#include "game/ui/windows/dungeons/week/dungeon_new_week_timing.hpp"

class UIDungeonDayTile;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiGroup;
class UiRect;

class UIDungeonNewWeek : public Component, public IResized {
 public:
  struct Occasion {
    WeekNoticeKind Kind = WeekNoticeKind::None;
    NewWeekPlan Plan;
    int MaxStars = 0;  // the most that a week of this dungeon can give
    TimeSpan UntilReset;
    bool WeekFlippedWhileOpen = false;
  };

  // Waits for the window to be open. Returns true once the player has pressed "Continue", false if the notice is
  // destroyed before.
  Task<bool> ShowAsync(Occasion occasion, Callback<bool()> windowOpened);
  bool IsShowing() const { return _isShowing; }  // true until the band has left the screen

  void OnCreated() override;
  void OnDestroyed() override { _sequence.Kill(); }
  void OnResized() override;
  void Describe(Fields& f) override;

 private:
  void SetShowing(bool showing);
  void Fit();
  float Width() const;

  // What it shows
  void Prepare();
  void PrepareNewWeek(const Occasion& occasion);
  void PrepareThisWeek(const Occasion& occasion);
  static LocString WeeksAgo(int weeks);
  void SetStars(int stars, int maxStars);
  void SetTile(int index, bool open);
  void SetTiles(DungeonDate weekStart, int firstOpen);
  void SetContinue(bool canContinue);
  void EnableContinue();

  // How it moves: ui_dungeon_new_week_film.cpp. RunOldWeek and FlipWeek return when the next part of the film may
  // begin, in seconds from the film's start.
  Sequence BandIn();
  Tween NewWeekIntro(const Occasion& occasion);
  Tween ThisWeekIntro(const NewWeekPlan& plan);
  double RunOldWeek(Sequence& film, const Occasion& occasion);
  void RollStars(Sequence& film, double at, int from, int maxStars);
  struct Flip {
    DungeonDate WeekStart;
    LocString Label;
    float Half, Stagger;
    bool IsNew;
  };
  double FlipWeek(Sequence& film, double at, const Flip& flip);
  void StampTitle(Sequence& film, double at, DungeonDate weekStart);
  void RunToToday(Sequence& film, double at, const NewWeekPlan& plan);
  void LandOnToday(Sequence& film, double at, int today);
  void ShowDaysLeft(Sequence& film, double at, int daysLeft);
  void Leave();
  void PulseWindowCountdown(Sequence& film);

  float TileX(int day) const;
  void PlaceMarker(int day);
  void SetTimerDrop(float offset);

  Ref<SceneObject> _focusBefore;
  Ref<UiGraphic> _dim;
  Ref<UiRect> _band, _content, _starsIcon, _marker, _timerRow, _stopwatch, _continueRoot;
  Ref<UILocalizedLabel> _title, _range, _body, _week, _stars, _timer;
  Ref<SceneObject> _starsRow;
  std::vector<Ref<UIDungeonDayTile>> _tiles;  // by day
  Ref<UiGroup> _markerGroup, _continueGroup;
  Ref<UiButton> _continue;
  Ref<UILocalizedLabel> _windowCountdown;  // of the window below
  Ref<UiGroup> _covered;                   // the controls below the notice, disabled while it is shown
  DungeonNewWeekTiming _timing;

  LocText _clock;
  std::optional<CompletionSource<>> _continued;
  Tween _sequence;
  float _rangeY = 0, _bodyY = 0, _markerY = 0, _timerY = 0;  // at rest
  bool _isShowing = false;
};
