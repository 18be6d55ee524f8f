// Whether it is time for the offer of a mastery tree: the hero must have grown that far in it for some hours.
#pragma once
#include <span>

#include "engine/core/date_time.hpp"

struct MasteryOfferSettings {
  int MinCharacterLevel = 20, MinMasteryPoints = 8;
  double QualifiedHours = 20, QuietHoursAfterOtherOffer = 24;
};

struct MasteryOfferFacts {
  int CharacterLevel = 0, MasteryPoints = 0;
  DateTime QualifiedSince, LastOtherOfferPopupAt;  // Utc; DateTime::Min() if it never was
  bool OwnsWholeSet = false, Bought = false, AfterDeath = false;
};

// In the order in which they are asked.
enum class MasteryOfferVerdict {
  Activate,
  Bought,
  AfterDeath,
  OwnsWholeSet,
  BelowLevel,
  BelowPoints,
  Qualifying,
  QuietAfterOtherOffer
};

namespace MasteryOfferRules {
bool Qualifies(int level, int points, const MasteryOfferSettings& settings);
DateTime QualifiedSince(DateTime stored, bool qualifiesNow, DateTime now);  // once set it stays
DateTime LastPopupAt(DateTime recorded, std::span<const DateTime> otherActivations);

TimeSpan QualifyingLeft(DateTime qualifiedSince, const MasteryOfferSettings& settings, DateTime now);
TimeSpan QuietLeft(DateTime lastOtherPopup, const MasteryOfferSettings& settings, DateTime now);
TimeSpan Left(DateTime until, DateTime now);

MasteryOfferVerdict Verdict(const MasteryOfferFacts& facts, const MasteryOfferSettings& settings, DateTime now);
}  // namespace MasteryOfferRules
