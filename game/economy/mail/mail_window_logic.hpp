// What the mail window decides about its letters. Entries come as MailService::Visible returns them, and keep that
// order.
#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "game/economy/mail/mail_service.hpp"

enum class MailTab { All, Account, Character };
enum class MailIcon { Mail, Shop, Gift, Dungeon };  // in the order of the window's icons
enum class MailDay { Today, Yesterday, Earlier };

namespace MailWindowLogic {
using Entries = std::span<const MailEntry>;
using Letters = std::vector<Ptr<MailLetter>>;
inline constexpr int RowRewardIcons = 4;  // the slots that a row has in content/ui/windows/mail.json

bool Shows(MailTab tab, MailOwner owner);
std::vector<MailEntry> InTab(Entries entries, MailTab tab);
int AttentionCount(Entries entries, MailTab tab);

Letters Claimable(Entries entries, MailTab tab);
// How many letters of the account can be claimed. Their rewards go to the current hero, so the player is asked whether
// he means that one.
int AccountLettersToClaim(Entries entries, MailTab tab);
bool ClaimAsks(const MailEntry& entry);
bool CanDeleteRead(Entries entries);

int SelectedIndex(Entries shown, std::string_view selectedId);  // the first if that one isn't shown; -1 without letters
MailIcon IconOf(std::string_view kind);

MailDay DayOf(DateTime createdLocal, DateTime nowLocal);  // by the calendar, not by hours
}  // namespace MailWindowLogic
