// An offer for a player who looks at schemas of what its pack holds, in his bag or at a merchant.
#pragma once
#include "game/economy/offers/donate_pack_offer.hpp"

class CraftingSchemaData;

class SchemaInterestDonatePackOffer : public DonatePackOffer {
 public:
  static void NotifyMerchantSchemaClicked(const CraftingSchemaData& schema);

  bool AvailableForActivation() const override;
  bool AvailableForDiscount() const override;
  void Activate() override;

 private:
  bool Tracks(const CraftingSchemaData& schema) const;
  int SeenSchemasCount() const;
};
