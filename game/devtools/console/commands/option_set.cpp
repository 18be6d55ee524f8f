/*
 * Matches the words of a command line with the options of a command. ParseOptions goes through the
 * arguments once, cuts each into dashes, name and value, and stores the value at the index of its
 * option; words that fit no option go to Unplaced in their order. If an option is given twice, the
 * later one counts.
 */
#include "game/devtools/console/commands/option_set.hpp"

#include <fmt/ranges.h>

#include "game/core/collection_extensions.hpp"
#include "game/devtools/members/command_line_text.hpp"
#include "game/devtools/members/converters.hpp"

std::string CommandOption::Prototype() const {
  const char* end = ValueType == OptionValueType::Required ? "=" : ValueType == OptionValueType::Optional ? ":" : "";
  return fmt::format("{}{}", fmt::join(Names, "|"), end);
}

// Needs at least one name, as the result of min_element is dereferenced unchecked; of equally
// short names the first is returned.
const std::string& CommandOption::ShortestName() const {
  return *std::ranges::min_element(Names, {}, &std::string::size);
}
bool CommandOption::IsCalled(std::string_view name) const { return Contains(Names, name); }

ParsedOptions ParseOptions(std::span<const CommandOption> options, std::span<const std::string> arguments) {
  ParsedOptions parsed;
  parsed.Values.resize(options.size());
  auto find = [&](std::string_view name) {
    return std::ranges::find_if(options, [&](auto& option) { return option.IsCalled(name); });
  };
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string_view argument = arguments[i];
    const size_t dashes = argument.starts_with("--") ? 2 : argument.starts_with('-') ? 1 : 0;
    // The first sign ends the name, so "--text=a:b" gives the name "text" and the value "a:b".
    // Without a sign the name runs to the end.
    const size_t sign = argument.find_first_of("=:");
    std::string_view name = argument.substr(dashes, sign - dashes);

    // The suffix is cut only if the full name is unknown, so an option whose own name ends in a
    // dash can still be called.
    bool isOn = true;
    if (find(name) == options.end() && (name.ends_with('-') || name.ends_with('+'))) {
      isOn = name.ends_with('+');
      name.remove_suffix(1);
    }
    const auto option = find(name);
    if (dashes == 0 || option == options.end()) {
      parsed.Unplaced.emplace_back(argument);
      continue;
    }

    if (option->ValueType == OptionValueType::None && sign != argument.npos)
      isOn = ConvertFromString<bool>(CommandLineText::Unquote(argument.substr(sign + 1)));
    // Without a sign, an optional value is reset and the next word is left alone, while a required
    // one takes the next word even if that starts with a dash: "--count -3" gives "-3".
    auto& value = parsed.Values[option - options.begin()];
    if (option->ValueType == OptionValueType::None)
      value = isOn ? std::optional(std::string(name)) : std::nullopt;
    else if (sign != argument.npos)
      value = argument.substr(sign + 1);
    else if (option->ValueType == OptionValueType::Optional)
      value.reset();
    else if (i + 1 < arguments.size())
      value = arguments[++i];
    else
      throw OptionException(fmt::format("Missing required value for option '{}'", argument));
  }
  return parsed;
}
