// Commands that read the letters and take what is in them.
#include "game/devtools/debug_command.hpp"
#include "game/economy/mail/mail_service.hpp"

namespace {
std::vector<std::string> ListLetters() {
  std::vector<std::string> lines;
  for (const MailEntry& entry : MailService::Visible())
    lines.push_back(fmt::format(
        "{} \"{}\"{}{}", entry.Letter->Kind.Value(), LocString("Master", Name(entry.Letter->Title.Value())).Resolve(),
        entry.Letter->Read ? "" : ", unread", entry.Letter->IsClaimable() ? ", with rewards" : ""));
  return lines;
}

void ClaimLetters() {
  std::vector<Ptr<MailLetter>> letters;
  for (const MailEntry& entry : MailService::Visible()) letters.push_back(entry.Letter);
  MailService::ClaimAsync(std::move(letters)).Detach();
}
}  // namespace

DEBUG_COMMAND(&ListLetters,
              {.Prefix = "mail", .Name = "letters", .Description = "Print the letters, the newest first"});
DEBUG_COMMAND(&ClaimLetters, {.Prefix = "mail", .Name = "claim", .Description = "Take the rewards of all letters"});
