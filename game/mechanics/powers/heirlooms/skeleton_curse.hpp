// The curse of the skeleton lord's things: each takes a tenth of one stat from whoever wears it, until it is lifted.
#pragma once
#include "engine/core/guid.hpp"
#include "game/mechanics/unique_mechanic.hpp"

class Player;

class UniqueMechanicBossSkeleton : public UniqueMechanic {
 public:
  static constexpr float Reduction = -0.1f;

  // For one hero, whatever he wears. Says whether that is news: then his stats must be applied again.
  static bool SetCurseLifted(Ref<Player> player, bool isLifted);

  void CollectModifications(Ref<IInventoryItem> item, ModificationList& modifications) const override;
  StatLines GetLocalizedStats(Ref<IInventoryItem> item) const override;
  void Describe(Fields& f) override;

 protected:
  virtual Name StatKey() const = 0;
  virtual void InternalCollectModifications(ModificationList& modifications) const = 0;

 private:
  static bool IsCurseLifted(Ref<IInventoryItem> item);
  void RemoveModifier(Ref<IInventoryItem> item) const;

  Guid _removeModifierWithGuid;  // a blessing that the curse wipes off the item for good
};
