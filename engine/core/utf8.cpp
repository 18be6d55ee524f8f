/*
 * Reads, appends and counts UTF-8 characters with ICU's macros, which work on a byte position in
 * the text.
 */
#include "engine/core/utf8.hpp"

#include <unicode/utf16.h>
#include <unicode/utf8.h>

char32_t Utf8::Next(std::string_view text, size_t& at) {
  UChar32 character;
  U8_NEXT_OR_FFFD(text.data(), at, text.size(), character);
  return char32_t(character);
}

void Utf8::Append(std::string& to, char32_t character) {
  char bytes[U8_MAX_LENGTH];
  size_t length = 0;
  UBool failed = false;
  U8_APPEND(bytes, length, sizeof bytes, UChar32(character), failed);
  // Surrogates such as 0xD800 and values above 0x10FFFF can't be encoded.
  if (failed)
    to.append("\uFFFD");
  else
    to.append(bytes, length);
}

size_t Utf8::Count(std::string_view text) {
  size_t count = 0;
  for (size_t at = 0; at < text.size(); ++count) Next(text, at);
  return count;
}
