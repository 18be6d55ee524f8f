#include "engine/localisation/collation.hpp"

#include <unicode/coll.h>

#include <memory>

#include "engine/localisation/culture.hpp"

std::weak_ordering CompareIgnoringCase(std::string_view a, std::string_view b, const Culture& culture) {
  UErrorCode status = U_ZERO_ERROR;
  const icu::Locale locale = icu::Locale::forLanguageTag(culture.Code, status);
  const std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
  if (U_FAILURE(status)) return a <=> b;
  collator->setStrength(icu::Collator::SECONDARY);  // accents count, capitals don't
  return collator->compareUTF8({a.data(), int(a.size())}, {b.data(), int(b.size())}, status) <=> 0;
}
