// The format of files that can be checked for damage: a text, followed by its digest.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace TextWithHash {
inline constexpr std::string_view Mark = "hash:";

std::string Of(std::string_view text);
std::optional<std::string> Intact(std::optional<std::string> file);  // the text; nullopt if it is damaged
}  // namespace TextWithHash
