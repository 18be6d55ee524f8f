/*
 * Copies a text and replaces its placeholders, which Fill hands to a callback as a name and a
 * pattern. The callback in FormatText looks values up by index; for a number with a choice pattern
 * it lets Choose pick the words and fills those with itself again. Braces are counted in pairs, so
 * placeholders may stand inside the choices of another one.
 */
#include "engine/localisation/text_template.hpp"

#include <charconv>

namespace {
size_t ClosingBrace(std::string_view text, size_t open) {  // of the brace at `open`; npos if there is none
  int depth = 0;
  for (size_t i = open; i < text.size(); ++i)
    if (text[i] == '{')
      ++depth;
    else if (text[i] == '}' && --depth == 0)
      return i;
  return text.npos;
}

// The text up to the first `stop` outside of braces.
std::string_view Upto(std::string_view text, char stop) {
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == stop) return text.substr(0, i);
    // Jumps over a whole placeholder, so that a stop inside it doesn't count. If its brace never
    // closes, the whole text is returned.
    if (text[i] == '{') i = std::min(ClosingBrace(text, i), text.size() - 1);
  }
  return text;
}
}  // namespace

bool TextTemplate::Fill(std::string& to, std::string_view text,
                        FunctionRef<bool(std::string_view, std::string_view)> fill) {
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    // A doubled brace is written once and opens or closes nothing.
    if ((c == '{' || c == '}') && i + 1 < text.size() && text[i + 1] == c) {
      to += c;
      ++i;
      continue;
    }
    const size_t end = c == '{' ? ClosingBrace(text, i) : text.npos;
    if (end == text.npos) {
      if (c == '{' || c == '}') {
        to += text.substr(i);
        return false;
      }
      to += c;
      continue;
    }
    // "{0:one=day|other=days}" has the name "0" and the pattern "one=day|other=days".
    const std::string_view place = text.substr(i + 1, end - i - 1), name = place.substr(0, place.find(':'));
    // If the callback returns false, the placeholder is copied with its braces.
    if (!fill(name, place.size() > name.size() ? place.substr(name.size() + 1) : std::string_view()))
      to += text.substr(i, end + 1 - i);
    i = end;
  }
  return true;
}

bool TextTemplate::IsChoice(std::string_view pattern) { return pattern.find('=') != pattern.npos; }

std::string_view TextTemplate::Choose(std::string_view pattern, const Digits& number, const Culture& culture) {
  const std::string_view wanted = culture.Plural(number.ToDouble());
  std::string_view words;
  while (!pattern.empty()) {
    const std::string_view choice = Upto(pattern, '|');
    const size_t sign = std::min(choice.find('='), choice.size() - 1);
    words = choice.substr(sign + 1);
    if (choice.substr(0, sign) == wanted) break;  // without a match the last choice is used, which is "other"
    // For 5 in English, "one=day" doesn't match "other", so it is removed together with its bar,
    // and the next round finds "days". The last choice has no bar behind it, hence the min.
    pattern.remove_prefix(std::min(choice.size() + 1, pattern.size()));
  }
  return words;
}

std::string FormatText(std::string_view text, std::initializer_list<TextValue> values, const Culture& culture) {
  std::string filled;
  auto fill = [&](this auto& self, std::string_view name, std::string_view pattern) -> bool {
    // A name that doesn't begin with a number leaves the index at this size, which throws below.
    size_t index = values.size();
    std::from_chars(name.data(), name.data() + name.size(), index);
    if (index >= values.size()) throw std::invalid_argument(fmt::format("no value for {{{}}}", name));
    const TextValue& value = values.begin()[index];
    if (!value.Number)
      filled += value.Text;
    else if (TextTemplate::IsChoice(pattern))
      TextTemplate::Fill(filled, TextTemplate::Choose(pattern, *value.Number, culture), self);
    else
      AppendNumber(filled, *value.Number, pattern, culture);
    return true;
  };
  if (!TextTemplate::Fill(filled, text, fill))
    throw std::invalid_argument(fmt::format("the braces of \"{}\" don't match", text));
  return filled;
}
