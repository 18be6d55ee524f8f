// Lists what waits for the player: mail, the end of the dungeon week, rewards, free mastery points, offers. Nothing is
// cached.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/core/date_time.hpp"
#include "engine/localisation/loc_string.hpp"

enum class QuickMenuWaitingKind { Offer, Dungeon, DailyGift, Masteries, Mail };  // chooses the icon
enum class QuickMenuWaitingGroup { Mail, Timer, Reward, Progress, Offer };       // in the order in which they are shown

struct QuickMenuWaitingItem {
  QuickMenuWaitingKind Kind = QuickMenuWaitingKind::Offer;
  QuickMenuWaitingGroup Group = QuickMenuWaitingGroup::Offer;
  DateTime EndsAtUtc = DateTime::Max();
  LocString Title, Subtitle;
  LocString Details;        // a longer line; may be empty
  Callback<Task<>()> Open;  // opens the window for it; for a dungeon, the map at its door
};

class QuickMenuWaiting {
 public:
  static constexpr int MaxShown = 3;
  static constexpr TimeSpan WeekEndWarning{48, 0, 0};

  // Sorted by group, then by end time. If one kind of item throws, the exception is logged and that kind is left out.
  static std::vector<QuickMenuWaitingItem> Collect();
  static int ReminderCount();  // 1 while a dungeon needs attention
  static int ShownCount(int count) { return std::min(count, MaxShown); }
  static int MoreCount(int count) { return std::max(count - MaxShown, 0); }

  // The callbacks below report offers, dungeons and the daily gift. Other files set them once at startup.
  struct RunningOffer {
    DateTime ShownExpiredTime;
    LocString PackTitle;  // may be empty
    Callback<Task<>()> Open;
  };
  struct DungeonState {
    int Stars = 0, MaxStars = 0, Uncollected = 0;
  };
  struct DungeonWeek {
    bool IsTrusted = false;  // whether the clock can be trusted
    TimeSpan UntilWeekEnd;
    std::vector<DungeonState> States;      // one for each dungeon whose window the player has opened
    std::vector<Callback<Task<>()>> Open;  // for each of States: opens the map at the dungeon's door
  };
  static inline Callback<std::vector<RunningOffer>()> Offers;
  static inline Callback<DungeonWeek()> Dungeons;
  // Returns a callback that opens the shop at the daily gift, or null if there is no gift to take.
  static inline Callback<Callback<Task<>()>()> DailyGift;

  struct DungeonPick {
    enum class Why { WeekEnding, Rewards } Reason;
    size_t Index;
    int Uncollected;  // rewards in all dungeons; 0 for WeekEnding
  };
  // In the last 48 hours of the week, returns the dungeon with the most stars among those that still lack some. At
  // other times, or if no dungeon lacks stars, returns the one with the most rewards to collect, or nullopt if there
  // are no rewards. Unless the clock is `trusted`, the end of the week is ignored.
  static std::optional<DungeonPick> PickDungeon(std::span<const DungeonState> states, bool trusted,
                                                TimeSpan untilWeekEnd);
};
