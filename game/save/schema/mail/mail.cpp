/*
 * Numbers new letters and turns the keys of rows into positions.
 */
#include "game/save/schema/mail/mail.hpp"

#include <limits>

int MailRow::Index() const { return ParseInt(Key()).value_or(std::numeric_limits<int>::max()); }

MailLetter& Mail::Create(std::string kind, DateTime createdAtUtc) {
  int last = LastNumber;
  // Looks at the letters too, in case LastNumber lags behind: with LastNumber 0 and letters 4 and
  // 7, the new one gets 8.
  for (auto& letter : Letters.Items()) last = std::max<int>(last, letter.Number);
  LastNumber = last + 1;

  MailLetter& letter = Letters[Guid::New().ToDigits()];
  letter.Number = LastNumber;
  letter.Kind = std::move(kind);
  letter.CreatedAt = createdAtUtc;
  return letter;
}
