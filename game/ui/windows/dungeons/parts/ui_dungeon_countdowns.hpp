// Shows the time left until the dungeons change. While the date isn't trusted, another object is shown instead.
#pragma once
#include <optional>

#include "engine/core/cancel.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;

class UIDungeonCountdowns : public Component {
 public:
  // A line of text with the time left. Most calls of Set change only the values in it.
  class Countdown {
   public:
    explicit Countdown(Name entry) : _entry(entry) {}
    bool Set(Ref<UILocalizedLabel> label, TimeSpan left);  // true if the time has run out since the last call

   private:
    Name _entry;
    LocText _clock;  // the text on the last day
    LocInt _days, _hours;
    std::optional<bool> _showsDays;
    Ref<UILocalizedLabel> _boundLabel;
    std::optional<TimeSpan> _last;
  };

  Event<> Elapsed;

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  Task<> RefreshEachSecond(CancelToken token);
  void Refresh();

  Ref<UILocalizedLabel> _newDungeon;
  Ref<SceneObject> _synced, _unsynced;
  Countdown _newDungeonIn{"Dungeon New Dungeon In"};
  Subscription _calendarChanges;
  CancelSource _loop;
};
