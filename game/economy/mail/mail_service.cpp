#include "game/economy/mail/mail_service.hpp"

#include "engine/core/start_up.hpp"
#include "game/core/stable_sort.hpp"
#include "game/economy/mail/mail_reward_conversion.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

namespace {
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

// Marks the letters that can be claimed, and gives what is in them.
std::optional<std::vector<Reward>> TakeRewards(const std::vector<Ptr<MailLetter>>& letters) {
  std::vector<Reward> taken;
  bool any = false;
  for (const Ptr<MailLetter>& letter : letters) {
    if (!letter || !letter->IsClaimable()) continue;
    std::vector<Reward> rewards = MailService::RewardsOf(letter);
    if (rewards.empty()) {
      Log::Warning("[Mail] letter {} ({}) keeps its rewards: they cannot be resolved now", letter->Id(),
                   letter->Kind.Value());
      continue;
    }
    letter->Claimed = true;
    letter->Read = true;
    any = true;
    std::ranges::move(rewards, std::back_inserter(taken));
  }
  return any ? std::optional(std::move(taken)) : std::nullopt;
}
}  // namespace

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
  if (!letter || letter->Read) return;
  letter->Read = true;
  RaiseChanged();
}

int MailService::DeleteRead() {
  int deleted = 0;
  for (const Ref<Mail>& mailbox : Mailboxes())
    if (mailbox) deleted += DeleteDone(*mailbox);
  if (deleted > 0) RaiseChanged();
  return deleted;
}

std::vector<Reward> MailService::RewardsOf(Ref<MailLetter> letter) {
  std::vector<Reward> rewards;
  if (!letter) return rewards;
  for (const Ptr<MailReward>& row : letter->Rewards.Ordered()) {
    auto reward = MailRewardConversion::TryRead(*row);
    if (!reward) return {};
    rewards.push_back(*std::move(reward));
  }
  return rewards;
}

bool MailService::CanClaim(Ref<MailLetter> letter) {
  return letter && letter->IsClaimable() && !RewardsOf(letter).empty();
}

Task<bool> MailService::ClaimAsync(std::vector<Ptr<MailLetter>> letters) {
  auto rewards = TakeRewards(letters);
  if (!rewards) co_return false;
  SourcedRewardsReceiver receiver(*Facade::RewardsReceiver, ItemSource::Mail);
  const auto received = receiver.ReceiveWithConfirmationWindow(*std::move(rewards));
  SaveClaim();
  RaiseChanged();
  co_await received;
  co_return true;
}

void MailService::SaveClaim() {
  if (!Facade::StorageFacade) return;
  const SaveSlotFacade& shared = Facade::StorageFacade->SharedStorage;
  const SaveSlotFacade& hero = Facade::StorageFacade->CharacterStorage.at(size_t(Facade::Storage->SelectedIndex()));
  hero.LocalAutoSaver->SaveImmediate();
  shared.LocalAutoSaver->SaveImmediate();
  shared.CloudAutoSaver->TriggerSaveWithoutGap().Detach();
  hero.CloudAutoSaver->TriggerSaveWithoutGap().Detach();
}
