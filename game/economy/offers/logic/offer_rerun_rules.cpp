#include "game/economy/offers/logic/offer_rerun_rules.hpp"

#include <algorithm>
#include <cmath>

namespace {
using OfferRerunRules::Candidate;
using OfferRerunRules::Candidates;

constexpr TimeSpan Days(int days) { return TimeSpan(days * TimeSpan::TicksPerDay); }
constexpr TimeSpan Hours(int hours) { return TimeSpan(hours * TimeSpan::TicksPerHour); }
TimeSpan PartOfSpan(TimeSpan span, RandomStream& rnd) {
  return TimeSpan(std::llround(double(span.Ticks()) * rnd.Real()));
}

void PlanNext(OfferRerunsCache& store, const OfferRerunSettings& settings, DateTime now, RandomStream& rnd) {
  const TimeSpan longest = Days(settings.PauseMaxDays);
  if (store.NextAt == DateTime::Min())
    store.NextAt = now + PartOfSpan(longest, rnd);
  else if (store.NextAt > now + longest)  // the clock was put back since
    store.NextAt = now + longest;
}

void Start(OfferRerunsCache& store, const IOfferRerunCandidate& candidate, const OfferRerunSettings& settings,
           DateTime now) {
  const DateTime end = now + Hours(settings.WindowHours);
  store.LiveOffer = candidate.RerunId();
  store.LiveStartedAt = now;
  store.LiveDiscountAt = end - Hours(settings.DiscountHours);
  store.LiveEndsAt = end;
  candidate.OfferStore().RerunCount += 1;
}

void End(OfferRerunsCache& store, const IOfferRerunCandidate* candidate, DateTime at,
         const OfferRerunSettings& settings, RandomStream& rnd) {
  if (candidate) candidate->OfferStore().RerunEndedAt = at;
  store.LiveOffer = std::string();
  const TimeSpan shortest = Days(settings.PauseMinDays);
  store.NextAt = at + shortest + PartOfSpan(Days(settings.PauseMaxDays) - shortest, rnd);
}

bool IsLive(const OfferRerunsCache& store, const IOfferRerunCandidate& candidate) {
  return !store.LiveOffer->empty() && store.LiveOffer == candidate.RerunId();
}

// Ends the live rerun if it is over. Returns whether none is live now.
bool EndIfOver(OfferRerunsCache& store, Candidates candidates, const OfferRerunSettings& settings, DateTime now,
               RandomStream& rnd) {
  if (store.LiveOffer->empty()) return true;
  const auto found = std::ranges::find_if(candidates, [&](Candidate one) { return IsLive(store, *one); });
  const Candidate live = found == candidates.end() ? nullptr : *found;
  const bool isOpen = live && !live->IsBought();
  if (isOpen && now < store.LiveEndsAt) return false;
  End(store, live, isOpen ? store.LiveEndsAt.Value() : now, settings, rnd);
  return true;
}
}  // namespace

bool OfferRerunRules::IsMissed(const OfferFlow& flow, bool hasLastChance) {
  const bool comesOnceMore = hasLastChance && flow.LastChanceLeft;
  return flow.Activated && !flow.Purchased && !flow.IsDecoy && flow.Expired && !comesOnceMore;
}

double OfferRerunRules::MissingShare(int missing, int total) {
  return total < 1 ? 1 : std::clamp(double(missing) / total, 0., 1.);
}

bool OfferRerunRules::IsEligible(const IOfferRerunCandidate& candidate, const OfferRerunSettings& settings,
                                 DateTime now) {
  if (!candidate.CanRerun() || !candidate.IsMissed() || candidate.MissingItemsShare() <= 0) return false;
  if (now < candidate.ExpiredAt() + Days(settings.FirstRerunAfterDays)) return false;
  const DateTime last = candidate.OfferStore().RerunEndedAt;
  return last == DateTime::Min() || now >= last + Days(settings.SameOfferCooldownDays);
}

std::vector<Candidate> OfferRerunRules::Bag(Candidates candidates, const OfferRerunSettings& settings, DateTime now) {
  std::vector<Candidate> bag;
  std::ranges::copy_if(candidates, std::back_inserter(bag),
                       [&](Candidate one) { return IsEligible(*one, settings, now); });
  const auto reruns = [](Candidate one) { return one->OfferStore().RerunCount.Value(); };
  if (bag.empty()) return bag;
  const int fewest = reruns(std::ranges::min(bag, {}, reruns));
  std::erase_if(bag, [&](Candidate one) { return reruns(one) > fewest; });
  return bag;
}

Candidate OfferRerunRules::Pick(Candidates candidates, const OfferRerunSettings& settings, DateTime now,
                                RandomStream& rnd) {
  const auto bag = Bag(candidates, settings, now);
  if (bag.empty()) return nullptr;
  std::vector<double> weights;
  double sum = 0;
  for (Candidate one : bag) sum += weights.emplace_back(one->MissingItemsShare());

  double rest = rnd.Real() * sum;
  for (size_t i = 0; i < bag.size(); ++i) {
    rest -= weights[i];
    if (rest < 0) return bag[i];
  }
  return bag.back();
}

Candidate OfferRerunRules::Update(OfferRerunsCache& store, Candidates candidates, const OfferRerunSettings& settings,
                                  DateTime now, RandomStream& rnd) {
  if (!settings.Enabled) return nullptr;
  PlanNext(store, settings, now, rnd);
  if (!EndIfOver(store, candidates, settings, now, rnd) || now < store.NextAt) return nullptr;
  const Candidate picked = Pick(candidates, settings, now, rnd);
  if (picked) Start(store, *picked, settings, now);
  return picked;
}

OfferRerunPart OfferRerunRules::Purchased(OfferRerunsCache& store, const IOfferRerunCandidate& candidate,
                                          const OfferRerunSettings& settings, DateTime now, RandomStream& rnd) {
  if (!settings.Enabled || !IsLive(store, candidate) || now >= store.LiveEndsAt) return OfferRerunPart::None;
  End(store, &candidate, now, settings, rnd);
  return now < store.LiveDiscountAt ? OfferRerunPart::Full : OfferRerunPart::Discount;
}

void OfferRerunRules::JumpToDiscount(OfferRerunsCache& store, DateTime now) {
  if (!store.LiveOffer->empty() && now < store.LiveDiscountAt) store.LiveDiscountAt = now;
}

OfferRerunPart OfferRerunRules::PartOf(const OfferRerunsCache& store, const IOfferRerunCandidate& candidate,
                                       const OfferRerunSettings& settings, DateTime now) {
  if (!settings.Enabled || candidate.IsBought() || !IsLive(store, candidate) || now >= store.LiveEndsAt)
    return OfferRerunPart::None;
  return now < store.LiveDiscountAt ? OfferRerunPart::Full : OfferRerunPart::Discount;
}

DateTime OfferRerunRules::PartEnd(OfferRerunPart part, const OfferRerunsCache& store, DateTime ownExpiry) {
  switch (part) {
    case OfferRerunPart::Full: return store.LiveDiscountAt;
    case OfferRerunPart::Discount: return store.LiveEndsAt;
    default: return ownExpiry;
  }
}

DateTime OfferRerunRules::PhaseStart(OfferRerunPart part, const OfferRerunsCache& store, DateTime ownActivation) {
  switch (part) {
    case OfferRerunPart::Full: return store.LiveStartedAt;
    case OfferRerunPart::Discount: return store.LiveDiscountAt;
    default: return ownActivation;
  }
}
