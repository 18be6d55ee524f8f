// The words of letters, for the labels of the mail window.
#pragma once
#include <string>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "game/economy/mail/mail_service.hpp"

class UILocalizedLabel;

// A localised text or, if Key isn't set, a plain one.
struct MailText {
  LocString Key;
  std::string Plain;
  bool IsEmpty() const { return !Key.IsSet() && Plain.empty(); }
  void ApplyTo(UILocalizedLabel& label) const;
};

namespace MailTexts {
inline constexpr Name Table = "Master";
LocString Key(std::string_view entry);

// Of a letter
MailText Title(const MailLetter& letter);
MailText Body(const MailLetter& letter);
std::vector<MailText> Lines(const MailLetter& letter);  // those that have a text
MailText Line(const MailLine& line);
MailText Date(const MailLetter& letter);  // "Today", "Yesterday" or "4 Mar"

// Whose a letter is, and who gets its rewards
LocString Owner(MailOwner owner);
LocString CharacterTab();
LocString LetterOwner(MailOwner owner);
LocString ClaimFor();
LocString ConfirmTitle();
LocString ConfirmOne(const MailLetter& letter);
LocString ConfirmMany(int accountLetters);
}  // namespace MailTexts
