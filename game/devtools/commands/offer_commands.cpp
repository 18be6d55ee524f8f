// Commands for the shop's timed offers.
#include "game/devtools/debug_command.hpp"
#include "game/economy/offers/offer_rerun_service.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

namespace {
// Prints where the timed offers stand and switches their reruns. The phase comes from a chain of
// tests in which the first hit wins: a bought offer is "taken" even if it is still shown, and a
// shown one gets its remaining hours, counted from the provider's UTC time.
std::string PhaseOf(const DonatePackOffer& offer) {
  if (offer.IsBought()) return "taken";
  if (offer.IsShown())
    return fmt::format("{} until {:.1f} h from now{}", offer.ShownAsDecoy() ? "decoy" : "discount",
                       (offer.ShownExpiredTime() - Facade::DateTimeProvider->UtcNow()).TotalHours(),
                       offer.IsRerunLive() ? ", a rerun" : "");
  if (offer.IsMissed()) return "missed";
  // Reached by offers that are neither bought, shown nor missed; the stored Activated flag tells
  // those that have had their time from those still to come.
  return offer.OfferStore().Activated ? "ran out" : "not shown yet";
}

std::vector<std::string> ListOffers() {
  std::vector<std::string> lines;
  for (const auto& offer : Facade::OffersProvider->Offers())
    lines.push_back(fmt::format("{}: {}", offer->AssetName(), PhaseOf(*offer)));
  return lines;
}

void SwitchReruns(bool enabled) {
  // The switch comes first, because Evaluate should already work with the new setting.
  Facade::OfferReruns->EnableForSession(enabled);
  Facade::OfferReruns->Evaluate();
}
}  // namespace

DEBUG_COMMAND(&ListOffers, {.Prefix = "offers", .Name = "list", .Description = "Print the phase of each offer"});
DEBUG_COMMAND(&SwitchReruns, {.Prefix = "offers",
                              .Name = "reruns",
                              .Description = "Let missed offers come again in this run of the game, or not",
                              .Options = {{"enabled"}}});
