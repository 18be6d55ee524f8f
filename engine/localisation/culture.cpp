#include "engine/localisation/culture.hpp"

#include <unicode/dcfmtsym.h>
#include <unicode/decimfmt.h>
#include <unicode/dtfmtsym.h>
#include <unicode/dtptngen.h>
#include <unicode/plurrule.h>

#include <map>

struct Culture::Rules {
  icu::Locale Locale;
  std::unique_ptr<icu::PluralRules> Plurals;
};

namespace {
std::string Utf8Of(const icu::UnicodeString& text) {
  std::string utf8;
  text.toUTF8String(utf8);
  return utf8;
}
}  // namespace

Culture::Culture(std::string_view code) : Code(code), _rules(std::make_unique<Rules>()) {
  UErrorCode error = U_ZERO_ERROR;
  _rules->Locale = icu::Locale::forLanguageTag(icu::StringPiece(code.data(), int(code.size())), error);
  if (U_FAILURE(error) || !*_rules->Locale.getISO3Language()) _rules->Locale = icu::Locale::getEnglish();
  error = U_ZERO_ERROR;
  _rules->Plurals.reset(icu::PluralRules::forLocale(_rules->Locale, error));

  icu::Locale written = _rules->Locale;  // the game writes the digits 0 to 9 in every language, and signs that fit them
  written.setUnicodeKeywordValue("nu", "latn", error);
  const icu::DecimalFormatSymbols symbols(written, error);
  DecimalPoint = Utf8Of(symbols.getConstSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
  GroupSeparator = Utf8Of(symbols.getConstSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
  Minus = Utf8Of(symbols.getConstSymbol(icu::DecimalFormatSymbols::kMinusSignSymbol));
  std::unique_ptr<icu::NumberFormat> format(icu::NumberFormat::createInstance(_rules->Locale, error));
  if (auto* decimal = dynamic_cast<icu::DecimalFormat*>(format.get())) {
    FirstGroup = decimal->getGroupingSize();
    OtherGroups = decimal->getSecondaryGroupingSize() > 0 ? decimal->getSecondaryGroupingSize() : FirstGroup;
  }
}
Culture::~Culture() = default;

const Culture& Culture::Of(std::string_view code) {
  static auto& known = *new std::map<std::string, std::unique_ptr<Culture>, std::less<>>;
  auto found = known.find(code);
  if (found == known.end()) found = known.emplace(code, new Culture(code)).first;
  return *found->second;
}
const Culture& Culture::English() {
  static const Culture& english = Of("en");
  return english;
}

std::string_view Culture::Plural(double number) const {
  if (!_rules->Plurals) return "other";
  const icu::UnicodeString keyword = _rules->Plurals->select(number);
  for (std::string_view known : {"one", "few", "many", "two", "zero"})
    if (keyword == icu::UnicodeString::fromUTF8(icu::StringPiece(known.data(), int(known.size())))) return known;
  return "other";
}

std::string Culture::Month(int month, MonthForm form) const {
  if (month < 1 || month > 12) return {};
  UErrorCode error = U_ZERO_ERROR;
  const icu::DateFormatSymbols symbols(_rules->Locale, error);
  int count = 0;
  const auto* names = symbols.getMonths(
      count, form == MonthForm::Alone ? icu::DateFormatSymbols::STANDALONE : icu::DateFormatSymbols::FORMAT,
      form == MonthForm::Short ? icu::DateFormatSymbols::ABBREVIATED : icu::DateFormatSymbols::WIDE);
  return month <= count ? Utf8Of(names[month - 1]) : std::string();
}

bool Culture::DayBeforeMonth() const {
  UErrorCode error = U_ZERO_ERROR;
  std::unique_ptr<icu::DateTimePatternGenerator> patterns(
      icu::DateTimePatternGenerator::createInstance(_rules->Locale, error));
  if (U_FAILURE(error)) return true;
  const icu::UnicodeString pattern = patterns->getBestPattern("MMMMd", error);
  bool quoted = false;
  for (int i = 0; i < pattern.length(); ++i) {
    if (pattern[i] == u'\'') quoted = !quoted;
    if (quoted) continue;
    if (pattern[i] == u'M' || pattern[i] == u'L') return false;
    if (pattern[i] == u'd') return true;
  }
  return true;
}

std::string Culture::OwnName() const {
  icu::UnicodeString name;
  _rules->Locale.getDisplayLanguage(_rules->Locale, name);
  return Titled(Utf8Of(name));
}

std::string Culture::Titled(std::string_view text) const {
  auto titled = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int(text.size())));
  titled.toTitle(nullptr, _rules->Locale);
  return Utf8Of(titled);
}
