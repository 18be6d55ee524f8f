// How a line of the console falls into words.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace CommandLineText {
inline constexpr std::string_view WhiteSpace = " \t\r\n\v\f";

std::string_view Trim(std::string_view text, std::string_view characters = WhiteSpace);
std::string_view Unquote(std::string_view value);  // double quotes from both ends, then single ones
std::string Lower(std::string_view text);
std::string_view ExtractCommandName(std::string_view line);  // up to the first blank

// At blanks outside of quotes. A word that is quoted as a whole loses its quotes; empty ones are dropped.
std::vector<std::string> SplitCommandLine(std::string_view line);

// Where the white space before the first "-name" or "--name" begins. A negative number is no name.
std::optional<size_t> GetFirstNamedParameter(std::string_view line);
}  // namespace CommandLineText
