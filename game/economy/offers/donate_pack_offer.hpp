// Offers a pack to the player for some time: first the decoy pack, then the real one at a discount, and once more when
// that ran out. A missed offer may come again (logic/offer_rerun_rules.hpp). Its class decides when it begins.
//
//   not shown -> decoy phase -> discount phase -> last chance -> missed -> reruns
//
// Its state is in the shared save: an offer that one hero has seen is the same one for the others.
#pragma once
#include "game/app/streaming/asset_reference_scene.hpp"
#include "game/economy/offers/donate_pack.hpp"
#include "game/economy/offers/logic/offer_rerun_rules.hpp"

class DonatePackOffer : public Asset, public IOfferRerunCandidate {
 public:
  const ::Guid& Guid() const { return _guid; }
  const LocString& Tooltip() const { return _tooltip; }
  const Ptr<DonatePack>& DecoyPack() const { return _packDecoy; }
  const Ptr<DonatePack>& RealPack() const { return _pack; }
  const AssetReferenceScene& PreviewScene() const { return _previewScene; }
  const AssetReferenceScene& PreviewSceneThumbnail() const { return _previewSceneThumbnail; }
  TimeSpan Duration() const { return _offerDuration; }  // of the discount phase; the decoy phase may be shorter
  bool HasLastChance() const { return _showLastChance; }
  bool Has(const DonatePack& pack) const { return _packDecoy.Get() == &pack || _pack.Get() == &pack; }

  // Its own phase
  Offer& OfferStore() const override;
  DateTime UtsExpiredTime() const { return OfferStore().ActivatedAt + _offerDuration; }
  bool IsExpired() const { return UtcNow() >= UtsExpiredTime(); }
  bool IsActive() const;
  bool IsDecoy() const { return OfferStore().IsDecoy; }
  const Ptr<DonatePack>& CurrentActivePack() const { return IsDecoy() ? _packDecoy : _pack; }

  // What the player sees: the offer's rerun while that is live, otherwise the offer's own phase.
  OfferRerunPart RerunPart() const;
  bool IsRerunLive() const { return RerunPart() != OfferRerunPart::None; }
  bool IsShown() const { return IsRerunLive() || IsActive(); }
  bool ShownAsDecoy() const;
  const Ptr<DonatePack>& ShownPack() const { return ShownAsDecoy() ? _packDecoy : _pack; }
  double ShownDiscount() const { return ShownPack()->DiscountAgainst(*_packDecoy); }
  DateTime ShownExpiredTime() const;
  DateTime ShownPhaseStart() const;
  bool HasUnseenPhase() const;
  void MarkShownPhaseSeen();

  // When the hero spawns at a fountain, TrackSpawn is called for all offers. Then, if no enemy is near, one offer is
  // activated or, if none can be, one goes on to its discount.
  virtual void TrackSpawn() {}
  virtual bool AvailableForActivation() const;
  virtual bool AvailableForDiscount() const;
  virtual void Activate();
  virtual void ActivateDiscount();
  void SetPurchased();

  std::string RerunId() const override { return _guid.ToString(); }
  bool CanRerun() const override { return true; }
  bool IsMissed() const override;
  bool IsBought() const override { return OfferStore().Purchased; }
  DateTime ExpiredAt() const override { return UtsExpiredTime(); }
  double MissingItemsShare() const override;

  void Describe(Fields& f) override;

 protected:
  static DateTime UtcNow();

 private:
  ::Guid _guid;
  LocString _tooltip;
  Ptr<DonatePack> _packDecoy, _pack;
  AssetReferenceScene _previewScene, _previewSceneThumbnail;
  TimeSpan _offerDuration{24, 0, 0};
  bool _showLastChance = true;
};
