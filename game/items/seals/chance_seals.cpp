/*
 * Implements two seals with random results. One rolls two variants in ApplyToInternal and leaves
 * them pending, until AfterAppliedAsync asks the player to choose. The other draws one of four
 * outcomes and carries it out at once.
 */
#include "game/items/seals/chance_seals.hpp"

#include "engine/math/curve.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/seals/seal_operations.hpp"
#include "game/items/seals/seal_snapshot.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(SealData_14_Tyche);
REGISTER_TYPE(SealData_15_Eris);

bool SealData_14_Tyche::IsApplicableToInternal(const IInventoryItem& item) const {
  return SealOperations::IsApplicableToStyle(item, Facade::ItemStylesCollection->Magic()) ||
         SealOperations::IsApplicableToStyle(item, Facade::ItemStylesCollection->Rare()) ||
         SealOperations::IsRerollableFixedStyle(item);
}

void SealData_14_Tyche::ApplyToInternal(IInventoryItem& item, RandomStream& rnd) {
  const std::string before = SealSnapshot::Capture(item);
  SealOperations::RerollModifiersAndKeepCount(item, rnd);
  const std::string first = SealSnapshot::Capture(item);
  // The second roll must start from the original item too, not from the first result.
  SealSnapshot::Restore(item, before);
  SealOperations::RerollModifiersAndKeepCount(item, rnd);
  const std::string second = SealSnapshot::Capture(item);
  // The item carries the first variant from here on, so it is in a valid state even if no choice
  // follows.
  SealSnapshot::Restore(item, first);

  _pendingItem = &item;
  _pendingBefore = before;
  _pendingVariants = {first, second};
}

Task<> SealData_14_Tyche::AfterAppliedAsync(Ptr<IInventoryItem> item, ChoicePresenter presentChoice) {
  // The pending variants belong to one item; for another one, or without a presenter, the first
  // variant stays.
  if (!presentChoice || _pendingItem.Get() != item.Get() || _pendingVariants.empty()) co_return;
  _pendingItem = nullptr;
  const auto variants = _pendingVariants;  // the next use of this seal replaces them
  const int chosen = co_await presentChoice(item, _pendingBefore, variants);
  // Index 0 is on the item already, and an index out of range changes nothing, so only 1 leads to
  // a restore.
  if (chosen > 0 && chosen < std::ssize(variants)) SealSnapshot::Restore(*item, variants[size_t(chosen)]);
}

bool SealData_15_Eris::IsApplicableToInternal(const IInventoryItem& item) const {
  return SealOperations::RarityOf(item) && item.Modifiers();
}

void SealData_15_Eris::ApplyToInternal(IInventoryItem& item, RandomStream& rnd) {
  static const Curve MaxRoll = Curve::Constant(1);
  // The number drawn is a position in Outcome, such as 2 for ExtraModifier, so the 4 has to match
  // the length of that enum.
  _lastOutcome = Outcome(rnd.Int(4));
  switch (_lastOutcome) {
    case Outcome::Nothing: break;
    case Outcome::MaxValues: SealOperations::RerollValues(item, rnd, &MaxRoll); break;
    case Outcome::ExtraModifier: SealOperations::AddModifiersCount(item, 1, ModifierRating::Positive, {}, rnd); break;
    case Outcome::Reroll: SealOperations::RerollModifiersAndKeepCount(item, rnd); break;
  }
}
