// The characters of UTF-8 texts. Invalid bytes are read as U+FFFD.
#pragma once
#include <cstddef>
#include <string>
#include <string_view>

namespace Utf8 {
char32_t Next(std::string_view text, size_t& at);  // the character at that byte; `at` moves behind it
void Append(std::string& to, char32_t character);
size_t Count(std::string_view text);
}  // namespace Utf8
