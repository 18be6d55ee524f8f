/*
 * Wraps a localised text in a variable that changes its case at render time, so each locale gets
 * the result of its own text and rules. Both classes resolve the text, turn it into ICU's UTF-16
 * string, and return UTF-8.
 */
#include "engine/localisation/upper_case.hpp"

#include <unicode/locid.h>
#include <unicode/unistr.h>

namespace {
class UpperCaseText final : public LocVariable {
 public:
  explicit UpperCaseText(LocString text) : _text(std::move(text)) {}

  std::string Render(const Locale& locale) const override {
    std::string capitals;
    // The mapping is ICU's full one, so the length can change: "ß" becomes "SS".
    icu::UnicodeString::fromUTF8(_text.Resolve(locale)).toUpper(locale.Code.c_str()).toUTF8String(capitals);
    return capitals;
  }

 private:
  LocString _text;
};

class TextWithinSentence final : public LocVariable {
 public:
  explicit TextWithinSentence(LocString text) : _text(std::move(text)) {}

  std::string Render(const Locale& locale) const override {
    icu::UnicodeString text = icu::UnicodeString::fromUTF8(_text.Resolve(locale));
    // An empty text stays empty, since ICU limits both ranges to the text's length.
    const icu::UnicodeString first = icu::UnicodeString(text, 0, 1).toLower(locale.Code.c_str());
    std::string words;
    text.replace(0, 1, first).toUTF8String(words);
    return words;
  }

 private:
  LocString _text;
};
}  // namespace

Ptr<LocVariable> UpperCase(LocString text) { return Make<UpperCaseText>(std::move(text)); }
Ptr<LocVariable> WithinSentence(LocString text) { return Make<TextWithinSentence>(std::move(text)); }
