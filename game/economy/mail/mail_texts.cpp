/*
 * Builds the texts that the mail window shows for letters, their dates, their owners and the claim
 * questions. Most are keys in one localisation table with numbered arguments; a body can also be
 * plain text stored in the letter. ApplyTo puts either sort on a label. Texts that name the hero
 * ask MailService for his number and level at the moment they are built.
 */
#include "game/economy/mail/mail_texts.hpp"

#include "engine/core/local_time.hpp"
#include "engine/localisation/culture.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/economy/mail/mail_window_logic.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

void MailText::ApplyTo(UILocalizedLabel& label) const {
  if (Key.IsSet()) {
    label.Subscribe(Key);
  } else {
    // A label that is reused may still follow an earlier key. Unsubscribing first keeps that key
    // from overwriting the plain text later.
    label.Unsubscribe();
    label.SetText(Plain);
  }
}

LocString MailTexts::Key(std::string_view entry) { return LocString(Table, Name(entry)); }

MailText MailTexts::Title(const MailLetter& letter) { return {.Key = Key(letter.Title.Value())}; }

// The letter's own Text is used only when it has no body key; with a key, BodyArg fills the
// argument \"0\".
MailText MailTexts::Body(const MailLetter& letter) {
  if (letter.Body->empty()) return {.Plain = letter.Text};
  return {.Key = Key(letter.Body.Value()).With("0", letter.BodyArg.Value())};
}

std::vector<MailText> MailTexts::Lines(const MailLetter& letter) {
  std::vector<MailText> lines;
  for (const auto& line : letter.Lines.Ordered())
    if (MailText text = Line(*line); !text.IsEmpty()) lines.push_back(std::move(text));
  return lines;
}

// A line without a key gives an empty text, which Lines leaves out, so the list can be shorter
// than the letter's lines.
MailText MailTexts::Line(const MailLine& line) {
  if (line.Text->empty()) return {};
  return {.Key = Key(line.Text.Value()).With("0", line.Count.Value())};
}

// Both times are converted to local time before they are compared, because the day may change at
// another moment in UTC. The short month name follows the rules of the selected language: for 4
// March, \"0\" is 4 and \"1\" is the short name of March.
MailText MailTexts::Date(const MailLetter& letter) {
  const DateTime utcNow = Facade::DateTimeProvider ? Facade::DateTimeProvider->UtcNow() : DateTime::UtcNow();
  const DateTime created = ToLocal(letter.CreatedAt);
  switch (MailWindowLogic::DayOf(created, ToLocal(utcNow))) {
    case MailDay::Today: return {.Key = Key("mail-today")};
    case MailDay::Yesterday: return {.Key = Key("mail-yesterday")};
    default: break;
  }
  const Culture& culture = Localisation::Selected().Rules;
  return {.Key = Key("mail-date")
                     .With("0", created.Day())
                     .With("1", culture.Month(created.Month(), Culture::MonthForm::Short))};
}

LocString MailTexts::Owner(MailOwner owner) {
  return owner == MailOwner::Account ? Key("mail-tab-account") : CharacterTab();
}

LocString MailTexts::CharacterTab() { return LocString(Table, "mail-tab-character", MailService::CharacterNumber()); }

LocString MailTexts::LetterOwner(MailOwner owner) {
  if (owner == MailOwner::Account) return Key("mail-account-letter");
  return LocString(Table, "mail-character-letter", MailService::CharacterNumber());
}

LocString MailTexts::ClaimFor() {
  return LocString(Table, "mail-claim-for", MailService::CharacterNumber(), MailService::CharacterLevel());
}

LocString MailTexts::ConfirmTitle() {
  return LocString(Table, "mail-confirm-title", MailService::CharacterNumber(), MailService::CharacterLevel());
}

LocString MailTexts::ConfirmOne(const MailLetter& letter) {
  const MailText title = Title(letter);
  // Passing the key itself as the argument, not a finished string, leaves the title to be
  // localised along with the question.
  return LocString(Table, "mail-confirm-one", title.Key.IsSet() ? LocArg(title.Key) : LocArg(title.Plain));
}

LocString MailTexts::ConfirmMany(int accountLetters) { return LocString(Table, "mail-confirm-many", accountLetters); }
