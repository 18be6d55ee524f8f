// The letters of the player and of the hero who is played: sent, listed, read, claimed and deleted.
//
//   MailService::SendToCharacter(hero, MailKinds::Gift, [&](MailLetter& letter) {
//     letter.Title = "mail-thanks-title";
//     MailRewardConversion::AddReward(letter, gift);
//   });
#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/core/function_ref.hpp"
#include "engine/core/task.hpp"
#include "game/save/schema/mail/mail.hpp"

struct CharacterStorage;
struct Reward;

namespace MailKinds {
inline constexpr std::string_view Info = "info", Pack = "pack", Dungeon = "dungeon", Gift = "gift";
}

enum class MailOwner { Account, Character };  // all heroes see the letters of the account

struct MailEntry {
  Ptr<MailLetter> Letter;
  MailOwner Owner;
};

namespace MailService {
inline Event<> Changed;  // raised after each change that this service makes
void RaiseChanged();

Ref<Mail> AccountMail();  // null while no save is loaded
Ref<Mail> CharacterMail();
int CharacterNumber();  // of the hero who is played, from 1, as the player counts them
int CharacterLevel();   // 0 while no save is loaded

std::vector<MailEntry> Visible();  // the newest first
int AttentionCount();              // how many letters are unread

// These return null if there is no such mailbox. A letter whose `fill` throws isn't sent.
using Fill = FunctionRef<void(MailLetter&)>;
Ptr<MailLetter> Send(Ref<Mail> mailbox, std::string_view kind, Fill fill = {});
Ptr<MailLetter> SendToAccount(std::string_view kind, Fill fill = {});
Ptr<MailLetter> SendToCharacter(Ref<CharacterStorage> hero, std::string_view kind, Fill fill = {});

void MarkRead(Ref<MailLetter> letter);
int DeleteRead();  // deletes read letters with nothing left to claim; returns how many

std::vector<Reward> RewardsOf(Ref<MailLetter> letter);  // all of them, or an empty list if one can't be had now
bool CanClaim(Ref<MailLetter> letter);

// Gives the rewards to the hero who is played, and ends when the player has closed their window. False if no letter
// gave all of its rewards. A letter whose rewards can't be had now keeps them.
Task<bool> ClaimAsync(std::vector<Ptr<MailLetter>> letters);
inline Task<bool> ClaimAsync(Ptr<MailLetter> letter) { return ClaimAsync(std::vector{std::move(letter)}); }
void SaveClaim();  // uploads the saves at once, so that the rewards can't be claimed again on another device
}  // namespace MailService
