#include "game/economy/offers/logic/mastery_offer_rules.hpp"

#include <algorithm>

bool MasteryOfferRules::Qualifies(int level, int points, const MasteryOfferSettings& settings) {
  return level >= settings.MinCharacterLevel && points >= settings.MinMasteryPoints;
}

DateTime MasteryOfferRules::QualifiedSince(DateTime stored, bool qualifiesNow, DateTime now) {
  return qualifiesNow && stored == DateTime::Min() ? now : stored;
}

DateTime MasteryOfferRules::LastPopupAt(DateTime recorded, std::span<const DateTime> otherActivations) {
  for (const DateTime activation : otherActivations) recorded = std::max(recorded, activation);
  return recorded;
}

TimeSpan MasteryOfferRules::QualifyingLeft(DateTime qualifiedSince, const MasteryOfferSettings& settings,
                                           DateTime now) {
  const TimeSpan wait = TimeSpan::FromHours(settings.QualifiedHours);
  return qualifiedSince == DateTime::Min() ? wait : Left(qualifiedSince + wait, now);
}

TimeSpan MasteryOfferRules::QuietLeft(DateTime lastOtherPopup, const MasteryOfferSettings& settings, DateTime now) {
  if (lastOtherPopup == DateTime::Min()) return {};
  return Left(lastOtherPopup + TimeSpan::FromHours(settings.QuietHoursAfterOtherOffer), now);
}

TimeSpan MasteryOfferRules::Left(DateTime until, DateTime now) { return std::max(until - now, TimeSpan()); }

MasteryOfferVerdict MasteryOfferRules::Verdict(const MasteryOfferFacts& facts, const MasteryOfferSettings& settings,
                                               DateTime now) {
  using enum MasteryOfferVerdict;
  if (facts.Bought) return Bought;
  if (facts.AfterDeath) return AfterDeath;
  if (facts.OwnsWholeSet) return OwnsWholeSet;
  if (facts.CharacterLevel < settings.MinCharacterLevel) return BelowLevel;
  if (facts.MasteryPoints < settings.MinMasteryPoints) return BelowPoints;
  if (facts.QualifiedSince == DateTime::Min()) return Qualifying;
  if (QualifyingLeft(facts.QualifiedSince, settings, now) > TimeSpan()) return Qualifying;
  if (QuietLeft(facts.LastOtherOfferPopupAt, settings, now) > TimeSpan()) return QuietAfterOtherOffer;
  return Activate;
}
