// Suggestions for completing a command line.
#pragma once
#include <string>
#include <string_view>
#include <vector>

class CommandLineHistory;
class CommandsRegistry;

struct Suggestion {
  std::string DisplayValue;
  std::string FullText;  // the whole line if this suggestion is chosen
};

// Both functions return the best suggestion first. A single typed letter may be anywhere in a suggestion. Several may
// be in any order, but in runs of two or more. SuggestCommands returns commands or, once the line names one, its
// options or their values.
std::vector<Suggestion> SuggestCommands(const CommandsRegistry& commands, std::string_view input);
std::vector<Suggestion> SuggestFromHistory(const CommandLineHistory& history, std::string_view input);

// The options that can still be added, after an invisible copy of the line. It is shown in a label over the input
// field, so the options appear right after the typed text.
std::string InlineHint(const CommandsRegistry& commands, std::string_view input);
