// What may be meant by a line that is half typed.
#pragma once
#include <string>
#include <string_view>
#include <vector>

class CommandLineHistory;
class CommandsRegistry;

struct Suggestion {
  std::string DisplayValue;
  std::string FullText;  // the whole line if it is taken
};

// The best first. The typed letters may stand anywhere in a candidate, in runs of two or more and in any order.
// Commands; or, once the line names one, its options or their values.
std::vector<Suggestion> SuggestCommands(const CommandsRegistry& commands, std::string_view input);
std::vector<Suggestion> SuggestFromHistory(const CommandLineHistory& history, std::string_view input);

// The options still to be given, behind an invisible copy of the line: for a label that lies over the input field.
std::string InlineHint(const CommandsRegistry& commands, std::string_view input);
