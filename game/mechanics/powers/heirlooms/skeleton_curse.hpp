// The skeleton general's curse: each item that carries it lowers one stat of its wearer by 10%, until it is lifted.
#pragma once
#include "engine/core/guid.hpp"
#include "game/mechanics/unique_mechanic.hpp"

class Player;

class UniqueMechanicBossSkeleton : public UniqueMechanic {
 public:
  static constexpr float Reduction = -0.1f;

  // Lifts the curse from everything that the hero wears, or restores it. Returns whether anything has changed: then his
  // stats must be applied again.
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

  Guid _removeModifierWithGuid;  // of the modifier that the curse removes from the item for good
};
