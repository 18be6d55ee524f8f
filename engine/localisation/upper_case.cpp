#include "engine/localisation/upper_case.hpp"

#include <unicode/locid.h>
#include <unicode/unistr.h>

namespace {
class UpperCaseText final : public LocVariable {
 public:
  explicit UpperCaseText(LocString text) : _text(std::move(text)) {}

  std::string Render(const Locale& locale) const override {
    std::string capitals;
    icu::UnicodeString::fromUTF8(_text.Resolve(locale)).toUpper(locale.Code.c_str()).toUTF8String(capitals);
    return capitals;
  }

 private:
  LocString _text;
};
}  // namespace

Ptr<LocVariable> UpperCase(LocString text) { return Make<UpperCaseText>(std::move(text)); }
