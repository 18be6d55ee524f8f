// When a missed offer comes again, and how far its rerun is. One is rerun at a time; after it there is a pause of some
// days.
//
//   |--- Full: the decoy pack ---|- Discount: the real one -|--- pause ---|
//   LiveStartedAt                LiveDiscountAt             LiveEndsAt    NextAt
//
// Nothing here reads a clock or a shared generator. All times are Utc.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/core/random.hpp"
#include "game/save/schema/shared/offers.hpp"
#include "game/services/online/offer_rerun_settings.hpp"

enum class OfferRerunPart { None, Full, Discount };

struct OfferFlow {
  bool Activated = false, Purchased = false, IsDecoy = false, Expired = false, LastChanceLeft = false;
};

// An offer as these rules see it.
class IOfferRerunCandidate {
 public:
  virtual ~IOfferRerunCandidate() = default;
  virtual std::string RerunId() const = 0;
  virtual bool CanRerun() const = 0;
  virtual bool IsMissed() const = 0;
  virtual bool IsBought() const = 0;
  virtual DateTime ExpiredAt() const = 0;
  virtual double MissingItemsShare() const = 0;  // of its equipment: what the hero doesn't own, from 0 to 1
  virtual Offer& OfferStore() const = 0;         // of which the rules write RerunCount and RerunEndedAt
};

namespace OfferRerunRules {
using Candidate = IOfferRerunCandidate*;
using Candidates = std::span<const Candidate>;

bool IsMissed(const OfferFlow& flow, bool hasLastChance);
double MissingShare(int missing, int total);  // 1 for a pack without equipment

bool IsEligible(const IOfferRerunCandidate& candidate, const OfferRerunSettings& settings, DateTime now);
// Returns the eligible offers that were rerun least often.
std::vector<Candidate> Bag(Candidates candidates, const OfferRerunSettings& settings, DateTime now);
// Picks one of the Bag() at random, weighted by MissingItemsShare(). Null if the bag is empty.
Candidate Pick(Candidates candidates, const OfferRerunSettings& settings, DateTime now, RandomStream& rnd);

// Ends the live rerun if it is over, and starts the next if that is due. Returns the offer whose rerun starts now, or
// null.
Candidate Update(OfferRerunsCache& store, Candidates candidates, const OfferRerunSettings& settings, DateTime now,
                 RandomStream& rnd);
// Call it when the player has taken a pack of this offer. Ends its rerun, and returns in which part that was.
OfferRerunPart Purchased(OfferRerunsCache& store, const IOfferRerunCandidate& candidate,
                         const OfferRerunSettings& settings, DateTime now, RandomStream& rnd);
void JumpToDiscount(OfferRerunsCache& store, DateTime now);

OfferRerunPart PartOf(const OfferRerunsCache& store, const IOfferRerunCandidate& candidate,
                      const OfferRerunSettings& settings, DateTime now);
DateTime PartEnd(OfferRerunPart part, const OfferRerunsCache& store, DateTime ownExpiry);
DateTime PhaseStart(OfferRerunPart part, const OfferRerunsCache& store, DateTime ownActivation);
inline bool IsSeen(DateTime seenPhaseStart, DateTime phaseStart) { return seenPhaseStart >= phaseStart; }
}  // namespace OfferRerunRules
