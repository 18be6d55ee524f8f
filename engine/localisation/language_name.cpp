/*
 * Gives a language's name in that language: fixed texts for two Chinese codes, otherwise ICU's
 * display name, recased by the language's own rules.
 */
#include "engine/localisation/language_name.hpp"

#include <unicode/locid.h>
#include <unicode/unistr.h>

#include "engine/localisation/localisation.hpp"

std::string NativeName(const Locale& locale) {
  if (locale.Code == "zh") return "简体中文";
  if (locale.Code == "zh-Hant") return "繁體中文";
  const icu::Locale own(locale.Code.c_str());
  icu::UnicodeString name;
  std::string text;
  own.getDisplayName(own, name).toLower(own).toTitle(nullptr, own).toUTF8String(text);
  return text;
}
