/*
 * Builds the list of things that wait for the player by running one adder for each source, then
 * sorting what they added. Offers, dungeons and the daily gift come through callbacks that are
 * cleared on ResetStatics and set elsewhere, while mail and masteries are read from their services
 * and the save. Each adder appends nothing if its source has nothing to report. The dungeon adder
 * leaves the choice to PickDungeon, which works only on its arguments, and ReminderCount runs that
 * adder alone.
 */
#include "game/ui/windows/quick_menu/quick_menu_waiting.hpp"

#include "engine/core/start_up.hpp"
#include "game/core/stable_sort.hpp"
#include "game/economy/mail/mail_service.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/text/countdown_text.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/hud/hud_windows.hpp"

class Window_Mail;

namespace {
using Items = std::vector<QuickMenuWaitingItem>;
using Kind = QuickMenuWaitingKind;
using Group = QuickMenuWaitingGroup;

Task<> OpenMail() { co_await WindowManager::OpenWindowAsync(WindowOf<Window_Mail>); }

void AddOffers(Items& items) {
  for (const auto& offer : QuickMenuWaiting::Offers()) {
    // Time left is measured against the shown expiry, the same time that is used for sorting. An
    // offer that ends exactly now is already dropped.
    const TimeSpan left = offer.ShownExpiredTime - Facade::DateTimeProvider->UtcNow();
    if (left <= TimeSpan()) continue;
    const std::string time = CountdownText(left);
    items.push_back({.Kind = Kind::Offer,
                     .Group = Group::Offer,
                     .EndsAtUtc = offer.ShownExpiredTime,
                     .Title = LocString("Master", "quick-menu-offer"),
                     .Subtitle = LocString("Master", "quick-menu-time-left", time),
                     .Open = offer.Open});
    // Details are set only if the pack has a title. Otherwise they stay empty, and a card that
    // wants details falls back to the subtitle.
    if (offer.PackTitle.IsSet())
      items.back().Details = LocString("Master", "quick-menu-offer-details", offer.PackTitle, time);
  }
}

void AddMail(Items& items) {
  // Without a loaded save the count is 0 and the mail service isn't asked.
  const int count = Facade::Storage ? MailService::AttentionCount() : 0;
  if (count < 1) return;
  items.push_back({.Kind = Kind::Mail,
                   .Group = Group::Mail,
                   .Title = LocString("Master", "quick-menu-mail"),
                   .Subtitle = LocString("Master", "quick-menu-mail-new", count),
                   .Details = LocString("Master", "quick-menu-mail-details", count),
                   .Open = &OpenMail});
}

void AddDungeon(Items& items) {
  // Inside a dungeon neither the week's end nor rewards are listed, which also turns off the
  // reminder on the menu button.
  if (Facade::InDungeon()) return;
  const auto week = QuickMenuWaiting::Dungeons();
  const auto pick = QuickMenuWaiting::PickDungeon(week.States, week.IsTrusted, week.UntilWeekEnd);
  if (!pick) return;
  // The rewards text gives the total over all dungeons, but Open leads to the door of the one
  // picked dungeon. No end time is set, so the item keeps DateTime::Max().
  if (pick->Reason == QuickMenuWaiting::DungeonPick::Why::Rewards) {
    items.push_back({.Kind = Kind::Dungeon,
                     .Group = Group::Reward,
                     .Title = LocString("Master", "Dungeons"),
                     .Subtitle = LocString("Master", "quick-menu-dungeon-rewards", pick->Uncollected),
                     .Details = LocString("Master", "quick-menu-dungeon-rewards-details", pick->Uncollected),
                     .Open = week.Open.at(pick->Index)});
    return;
  }
  // For the end of the week the pick carries no reward count, so the stars are read from the state
  // at the picked index.
  const auto& state = week.States[pick->Index];
  const LocArg left = DungeonUIText::TimeLeft(week.UntilWeekEnd);
  items.push_back({.Kind = Kind::Dungeon,
                   .Group = Group::Timer,
                   .EndsAtUtc = Facade::DateTimeProvider->UtcNow() + week.UntilWeekEnd,
                   .Title = LocString("Master", "quick-menu-week-end"),
                   .Subtitle = LocString("Master", "quick-menu-week-end-short", left, state.Stars, state.MaxStars),
                   .Details = LocString("Master", "quick-menu-week-end-details", left, state.Stars, state.MaxStars),
                   .Open = week.Open.at(pick->Index)});
}

void AddDailyGift(Items& items) {
  // The callback's result is both the test and the action: null means no gift, anything else
  // becomes the item's Open.
  const auto open = QuickMenuWaiting::DailyGift();
  if (!open) return;
  items.push_back({.Kind = Kind::DailyGift,
                   .Group = Group::Reward,
                   .Title = LocString("Master", "quick-menu-gift"),
                   .Subtitle = LocString("Master", "quick-menu-gift-ready"),
                   .Details = LocString("Master", "quick-menu-gift-details"),
                   .Open = open});
}

void AddMasteries(Items& items) {
  if (!Facade::Storage || !HudWindows::MasteriesUnlocked()) return;
  const int points = Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries.FreePoints;
  if (points < 1) return;
  items.push_back({.Kind = Kind::Masteries,
                   .Group = Group::Progress,
                   .Title = LocString("Master", "Masteries"),
                   .Subtitle = LocString("Master", "quick-menu-mastery-points", points),
                   .Open = &HudWindows::OpenMasteriesAsync});
}
}  // namespace

START_UP(ResetStatics, [] {
  QuickMenuWaiting::Offers = nullptr;
  QuickMenuWaiting::Dungeons = nullptr;
  QuickMenuWaiting::DailyGift = nullptr;
});

std::vector<QuickMenuWaitingItem> QuickMenuWaiting::Collect() {
  Items items;
  // Each adder has its own guard, so an exception in one doesn't stop the next. The order here
  // matters for ties in the sort below.
  for (auto add : {&AddOffers, &AddMail, &AddDungeon, &AddDailyGift, &AddMasteries}) Guarded([&] { add(items); });
  // Items without an end time hold DateTime::Max() and come last in their group. Dungeon rewards
  // and the daily gift tie in Reward, and as the sort is stable, the dungeon stays first because
  // it was added first.
  StableSortBy(items, [](const auto& item) { return std::pair(item.Group, item.EndsAtUtc); });
  return items;
}

// AddDungeon adds at most one item, so the result is 0 or 1. If it throws before adding, the list
// is empty and the result is 0.
int QuickMenuWaiting::ReminderCount() {
  Items items;
  Guarded([&] { AddDungeon(items); });
  return int(items.size());
}

std::optional<QuickMenuWaiting::DungeonPick> QuickMenuWaiting::PickDungeon(std::span<const DungeonState> states,
                                                                           bool trusted, TimeSpan untilWeekEnd) {
  // Both bounds are exclusive: at exactly 48 hours left, or at zero or less, the choice falls
  // through to rewards.
  if (trusted && TimeSpan() < untilWeekEnd && untilWeekEnd < WeekEndWarning) {
    // Full dungeons are skipped, and the strict comparison keeps the earlier one on a tie. With
    // 10/24, 20/24 and 24/24 stars the pick is index 1, the one closest to being finished.
    std::optional<size_t> best;
    for (size_t i = 0; i < states.size(); ++i)
      if (states[i].Stars < states[i].MaxStars && (!best || states[i].Stars > states[*best].Stars)) best = i;
    if (best) return DungeonPick{DungeonPick::Why::WeekEnding, *best, 0};
  }
  int uncollected = 0;
  for (const DungeonState& state : states) uncollected += state.Uncollected;
  // This also covers an empty span, so the search below always has an element to find.
  if (uncollected < 1) return std::nullopt;
  // The index is that of the largest single count, the first one on a tie, while the count
  // returned is the sum. Counts of 2, 5 and 1 give index 1 and 8 rewards.
  const auto richest = std::ranges::max_element(states, {}, &DungeonState::Uncollected);
  return DungeonPick{DungeonPick::Why::Rewards, size_t(richest - states.begin()), uncollected};
}
