// Commands that send letters, list them and take what is in them.
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/economy/mail/mail_reward_conversion.hpp"
#include "game/economy/mail/mail_service.hpp"

namespace {
// The mail commands are free functions that the registrations at the end bind to names and
// options. Listing and claiming both walk the entries that MailService::Visible returns, without a
// filter of their own. Sending works the other way: it picks a mailbox by owner, and a callback
// fills in the new letter.
std::vector<std::string> ListLetters() {
  std::vector<std::string> lines;
  for (const MailEntry& entry : MailService::Visible())
    lines.push_back(fmt::format(
        "{} \"{}\"{}{}", entry.Letter->Kind.Value(), LocString("Master", Name(entry.Letter->Title.Value())).Resolve(),
        entry.Letter->Read ? "" : ", unread", entry.Letter->IsClaimable() ? ", with rewards" : ""));
  return lines;
}

void SendLetter(MailOwner owner, std::string item, int count) {
  const auto mailbox = owner == MailOwner::Account ? MailService::AccountMail() : MailService::CharacterMail();
  // An empty item means a plain Info letter. Any other makes it a Gift, and the same test below
  // adds the reward, so count has no effect without an item.
  MailService::Send(mailbox, item.empty() ? MailKinds::Info : MailKinds::Gift, [&](MailLetter& letter) {
    letter.Title = std::string("mail-present-title");
    letter.Body = std::string("mail-present-body");
    if (!item.empty()) MailRewardConversion::AddReward(letter, Reward(Ptr<ItemData>(&Finding::Item(item)), count));
  });
}

void ClaimLetters() {
  std::vector<Ptr<MailLetter>> letters;
  for (const MailEntry& entry : MailService::Visible()) letters.push_back(entry.Letter);
  // Claiming runs on in the background after the command has returned, so the vector of letters is
  // moved into the call instead of being lent to it.
  MailService::ClaimAsync(std::move(letters)).Detach();
}
}  // namespace

DEBUG_COMMAND(&ListLetters,
              {.Prefix = "mail", .Name = "letters", .Description = "Print the letters, the newest first"});
DEBUG_COMMAND(
    &SendLetter,
    {.Prefix = "mail",
     .Name = "send",
     .Description = "Send a letter to the <owner>, Account or Character, with <count> of an <item> if one is given",
     .Options = {{"owner"}, {"item", ""}, {"count", "1"}}});
DEBUG_COMMAND(&ClaimLetters, {.Prefix = "mail", .Name = "claim", .Description = "Take the rewards of all letters"});
