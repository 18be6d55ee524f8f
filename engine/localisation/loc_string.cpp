/*
 * Builds the text of a table entry and fills its placeholders with fixed values, shared variables
 * or nested texts. Resolve goes through AppendTo, which gives TextTemplate::Fill a callback for
 * the placeholders and appends everything to one string. A Follower keeps a copy of the text,
 * listens to the language and to the variables in it, and resolves the whole text anew on each
 * change. Files hold only the names of table and entry, not the values.
 */
#include "engine/localisation/loc_string.hpp"

#include "engine/core/strict.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/localisation/text_template.hpp"

// Defined here because LocString is still incomplete where the header declares LocArg. It holds a
// copy, so a later With on the original doesn't reach it.
struct LocArg::Nested final : Shared {
  LocString Text;
  explicit Nested(const LocString& text) : Text(text) {}
};

LocArg::LocArg(const LocString& text) : _value(Make<Nested>(text)) {}

LocString& LocString::With(Name place, LocArg value) {
  for (Value& one : _values)
    if (one.Place == place) {
      one.Arg = std::move(value);
      return *this;
    }
  _values.push_back({place, std::move(value)});
  return *this;
}

std::string LocString::Resolve(const Locale& locale) const {
  std::string text;
  AppendTo(text, locale);
  return text;
}

void LocString::AppendTo(std::string& text, const Locale& locale) const {
  if (!IsSet()) return;
  auto fill = [&](this auto& self, std::string_view name, std::string_view pattern) -> bool {
    const auto found = std::ranges::find(_values, name, [](const Value& value) { return value.Place.Text(); });
    if (found == _values.end()) {
      if (!_values.empty())  // without values, the text is a pattern that is filled later
        Strict::ReportMissing(nullptr, "{}/{} has a place for {{{}}}, but nobody gives it that value", Table.Text(),
                              Entry.Text(), name);
      // Fill then leaves the placeholder in the text as it was written.
      return false;
    }
    const auto& value = found->Arg._value;
    std::optional<Digits> number;
    if (auto* digits = std::get_if<Digits>(&value))
      number = *digits;
    else if (auto* plain = std::get_if<std::string>(&value))
      text += *plain;
    else if (auto* nested = std::get_if<Ptr<LocArg::Nested>>(&value))
      (*nested)->Text.AppendTo(text, locale);
    else {
      auto& variable = *std::get<Ptr<LocVariable>>(value);
      number = variable.Number();
      if (!number) text += variable.Render(locale);
    }
    // The chosen words go through the same callback, so they may have placeholders too: in
    // English, "{0:one=a day|other={0} days}" becomes "5 days" for 5.
    if (number && TextTemplate::IsChoice(pattern))
      TextTemplate::Fill(text, TextTemplate::Choose(pattern, *number, locale.Rules), self);
    else if (number)
      AppendNumber(text, *number, pattern, locale.Rules);
    return true;
  };
  TextTemplate::Fill(text, Localisation::TextOrName(Table, Entry, locale), fill);
}

// Calls the handler when the language or a variable in the text changes, even in nested texts. It is a part of the
// handler's owner.
class LocString::Follower final : public Entity {
 public:
  // The base is initialised first, so the owner is read before the handler is moved away.
  Follower(const LocString& text, Callback<void(std::string_view)> handler)
      : Entity(handler.Owner()), _text(text), _handler(std::move(handler)) {
    Localisation::Changed.Add(this, &Follower::Deliver);
    _text.Listen(*this);
  }
  // The handler gets a view of a temporary string and has to copy what it wants to keep.
  void Deliver() { _handler(_text.Resolve()); }

 private:
  const LocString _text;
  const Callback<void(std::string_view)> _handler;
};

void LocString::Listen(Follower& follower) const {
  for (auto& [place, arg] : _values)
    if (auto* nested = std::get_if<Ptr<LocArg::Nested>>(&arg._value))
      (*nested)->Text.Listen(follower);
    else if (auto* variable = std::get_if<Ptr<LocVariable>>(&arg._value))
      (*variable)->Changed.Set(&follower, &Follower::Deliver);  // once, even if several placeholders show it
}

Subscription LocString::Follow(Callback<void(std::string_view)> handler) const {
  if (!IsSet() || !handler) return nullptr;
  auto follower = std::make_unique<Follower>(*this, std::move(handler));
  follower->Deliver();
  return follower;
}

void ReadPlace(LocString& to, const JsonNode& from, DataReader& reader) {
  const auto text = from.Text();
  // The first slash divides the names: "Master/a/b" is the entry "a/b" of "Master". A text without
  // a slash is reported and leaves the target alone, unless it is empty, which clears it.
  const size_t slash = text ? text->find('/') : std::string_view::npos;
  if (text && text->empty())
    to = {};
  else if (slash == std::string_view::npos)
    reader.Expected("a text of a table, like \"Master/yes\"");
  else
    to = LocString(Name(text->substr(0, slash)), Name(text->substr(slash + 1)));
}

void ReadValue(LocString& to, const JsonNode& from, DataReader& reader) {
  ReadPlace(to, from, reader);
  // Before any language is loaded there is nothing to compare with, so the check is left out.
  if (to.IsSet() && !Localisation::Locales().empty() && !Localisation::Text(to.Table, to.Entry))
    reader.Problem(fmt::format("names \"{}\", which no table of texts has", *from.Text()));
}

void WriteValue(const LocString& from, DataWriter& writer) {
  writer.Json.Value(from.IsSet() ? fmt::format("{}/{}", from.Table.Text(), from.Entry.Text()) : std::string());
}
