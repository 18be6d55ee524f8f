#include "game/save/schema/mail/mail.hpp"

#include <charconv>
#include <limits>

int MailRow::Index() const {
  const std::string_view key = Key();
  int index = 0;
  const auto [end, error] = std::from_chars(key.begin(), key.end(), index);
  return error == std::errc() && end == key.end() ? index : std::numeric_limits<int>::max();
}

MailLetter& Mail::Create(std::string kind, DateTime createdAtUtc) {
  int last = LastNumber;
  for (auto& letter : Letters.Items()) last = std::max<int>(last, letter.Number);
  LastNumber = last + 1;

  std::string id = Guid::New().ToString();
  std::erase(id, '-');
  MailLetter& letter = Letters[id];
  letter.Number = LastNumber;
  letter.Kind = std::move(kind);
  letter.CreatedAt = createdAtUtc;
  return letter;
}
