/*
 * Carries an ended week from the progress to the hero's mail in two steps. EnsureCycle has the
 * leftover written to the save by Keep; SendPending then reads the kept weeks back, works out what
 * is unclaimed, sends a letter and removes the week. Because the save lies between the steps, a
 * failed letter or a missing rewards table delays the mail but doesn't lose the week.
 */
#include "game/dungeons/meta/dungeon_week_mail.hpp"

#include "game/core/stable_sort.hpp"
#include "game/dungeons/logic/week/dungeon_progress.hpp"
#include "game/dungeons/meta/dungeon_rewards_table.hpp"
#include "game/economy/mail/mail_reward_conversion.hpp"
#include "game/economy/mail/mail_service.hpp"
#include "game/save/schema/storage.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

namespace {
// Gathers the weeks in a list of their own, since SendPending removes entries from the table while
// it goes through them. They are sorted by cycle, so the oldest letter is sent first.
std::vector<Ptr<PendingDungeonWeek>> PendingWeeks(const CharacterStorage& hero, const std::string& dungeon) {
  std::vector<Ptr<PendingDungeonWeek>> weeks;
  for (PendingDungeonWeek& week : hero.Progress.PendingDungeonWeeks.Items())
    if (week.Dungeon == dungeon) weeks.emplace_back(&week);
  StableSortBy(weeks, [](const auto& week) { return week->Cycle.Value(); });
  return weeks;
}

void SendLetter(CharacterStorage& hero, const PendingDungeonWeek& week, const std::vector<Reward>& rewards,
                const DungeonRewardsTable& table) {
  MailService::SendToCharacter(&hero, MailKinds::Dungeon, [&](MailLetter& letter) {
    letter.Title = "mail-dungeon-title";
    letter.Body = "mail-dungeon-body";
    letter.BodyArg = DungeonWeekMail::WeekRange(week.Cycle, table);
    letter.Subject = week.Dungeon.Value();
    MailRewardConversion::AddRewards(letter, rewards);
  });
}
}  // namespace

bool DungeonWeekMail::EnsureCycle(DungeonProgress& progress, int cycleId, CharacterStorage& hero,
                                  const std::string& dungeon, Ref<const DungeonRewardsTable> table) {
  const bool isNewWeek = progress.EnsureCycle(cycleId, [&](const WeekLeftover& week) { Keep(hero, dungeon, week); });
  // Runs even if no week has just ended, to try again those that stayed pending earlier.
  if (table) SendPending(hero, dungeon, *table);
  return isNewWeek;
}

void DungeonWeekMail::Keep(CharacterStorage& hero, const std::string& dungeon, const WeekLeftover& week) {
  // The key joins dungeon and cycle, so keeping the same week twice fills the same entry and
  // doesn't lead to a second letter.
  PendingDungeonWeek& kept = hero.Progress.PendingDungeonWeeks[PendingDungeonWeeks::KeyOf(dungeon, week.OldCycleId())];
  kept.Dungeon = dungeon;
  kept.Cycle = week.OldCycleId();
  for (int floor = 1; floor <= StageKey::Floors; ++floor) {
    // An untouched floor gets no entry; ToLeftover gives it back as zeros.
    if (week.FloorStars(floor) == 0 && week.ClaimedTiers(floor) == 0) continue;
    kept.Floors[floor].Stars = week.FloorStars(floor);
    kept.Floors[floor].ClaimedTiers = week.ClaimedTiers(floor);
  }
  Log::Info("[DungeonWeekMail] week {} of {} kept for the mail", week.OldCycleId(), dungeon);
}

int DungeonWeekMail::SendPending(CharacterStorage& hero, const std::string& dungeon, const DungeonRewardsTable& table) {
  int sent = 0;
  for (const Ptr<PendingDungeonWeek>& week : PendingWeeks(hero, dungeon)) {
    // Worked out from the table as it is when the letter is sent, not as it was when the week
    // ended.
    const RewardBundle unclaimed = ToLeftover(*week).UnclaimedRewards(*table.Bounty());
    if (!unclaimed.IsEmpty()) {
      std::vector<std::string> problems;
      const auto rewards = table.TryToRewards(unclaimed, &problems);
      if (!rewards) {
        Log::Error("[DungeonWeekMail] week {} of {} stays pending: {}", week->Cycle.Value(), dungeon,
                   fmt::join(problems, "; "));
        // Goes on with the next week, so one that can't be resolved doesn't hold up the others.
        continue;
      }
      // The week is removed only once its letter has been sent: if that fails, the week stays pending.
      if (!Guarded([&] { SendLetter(hero, *week, *rewards, table); })) continue;
      ++sent;
    }
    // Also reached when nothing was unclaimed: such a week goes without a letter and isn't
    // counted.
    hero.Progress.PendingDungeonWeeks.Remove(*week);
  }
  return sent;
}

WeekLeftover DungeonWeekMail::ToLeftover(const PendingDungeonWeek& week) {
  WeekLeftover::PerFloor stars{}, claimed{};
  for (const PendingDungeonFloor& floor : week.Floors.Items()) {
    // The floor number comes from the save. Outside 1 to Floors it would index past the arrays;
    // floor 0 would even wrap to a huge size_t. Floor 1 lands at index 0.
    if (floor.Floor() < 1 || floor.Floor() > StageKey::Floors) continue;
    const auto at = size_t(floor.Floor() - 1);
    stars[at] = floor.Stars;
    claimed[at] = floor.ClaimedTiers;
  }
  return {week.Cycle, stars, claimed};
}

std::string DungeonWeekMail::WeekRange(int cycle, const DungeonRewardsTable& table) {
  std::string range;
  // The range is mere text for the letter, so if it can't be made it stays empty and the rewards
  // still go out.
  Guarded([&] { range = DungeonUIText::WeekRange(CycleMath::CycleStart(cycle, table.Cycle())); });
  return range;
}
