/*
 * Sends, lists, claims and deletes letters in two mailboxes: one in the shared storage for the
 * account, one in the storage of the current hero. A claim first checks that all rows of a letter
 * can be read, then hands them over one by one, then starts the saves, raises Changed and shows
 * what was received. Both mailboxes are null while no storage is loaded, so code that walks them
 * tests each one.
 */
#include "game/economy/mail/mail_service.hpp"

#include "engine/core/start_up.hpp"
#include "game/app/rewards/merge_received.hpp"
#include "game/core/stable_sort.hpp"
#include "game/economy/mail/mail_reward_conversion.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/services/save_deal.hpp"
#include "game/services/time/date_time_provider.hpp"

namespace {
// Falls back to the system clock while no time provider is set.
DateTime MailTime() { return Facade::DateTimeProvider ? Facade::DateTimeProvider->UtcNow() : DateTime::UtcNow(); }

std::array<Ref<Mail>, 2> Mailboxes() { return {MailService::AccountMail(), MailService::CharacterMail()}; }

int DeleteDone(Mail& mailbox) {
  int deleted = 0;
  for (MailLetter& letter : mailbox.Letters.Items()) {
    if (!letter.IsDone()) continue;
    mailbox.Letters.Remove(letter);
    ++deleted;
  }
  return deleted;
}

using Received = IRewardsReceiver::Items;

// Gives the rewards row by row. If a row can't be given, the letter keeps it and all rows after it.
bool GrantRewards(MailLetter& letter, IRewardsReceiver& receiver, Received& received) {
  // Claimed is set before the rewards are handed over and is taken back on failure; Read stays set
  // either way. If the second of three rows throws, the first is removed from the letter, the
  // other two remain, and the letter can be claimed again without giving the first one twice.
  letter.Claimed = true;
  letter.Read = true;
  std::vector<Ptr<MailReward>> given;
  const bool all = Guarded([&] {
    for (const Ptr<MailReward>& row : letter.Rewards.Ordered()) {
      // The result of TryRead is dereferenced untested, so the caller must have checked the letter
      // with CanClaim first.
      std::ranges::move(receiver.Receive(std::vector{*MailRewardConversion::TryRead(*row)}),
                        std::back_inserter(received));
      // Noted after Receive has returned, so a row that throws doesn't count as given.
      given.push_back(row);
    }
  });
  if (all) return true;
  for (const Ptr<MailReward>& row : given) letter.Rewards.Remove(*row);
  letter.Claimed = false;
  return false;
}

bool TryClaim(const Ptr<MailLetter>& letter, IRewardsReceiver& receiver, Received& received) {
  if (!letter || !letter->Parent() || !letter->IsClaimable()) return false;  // a window may show a deleted one
  if (MailService::CanClaim(letter)) return GrantRewards(*letter, receiver, received);
  Log::Warning("[Mail] letter {} ({}) keeps its rewards: they cannot be resolved now", letter->Id(),
               letter->Kind.Value());
  return false;
}
}  // namespace

// Changed lives as long as the process, so handlers left in it are dropped at start-up.
START_UP(ResetStatics, [] { MailService::Changed.Clear(); });

void MailService::RaiseChanged() { Changed.RaiseGuarded(); }

Ref<Mail> MailService::AccountMail() {
  return Facade::Storage ? &Facade::Storage->SharedStorage->PlayerCache.Mail : nullptr;
}

Ref<Mail> MailService::CharacterMail() {
  return Facade::Storage ? &Facade::Storage->CurrentCharacterStorage().Mail : nullptr;
}

int MailService::CharacterNumber() { return Facade::Storage ? Facade::Storage->SelectedIndex() + 1 : 1; }

int MailService::CharacterLevel() {
  return Facade::Storage ? Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level() : 0;
}

std::vector<MailEntry> MailService::Visible() {
  std::vector<MailEntry> entries;
  auto add = [&](Ref<Mail> mailbox, MailOwner owner) {
    if (!mailbox) return;
    for (MailLetter& letter : mailbox->Letters.Items()) entries.push_back({&letter, owner});
  };
  add(AccountMail(), MailOwner::Account);
  add(CharacterMail(), MailOwner::Character);
  // Negated keys put the latest time first and, at equal times, the higher number first. Where
  // both are equal, the stable sort keeps account letters ahead of the hero's, as they were added
  // first.
  StableSortBy(entries, [](const MailEntry& entry) {
    return std::pair(-entry.Letter->CreatedAt->Ticks(), -entry.Letter->Number.Value());
  });
  return entries;
}

int MailService::AttentionCount() {
  int count = 0;
  for (const Ref<Mail>& mailbox : Mailboxes())
    if (mailbox)
      for (const MailLetter& letter : mailbox->Letters.Items()) count += letter.NeedsAttention();
  return count;
}

// The letter is already in the mailbox while `fill` runs. If `fill` throws, the letter is taken
// out again and the exception goes on to the caller, with no log line and no Changed.
Ptr<MailLetter> MailService::Send(Ref<Mail> mailbox, std::string_view kind, Fill fill) {
  if (!mailbox) return nullptr;
  const Ptr<MailLetter> letter = &mailbox->Create(std::string(kind), MailTime());
  try {
    if (fill) fill(*letter);
  } catch (...) {
    mailbox->Letters.Remove(*letter);
    throw;
  }
  Log::Info("[Mail] sent {} {} '{}' with {} rewards", kind, letter->Id(), letter->Title.Value(),
            letter->Rewards.Count());
  RaiseChanged();
  return letter;
}

Ptr<MailLetter> MailService::SendToAccount(std::string_view kind, Fill fill) { return Send(AccountMail(), kind, fill); }

Ptr<MailLetter> MailService::SendToCharacter(Ref<CharacterStorage> hero, std::string_view kind, Fill fill) {
  return hero ? Send(&hero->Mail, kind, fill) : nullptr;
}

void MailService::MarkRead(Ref<MailLetter> letter) {
  // A letter that is already read raises no event.
  if (!letter || letter->Read) return;
  letter->Read = true;
  RaiseChanged();
}

int MailService::DeleteRead() {
  int deleted = 0;
  for (const Ref<Mail>& mailbox : Mailboxes())
    if (mailbox) deleted += DeleteDone(*mailbox);
  // Raised once for both mailboxes together, and not at all if nothing was deleted.
  if (deleted > 0) RaiseChanged();
  return deleted;
}

std::vector<Reward> MailService::RewardsOf(Ref<MailLetter> letter) {
  std::vector<Reward> rewards;
  if (!letter) return rewards;
  for (const Ptr<MailReward>& row : letter->Rewards.Ordered()) {
    auto reward = MailRewardConversion::TryRead(*row);
    // A single unreadable row empties the whole list. CanClaim relies on this to refuse the letter
    // as a whole instead of giving a part of it.
    if (!reward) return {};
    rewards.push_back(*std::move(reward));
  }
  return rewards;
}

bool MailService::CanClaim(Ref<MailLetter> letter) {
  return letter && letter->IsClaimable() && !RewardsOf(letter).empty();
}

Task<bool> MailService::ClaimAsync(std::vector<Ptr<MailLetter>> letters) {
  SourcedRewardsReceiver receiver(*Facade::RewardsReceiver, ItemSource::Mail);
  Received received;
  bool any = false;
  SaveDeal([&] {
    // The |= doesn't short-circuit, so a letter that fails doesn't stop the ones after it, and
    // neither does one that succeeds.
    for (const auto& letter : letters) any |= TryClaim(letter, receiver, received);
  });
  // A letter that failed midway leaves `any` false though some rewards were given. Those must
  // still be saved and shown, so the early return also needs `received` to be empty.
  if (!any && received.empty()) co_return false;

  // Saving starts before the wait for the window, so it doesn't depend on when the player closes
  // it.
  SaveClaim();
  RaiseChanged();
  co_await receiver.ShowReceived(MergeReceived(received), Showing::AtOnce);
  co_return any;
}

// Both saves are needed: letters of the account lie in the shared storage, while the hero's
// letters lie in his own. The uploads are detached, so the claim doesn't wait for them to end.
void MailService::SaveClaim() {
  if (!Facade::StorageFacade) return;
  const SaveSlotFacade& shared = Facade::StorageFacade->SharedStorage;
  const SaveSlotFacade& hero = Facade::StorageFacade->CharacterStorage.at(size_t(Facade::Storage->SelectedIndex()));
  shared.CloudAutoSaver->TriggerSaveWithoutGap().Detach();
  hero.CloudAutoSaver->TriggerSaveWithoutGap().Detach();
}
