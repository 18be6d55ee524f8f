// What waits for the player: mail, the end of the dungeon week, rewards, free points, offers. Gathered anew at each
// call.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/core/date_time.hpp"
#include "engine/localisation/loc_string.hpp"

enum class QuickMenuWaitingKind { Offer, Dungeon, DailyGift, Masteries, Mail };  // chooses the icon
enum class QuickMenuWaitingGroup { Mail, Timer, Reward, Progress, Offer };       // in their order on the screen

struct QuickMenuWaitingItem {
  QuickMenuWaitingKind Kind = QuickMenuWaitingKind::Offer;
  QuickMenuWaitingGroup Group = QuickMenuWaitingGroup::Offer;
  DateTime EndsAtUtc = DateTime::Max();
  LocString Title, Subtitle;
  LocString Details;        // a longer line; may be empty
  Callback<Task<>()> Open;  // the place where the player deals with it
};

class QuickMenuWaiting {
 public:
  static constexpr int MaxShown = 3;
  static constexpr TimeSpan WeekEndWarning{48, 0, 0};

  static std::vector<QuickMenuWaitingItem> Collect();  // sorted. A kind that fails is logged and left out
  static int ReminderCount();                          // 1 while a dungeon needs attention
  static int ShownCount(int count) { return std::min(count, MaxShown); }
  static int MoreCount(int count) { return std::max(count - MaxShown, 0); }

  // The shop and the dungeons tell what they have, each by setting its callback once.
  struct RunningOffer {
    DateTime ShownExpiredTime;
    LocString PackTitle;  // may be empty
    Callback<Task<>()> Open;
  };
  struct DungeonState {
    int Stars = 0, MaxStars = 0, Uncollected = 0;
  };
  struct DungeonWeek {
    bool IsTrusted = false;  // the clock
    TimeSpan UntilWeekEnd;
    std::vector<DungeonState> States;      // of the dungeons that the player has touched
    std::vector<Callback<Task<>()>> Open;  // the map at the door of each
  };
  static inline Callback<std::vector<RunningOffer>()> Offers;
  static inline Callback<DungeonWeek()> Dungeons;
  static inline Callback<Callback<Task<>()>()> DailyGift;  // the way to it, while it can be claimed

  struct DungeonPick {
    enum class Why { WeekEnding, Rewards } Reason;
    size_t Index;
    int Uncollected;  // in all dungeons
  };
  // Shortly before the end of the week the one with the most stars that still lacks some, or else the richest.
  static std::optional<DungeonPick> PickDungeon(std::span<const DungeonState> states, bool trusted,
                                                TimeSpan untilWeekEnd);
};
