/*
 * Answers the mail window's questions about a list of entries: what a tab shows, what can be
 * claimed or deleted, which row is selected, and which icon and day a letter gets. The functions
 * keep no state and change no letter. Those that take a tab filter through Shows, so lists and
 * counters agree.
 */
#include "game/economy/mail/mail_window_logic.hpp"

#include <algorithm>

namespace {
int CountInTab(MailWindowLogic::Entries entries, MailTab tab, FunctionRef<bool(const MailEntry&)> counts) {
  return int(std::ranges::count_if(
      entries, [&](const MailEntry& entry) { return MailWindowLogic::Shows(tab, entry.Owner) && counts(entry); }));
}
}  // namespace

bool MailWindowLogic::Shows(MailTab tab, MailOwner owner) {
  // Compares two yes-or-no answers: the tab and the owner must both be the account or both not be.
  // The Character tab with a hero's letter gives false == false, so it is shown.
  return tab == MailTab::All || (tab == MailTab::Account) == (owner == MailOwner::Account);
}

std::vector<MailEntry> MailWindowLogic::InTab(Entries entries, MailTab tab) {
  std::vector<MailEntry> shown;
  std::ranges::copy_if(entries, std::back_inserter(shown),
                       [tab](const MailEntry& entry) { return Shows(tab, entry.Owner); });
  return shown;
}

int MailWindowLogic::AttentionCount(Entries entries, MailTab tab) {
  return CountInTab(entries, tab, [](const MailEntry& entry) { return entry.Letter->NeedsAttention(); });
}

MailWindowLogic::Letters MailWindowLogic::Claimable(Entries entries, MailTab tab) {
  Letters letters;
  for (const MailEntry& entry : entries)
    if (Shows(tab, entry.Owner) && entry.Letter->IsClaimable()) letters.push_back(entry.Letter);
  return letters;
}

// Counts with the same ClaimAsks that judges a single letter, so the question for many letters and
// for one follow one rule.
int MailWindowLogic::AccountLettersToClaim(Entries entries, MailTab tab) {
  return CountInTab(entries, tab, &ClaimAsks);
}

bool MailWindowLogic::ClaimAsks(const MailEntry& entry) {
  return entry.Owner == MailOwner::Account && entry.Letter->IsClaimable();
}

bool MailWindowLogic::CanDeleteRead(Entries entries) {
  return std::ranges::any_of(entries, [](const MailEntry& entry) { return entry.Letter->IsDone(); });
}

int MailWindowLogic::SelectedIndex(Entries shown, std::string_view selectedId) {
  // The selection is kept by letter id, not by position, so it survives letters being added or
  // removed above it.
  const auto selected = std::ranges::find(shown, selectedId, [](const MailEntry& entry) { return entry.Letter->Id(); });
  if (selected != shown.end()) return int(selected - shown.begin());
  return shown.empty() ? -1 : 0;
}

MailIcon MailWindowLogic::IconOf(std::string_view kind) {
  if (kind == MailKinds::Pack) return MailIcon::Shop;
  if (kind == MailKinds::Gift) return MailIcon::Gift;
  if (kind == MailKinds::Dungeon) return MailIcon::Dungeon;
  // Info letters and unknown kinds get the plain mail icon.
  return MailIcon::Mail;
}

MailDay MailWindowLogic::DayOf(DateTime createdLocal, DateTime nowLocal) {
  // The time of day is cut off first: a letter from 23:50 is from yesterday at 00:10, only 20
  // minutes later. A date ahead of now gives a negative number and counts as today.
  const int days = (nowLocal.Date() - createdLocal.Date()).Days();
  if (days < 1) return MailDay::Today;
  return days < 2 ? MailDay::Yesterday : MailDay::Earlier;
}
