// Splits a line of the console into words.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace CommandLineText {
inline constexpr std::string_view WhiteSpace = " \t\r\n\v\f";

std::string_view Trim(std::string_view text, std::string_view characters = WhiteSpace);
std::string_view Unquote(std::string_view value);  // removes double quotes from both ends, then single ones
std::string Lower(std::string_view text);
std::string_view ExtractCommandName(std::string_view line);  // the text up to the first blank

// Splits at blanks outside of quotes. Removes the quotes around a whole word, and drops empty words.
std::vector<std::string> SplitCommandLine(std::string_view line);

// Returns the index of the white space before the first "-name" or "--name", nullopt if there is none. A negative
// number isn't a name.
std::optional<size_t> GetFirstNamedParameter(std::string_view line);
}  // namespace CommandLineText
