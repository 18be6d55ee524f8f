/*
 * Cuts a console line into words, and finds where its named parameters begin. Apart from Lower and
 * SplitCommandLine, which build new strings, the functions that return text give views into their
 * argument, so the caller's text must outlive them.
 */
#include "game/devtools/members/command_line_text.hpp"

namespace {
// Removes one pair at most, and only if both ends match; Unquote instead strips all such quotes
// from either end.
std::string_view TrimMatchingQuotes(std::string_view text, char quote) {
  return text.size() > 1 && text.front() == quote && text.back() == quote ? text.substr(1, text.size() - 2) : text;
}
}  // namespace

std::string_view CommandLineText::Trim(std::string_view text, std::string_view characters) {
  const size_t first = text.find_first_not_of(characters);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(characters) + 1 - first);
}

std::string_view CommandLineText::Unquote(std::string_view value) { return Trim(Trim(value, "\""), "'"); }

std::string CommandLineText::Lower(std::string_view text) {
  std::string lower(text);
  // Changes ASCII letters only, so the bytes of other UTF-8 characters stay as they are.
  for (char& c : lower) c = c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
  return lower;
}

std::string_view CommandLineText::ExtractCommandName(std::string_view line) { return line.substr(0, line.find(' ')); }

std::vector<std::string> CommandLineText::SplitCommandLine(std::string_view line) {
  std::vector<std::string> words;
  char quote = 0;
  // Runs one step past the end, so the last word is added without a blank after it.
  for (size_t start = 0, i = 0; i <= line.size(); ++i) {
    if (i < line.size()) {
      const char c = line[i];
      // Inside quotes only the same character closes them, so "it's" in double quotes stays one
      // word with its apostrophe. If they are never closed, the rest of the line is one word.
      if (quote ? c == quote : c == '"' || c == '\'') quote = quote ? 0 : c;
      if (quote || c != ' ') continue;
    }
    const auto word = TrimMatchingQuotes(TrimMatchingQuotes(Trim(line.substr(start, i - start)), '"'), '\'');
    if (!word.empty()) words.emplace_back(word);
    start = i + 1;
  }
  return words;
}

std::optional<size_t> CommandLineText::GetFirstNamedParameter(std::string_view line) {
  // Starts at the gap after the first word, so the command's name is never taken for a parameter.
  // In "give sword -count 3" the result is 10.
  size_t gap = line.find_first_of(WhiteSpace, line.find_first_not_of(WhiteSpace));
  while (gap != line.npos) {
    const size_t word = line.find_first_not_of(WhiteSpace, gap), name = line.find_first_not_of('-', word);
    // Only dashes or white space are left, or nothing at all.
    if (name == line.npos) break;
    // The cast is needed because isalpha is undefined for negative char values. A digit doesn't
    // start a name, which leaves "-5" as a value.
    const bool startsName = std::isalpha(uint8_t(line[name])) || line[name] == '.' || line[name] == '_';
    if ((name - word == 1 || name - word == 2) && startsName) return gap;
    gap = line.find_first_of(WhiteSpace, word);
  }
  return std::nullopt;
}
