// Whether the offer of a mastery tree may begin: the hero must have been advanced enough in the tree for some hours.
#pragma once
#include <span>

#include "engine/core/date_time.hpp"

struct MasteryOfferSettings {
  int MinCharacterLevel = 20, MinMasteryPoints = 8;
  double QualifiedHours = 20, QuietHoursAfterOtherOffer = 24;
};

struct MasteryOfferFacts {
  int CharacterLevel = 0, MasteryPoints = 0;
  DateTime QualifiedSince, LastOtherOfferPopupAt;  // UTC; DateTime::Min() if it never happened
  bool OwnsWholeSet = false, Bought = false, AfterDeath = false;
};

// Activate, or the first reason against it, in the order in which they are checked.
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
DateTime QualifiedSince(DateTime stored, bool qualifiesNow, DateTime now);  // returns `stored` once that is set
DateTime LastPopupAt(DateTime recorded, std::span<const DateTime> otherActivations);

TimeSpan QualifyingLeft(DateTime qualifiedSince, const MasteryOfferSettings& settings, DateTime now);
TimeSpan QuietLeft(DateTime lastOtherPopup, const MasteryOfferSettings& settings, DateTime now);
TimeSpan Left(DateTime until, DateTime now);

MasteryOfferVerdict Verdict(const MasteryOfferFacts& facts, const MasteryOfferSettings& settings, DateTime now);
}  // namespace MasteryOfferRules
