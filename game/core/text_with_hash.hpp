// The format of small files that tell when they are damaged: a text, and behind it its digest.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace TextWithHash {
inline constexpr std::string_view Mark = "hash:";

std::string Of(std::string_view text);
std::optional<std::string> Intact(std::optional<std::string> file);  // the text; none if they don't belong together
}  // namespace TextWithHash
