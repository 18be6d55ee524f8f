#include "game/economy/offers/offer_rerun_service.hpp"

#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/remote_config_provider.hpp"
#include "game/services/time/date_time_provider.hpp"

namespace {
OfferRerunsCache& RerunsStore() { return Facade::Storage->SharedStorage->PlayerCache.IapLocalCache.OfferReruns; }
DateTime RerunsNow() { return Facade::DateTimeProvider->UtcNow(); }

void ReportRerun(std::string_view step, const DonatePackOffer& offer) {
  FirebaseAnalyticsProvider::Send(
      fmt::format("Offer_Rerun_{}_{}", step, StringExtension::LastUnderscore(offer.AssetName())));
}
}  // namespace

OfferRerunService::OfferRerunService(Ref<IOffersProvider> offers, Ref<IRemoteConfigProvider> remoteConfig)
    : _offers(offers), _remoteConfig(remoteConfig), _random(int32_t(Random::State() & INT32_MAX)) {}

OfferRerunSettings OfferRerunService::Settings() const {
  const auto settings = _remoteConfig ? _remoteConfig->OfferRerun.ValidOrDefault() : OfferRerunSettings();
  return _enabledForSession ? settings.WithEnabled(true) : settings;
}

void OfferRerunService::Evaluate() {
  if (!_offers->WhenInitialized().Done()) return;  // otherwise a live rerun would look as if its offer were gone
  std::vector<OfferRerunRules::Candidate> candidates;
  for (const auto& offer : _offers->Offers()) candidates.push_back(offer.Get());
  const auto started = OfferRerunRules::Update(RerunsStore(), candidates, Settings(), RerunsNow(), _random);
  if (started) ReportRerun("Start", static_cast<DonatePackOffer&>(*started));
}

OfferRerunPart OfferRerunService::PartOf(const DonatePackOffer& offer) const {
  return OfferRerunRules::PartOf(RerunsStore(), offer, Settings(), RerunsNow());
}

DateTime OfferRerunService::PartEnd(const DonatePackOffer& offer) const {
  return OfferRerunRules::PartEnd(PartOf(offer), RerunsStore(), offer.UtsExpiredTime());
}

DateTime OfferRerunService::PhaseStart(const DonatePackOffer& offer) const {
  return OfferRerunRules::PhaseStart(PartOf(offer), RerunsStore(), offer.OfferStore().ActivatedAt);
}

void OfferRerunService::Purchased(const DonatePackOffer& offer) {
  const auto part = OfferRerunRules::Purchased(RerunsStore(), offer, Settings(), RerunsNow(), _random);
  if (part == OfferRerunPart::Full) ReportRerun("BuyFull", offer);
  if (part == OfferRerunPart::Discount) ReportRerun("BuyDisc", offer);
}

void OfferRerunService::Opened(const DonatePackOffer& offer) const {
  if (offer.IsRerunLive()) ReportRerun("Open", offer);
}
