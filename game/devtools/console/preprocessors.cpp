/*
 * Rewrites a typed line so that it can be run. Commands in braces run first, so the later steps
 * work on their results. Brackets are then quoted, so that they count as one word when values are
 * matched to options by position. Defines come last, and the text of each goes through the whole
 * chain again. Two members guard this recursion: _nestedCall while commands in braces run, and
 * _expanding while defines are replaced.
 */
#include "game/devtools/console/preprocessors.hpp"

#include <fmt/ranges.h>

#include "game/core/collection_extensions.hpp"
#include "game/devtools/console/debug_console_processor.hpp"
#include "game/devtools/members/command_line_text.hpp"

using namespace CommandLineText;

namespace {
constexpr std::chrono::seconds NestingLimit(2);  // a result may contain braces again, and so on forever

// Returns the index of the bracket that closes the one at start, or npos if none does. Brackets of
// the other kind aren't counted: in "(1, [2)" the result is 6.
size_t BalancedEnd(std::string_view line, size_t start) {
  const char open = line[start], close = open == '(' ? ')' : ']';
  int depth = 0;
  for (size_t i = start; i < line.size(); ++i)
    if ((depth += (line[i] == open) - (line[i] == close)) == 0) return i;
  return line.npos;
}

// The cast keeps isalnum defined for negative chars. Bytes above 127 are accepted so that UTF-8
// letters can be part of a name.
bool IsInDefineName(char c) { return std::isalnum(uint8_t(c)) || c == '-' || c == '.' || c == '_' || uint8_t(c) > 127; }
}  // namespace

std::string CommandInputPreprocessors::Preprocess(std::string_view line) {
  return Defines(NamedParameters(BracketsToString(NestedCommands(line))));
}

std::string CommandInputPreprocessors::NestedCommands(std::string_view line) {
  if (_nestedCall) return std::string(line);
  std::string text(Trim(line, " "));
  if (text.starts_with('#')) return text;

  _nestedCall = true;
  Finally done{[&] { _nestedCall = false; }};
  const auto deadline = std::chrono::steady_clock::now() + NestingLimit;
  // The last '{' and the first '}' after it enclose no other brace, so inner commands run before
  // outer ones: "a {b {c}}" runs c, then b with the result of c.
  for (size_t open, close; (close = text.find('}', open = text.rfind('{'))) != text.npos;) {
    if (std::chrono::steady_clock::now() > deadline) {
      _context.Logger.LogWarning("Nested commands evaluation timeout hitted. End result are invalid: " + text);
      break;
    }
    const std::string inner = text.substr(open + 1, close - open - 1);
    const auto results = _context.ExecuteCommand(inner, true).ReturnValues;
    if (results.empty()) {
      _context.Logger.LogException(std::runtime_error("the nested command has not run: " + inner));
      break;
    }
    text.replace(open, close + 1 - open, results.back().ReturnValue.Text);
  }
  return text;
}

std::string CommandInputPreprocessors::BracketsToString(std::string_view line) {
  std::string text;
  bool isQuoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    isQuoted ^= line[i] == '"';
    // A bracket counts only after white space and outside quotes, so "f(1)" and a bracket that
    // opens the line are copied as they are.
    const bool opens = !isQuoted && (line[i] == '(' || line[i] == '[') && i > 0 && WhiteSpace.contains(line[i - 1]);
    if (const size_t end = opens ? BalancedEnd(line, i) : line.npos; end != line.npos) {
      text += fmt::format("\"{}\"", line.substr(i, end + 1 - i));
      i = end;
    } else {
      text += line[i];
    }
  }
  return text;
}

std::string CommandInputPreprocessors::NamedParameters(std::string_view line) const {
  const size_t tail = GetFirstNamedParameter(line).value_or(line.size());
  const auto words = SplitCommandLine(line.substr(0, tail));
  if (words.empty()) throw std::invalid_argument("the line is empty");
  const ADebugCommand* command = _context.Commands.Find(words[0]);
  if (!command) return std::string(line);

  std::string text = words[0];
  // Word 0 is the command, so word i belongs to option i - 1. If the first option is called text
  // and takes the rest, 'say hello big world' becomes 'say --text="hello big world"'.
  for (size_t i = 1; i < words.size() && i <= command->Options().size(); ++i) {
    const CommandOption& option = command->Options()[i - 1];
    const bool isFlag = option.ValueType == OptionValueType::None;
    const auto value = std::span(words).subspan(i, option.TakesTheRest ? words.size() - i : 1);
    text += isFlag ? " " + words[i] : fmt::format(" --{}=\"{}\"", option.Names[0], fmt::join(value, " "));
    if (option.TakesTheRest) break;
  }
  return fmt::format("{} {}", text, line.substr(tail));
}

std::string CommandInputPreprocessors::Defines(std::string_view line) {
  line = Trim(line, " ");
  if (_expanding.empty() && line.starts_with('#') && _context.Commands.Find(ExtractCommandName(line)))
    return std::string(line);

  std::string text;
  for (size_t i = 0; i < line.size();) {
    size_t end = i + 1;
    while (line[i] == '#' && end < line.size() && IsInDefineName(line[end])) ++end;
    const std::string name(line.substr(i + 1, end - i - 1));
    const std::string* meaning = name.empty() ? nullptr : _context.Defines.Find(name);
    if (meaning && Contains(_expanding, name)) {  // the define refers to itself
      _context.Logger.LogWarning("Define replaceing timeout hitted. End result are invalid: " + std::string(line));
      meaning = nullptr;
    }
    // A define with a blank text adds nothing. It must not reach Preprocess, because
    // NamedParameters throws if there are no words.
    if (!meaning) {
      text += line.substr(i, end - i);
    } else if (!Trim(*meaning).empty()) {
      _expanding.push_back(name);
      Finally done{[&] { _expanding.pop_back(); }};
      text += Preprocess(std::string(*meaning));
    }
    i = end;
  }
  return text;
}
