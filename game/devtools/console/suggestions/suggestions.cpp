/*
 * Completes a command line from the registered commands, their options and values, or the history.
 * Each source makes candidates that already carry the completed line, and FilterItems keeps and
 * ranks those that fit the typed text. When the first word names a command, SuggestWithin decides
 * from the last two words whether an option or a value is being typed. If it returns nullopt,
 * SuggestCommands goes on to the command names. InlineHint works on its own and lists the options
 * still open by position.
 */
#include "game/devtools/console/suggestions/suggestions.hpp"

#include <fmt/ranges.h>

#include "game/core/collection_extensions.hpp"
#include "game/devtools/console/command_line_history.hpp"
#include "game/devtools/console/commands/commands_registry.hpp"
#include "game/devtools/console/text/substring_search.hpp"
#include "game/devtools/members/command_line_text.hpp"

using namespace CommandLineText;

namespace {
// The text that is matched may differ from the one displayed: a command is found by its name
// alone, though its row also shows its options.
struct Candidate {
  std::string FilteringName;
  Suggestion Shown;
};

// Keeps a candidate if its runs cover the whole query, so "slowmode" finds "mode-slow" by the runs
// "slow" and "mode". FindMatches reports no runs for an empty query or a single letter. For these
// the plain search decides, and an empty query keeps everything.
std::vector<Suggestion> FilterItems(std::vector<Candidate> candidates, std::string_view input) {
  struct Ranked {
    std::pair<size_t, size_t> RunsAndCovered;
    Suggestion Shown;
  };
  const std::string query = Lower(input);
  std::vector<Ranked> kept;
  for (auto& candidate : candidates) {
    const std::string name = Lower(candidate.FilteringName);
    const auto runs = SubstringSearch::FindMatches(name, query);
    size_t covered = 0;
    for (auto& run : runs) covered += run.Length;
    if ((!runs.empty() && covered == query.size()) || name.contains(query))
      kept.push_back({{runs.size(), covered}, std::move(candidate.Shown)});
  }
  // Fewer runs come first, so a name that contains the query in one piece beats one that has it in
  // parts. The sort is stable, so equal candidates keep the order in which they were given.
  std::ranges::stable_sort(kept, {}, &Ranked::RunsAndCovered);
  std::vector<Suggestion> suggestions;
  for (auto& one : kept) suggestions.push_back(std::move(one.Shown));
  return suggestions;
}

// For blank text find_last_not_of returns npos, and adding 1 wraps it to 0, which gives an empty
// result.
std::string_view TrimEnd(std::string_view text) { return text.substr(0, text.find_last_not_of(WhiteSpace) + 1); }

// Puts the value in place of the last word, or after it if that word is the command or an option.
// With "sword", "give sw" and "give" both become "give sword ", while "give --item" and "give
// --item=sw" become "give --item=sword ". After an open quote, everything from the quote on is
// replaced: 'say "big sw' becomes "say sword ".
std::string WithValue(std::string_view line, const std::string& value) {
  line = TrimEnd(line);
  const std::string text = value.contains(' ') ? '"' + value + '"' : value;
  const bool isInQuotes = std::ranges::count(line, '"') % 2 == 1;
  const size_t start = isInQuotes ? line.rfind('"') : line.rfind(' ') + 1;
  if (const size_t sign = line.find('=', start); sign != line.npos)
    return fmt::format("{}{} ", line.substr(0, sign + 1), text);
  if (line.substr(start).starts_with('-')) return fmt::format("{}={} ", line, text);
  return fmt::format("{} {} ", start == 0 ? line : TrimEnd(line.substr(0, start)), text);
}

std::string WithOption(std::string_view line, const CommandOption& option) {
  // A word with two dashes is found by both searches at the same place. Equal positions therefore
  // mean that the last option has two dashes or that there is none; then both are npos and substr
  // keeps the whole line.
  const size_t twoDashes = line.rfind(" --"), oneDash = line.rfind(" -");
  // Replaces the word that is being typed, never an option before it.
  if (oneDash != twoDashes) return fmt::format("{} -{}", line.substr(0, oneDash), option.ShortestName());
  return fmt::format("{} --{}", line.substr(0, twoDashes), option.Names[0]);
}

std::vector<Suggestion> SuggestValues(const ADebugCommand& command, const CommandOption& option, std::string_view query,
                                      std::string_view input) {
  std::vector<Candidate> candidates;
  for (auto& value : command.ValuesOf(option)) candidates.push_back({value, {value, WithValue(input, value)}});
  return FilterItems(std::move(candidates), Trim(query, " "));
}

std::vector<Suggestion> SuggestOptions(const ADebugCommand& command, std::string_view query, std::string_view input) {
  const std::string_view line = Trim(input, " ");
  const size_t named = GetFirstNamedParameter(line).value_or(0);
  // The words before the first named parameter, less the command itself, have already filled
  // options by position. Three such words mean that the first two options are skipped.
  const size_t byPosition = named ? SplitCommandLine(line.substr(0, named)).size() - 1 : 0;
  const auto words = SplitCommandLine(line.substr(named));

  std::vector<Candidate> candidates;
  for (size_t i = byPosition; i < command.Options().size(); ++i) {
    const CommandOption& option = command.Options()[i];
    // Only words with a dash count, so a value that happens to equal an option's name doesn't hide
    // that option.
    auto namesIt = [&](auto& word) { return word.starts_with('-') && option.IsCalled(Trim(word, "-")); };
    if (std::ranges::none_of(words, namesIt))
      candidates.push_back(
          {option.Names[0], {fmt::format("{}", fmt::join(option.Names, "|")), WithOption(input, option)}});
  }
  return FilterItems(std::move(candidates), query);
}

// Returns the option and the value at the end of a line: "--mode=sl" or "--mode sl". A word alone ("--mo", "sl") is
// returned in place of the option, with an empty value.
std::pair<std::string_view, std::string_view> OptionWordAndValue(const std::vector<std::string>& words) {
  if (words.size() < 2) return {};
  const std::string_view last = words.back(), before = words[words.size() - 2];
  if (last.contains('=')) {
    // Trimming turns "--mode=" into an option with an empty value, for which the whole list of
    // values is offered.
    const std::string_view both = Trim(last, "=");
    return {both.substr(0, both.find('=')), both.contains('=') ? Unquote(both.substr(both.rfind('=') + 1)) : ""};
  }
  if (!last.starts_with('-') && before.starts_with('-')) return {before, Unquote(last)};
  return {last, {}};
}

std::optional<std::vector<Suggestion>> SuggestWithin(const ADebugCommand& command,
                                                     const std::vector<std::string>& words, std::string_view input) {
  const auto& options = command.Options();
  const auto [optionWord, value] = OptionWordAndValue(words);
  // If the word is empty or has nothing but dashes, the search returns npos. The min then yields
  // an empty name, where substr would throw.
  const std::string_view name = optionWord.substr(std::min(optionWord.find_first_not_of('-'), optionWord.size()));
  for (auto& option : options)
    if (option.IsCalled(name)) return SuggestValues(command, option, value, input);
  if (optionWord.starts_with('-')) return SuggestOptions(command, name, input);
  // After a named parameter a plain word can't be matched to an option by position.
  if (GetFirstNamedParameter(Trim(input, " "))) return std::nullopt;
  // The command and the word being typed don't count, so for "give sw" the index is 0, the first
  // option. The typed word is in name here, not in value.
  if (words.size() >= 2 && words.size() - 2 < options.size())
    return SuggestValues(command, options[words.size() - 2], name, input);
  return SuggestValues(command, options[0], value, input);
}
}  // namespace

std::vector<Suggestion> SuggestCommands(const CommandsRegistry& commands, std::string_view input) {
  const auto words = SplitCommandLine(input);
  if (auto* command = words.empty() ? nullptr : commands.Find(words[0]))
    if (auto within = SuggestWithin(*command, words, input)) return *within;

  std::vector<Candidate> candidates;
  for (auto* command : commands.Commands())
    if (command->IsSuggested())
      candidates.push_back({command->Name, {command->Name + " " + command->OptionsHint(), command->Name + " "}});
  return FilterItems(std::move(candidates), Trim(input, " "));
}

std::vector<Suggestion> SuggestFromHistory(const CommandLineHistory& history, std::string_view input) {
  std::vector<Candidate> candidates;
  for (auto& line : history.Commands()) candidates.push_back({line, {line, line + " "}});
  return FilterItems(std::move(candidates), input);
}

std::string InlineHint(const CommandsRegistry& commands, std::string_view input) {
  const auto words = SplitCommandLine(input);
  const ADebugCommand* command = words.empty() ? nullptr : commands.Find(words[0]);
  if (!command || GetFirstNamedParameter(input)) return {};

  std::vector<std::string> hints;
  // Each word after the command has filled one option, so "give sword" starts at the second.
  for (size_t i = words.size() - 1; i < command->Options().size(); ++i) {
    const CommandOption& option = command->Options()[i];
    switch (option.ValueType) {
      case OptionValueType::None: hints.push_back("-" + option.ShortestName()); break;
      case OptionValueType::Optional: hints.push_back("[" + option.Names[0] + "]"); break;
      case OptionValueType::Required: hints.push_back(option.Names[0]); break;
    }
  }
  return fmt::format("<alpha=#00>{}<alpha=#FF> {}", input, fmt::join(hints, " "));
}
