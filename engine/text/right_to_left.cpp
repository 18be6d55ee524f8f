#include "engine/text/right_to_left.hpp"

#include "engine/core/utf8.hpp"

bool RightToLeft::HasLetters(std::string_view text) {
  for (size_t at = 0; at < text.size();) {
    const char32_t c = Utf8::Next(text, at);
    if ((c >= 0x591 && c <= 0x5F4) || (c >= 0x600 && c <= 0x6FF) || (c >= 0x870 && c <= 0x8FF) ||
        (c >= 0xFB50 && c <= 0xFDFF) || (c >= 0xFE70 && c <= 0xFEFF))
      return true;
  }
  return false;
}

std::string RightToLeft::ToFarsi(std::string_view text) {
  std::string farsi;
  for (size_t at = 0; at < text.size();) {
    const char32_t c = Utf8::Next(text, at);
    Utf8::Append(farsi, c == U'ي' ? U'ی' : c == U'ك' ? U'ک' : c);
  }
  return farsi;
}
