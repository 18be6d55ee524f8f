// The thirteen seals with one fixed effect each. Only content files name these classes, except SealData_11_Ananke:
// save_fixes.cpp looks it up by that name. The two seals that gamble are in chance_seals.hpp.
#include "game/items/crafting/resource_item.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/seals/seal_data.hpp"
#include "game/items/seals/seal_operations.hpp"
#include "game/items/seals/seal_snapshot.hpp"
#include "game/items/views/i_inventory_item.hpp"

using namespace SealOperations;

// Reads the collection through the facade on each call and keeps no reference, so nothing is
// dereferenced while the classes below are registered, only when a seal is checked or applied.
static const ItemStylesCollection& Tiers() { return *Facade::ItemStylesCollection; }

// Makes a normal piece magic.
class SealData_01_Hephaestus : public SealData {
  std::string_view TextKey() const override { return "Seal-01-Seal of Hephaestus"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    // The style must match exactly, so a magic or rare piece is refused. The helper also asks for
    // a rarity, because the new modifiers are drawn from its pool.
    return IsApplicableToStyle(item, Tiers().Normal());
  }
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override {
    // Magic needs one more good than bad modifiers, so a piece without modifiers gets 0 + 1 - 0 =
    // 1 good one.
    AddModifiersToMakeItemOfStyle(item, Tiers().Magic(), rnd);
  }
};
// Content files refer to the class by the name registered here, so renaming the class breaks them.
REGISTER_TYPE(SealData_01_Hephaestus);

// Gives a magic piece other modifiers.
class SealData_02_Epigrams : public SealData {
  std::string_view TextKey() const override { return "Seal-02-Seal of Epigrams"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    return IsApplicableToStyle(item, Tiers().Magic());
  }
  // Locked modifiers stay. Each of the others makes way for a good one, so 1 good and 1 bad
  // unlocked modifier become 2 good ones if the pool can supply them.
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override { RerollModifiersAndKeepCount(item, rnd); }
};
REGISTER_TYPE(SealData_02_Epigrams);

// Makes a magic piece rare.
class SealData_03_Authority : public SealData {
  std::string_view TextKey() const override { return "Seal-03-Seal of Authority"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    return IsApplicableToStyle(item, Tiers().Magic());
  }
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override {
    // What the piece already has is kept and only the difference is added: with 1 good and no bad
    // modifier it gets 0 + 3 - 1 = 2 more good ones.
    AddModifiersToMakeItemOfStyle(item, Tiers().Rare(), rnd);
  }
};
REGISTER_TYPE(SealData_03_Authority);

// Gives a rare or better piece other modifiers.
class SealData_04_Charon : public SealData {
  std::string_view TextKey() const override { return "Seal-04-Seal of Charon"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    // The second test lets in pieces whose style is set instead of following from their modifiers,
    // but only if they have a modifier that could be replaced.
    return IsApplicableToStyle(item, Tiers().Rare()) || IsRerollableFixedStyle(item);
  }
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override { RerollModifiersAndKeepCount(item, rnd); }
};
REGISTER_TYPE(SealData_04_Charon);

// Adds a good modifier to a rare piece.
class SealData_05_Nike : public SealData {
  std::string_view TextKey() const override { return "Seal-05-Seal of Nike"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    // The limit is on good minus bad modifiers, not on their number. With 5 good and 1 bad the
    // lead is 4, so one more may be added; 6 and 1 make a lead of 5, and the next seal is refused.
    constexpr int MostLead = 5;
    return IsApplicableToStyle(item, Tiers().Rare()) &&
           item.PositiveModifiersCount() - item.NegativeModifiersCount() < MostLead;
  }
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override {
    // If the pool has nothing to give, the piece stays as it is.
    AddModifiersCount(item, 1, ModifierRating::Positive, {}, rnd);
  }
};
REGISTER_TYPE(SealData_05_Nike);

// Rolls new values for the modifiers that aren't locked.
class SealData_06_Themis : public SealData {
  std::string_view TextKey() const override { return "Seal-06-Seal of Themis"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override { return HasModifiers(item); }
  // No remap curve is passed, so the default null applies, whereas a newly drawn modifier uses the
  // curve that came with its slot.
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override { RerollValues(item, rnd); }
};
REGISTER_TYPE(SealData_06_Themis);

// Removes a modifier.
class SealData_07_Lethe : public SealData {
  std::string_view TextKey() const override { return "Seal-07-Seal of Lethe"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override { return HasModifiers(item); }
  // Good and bad modifiers are candidates alike, so a good one is only sure to stay if it was
  // locked before.
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override { RemoveOneOf(item, Unlocked(item), rnd); }
};
REGISTER_TYPE(SealData_07_Lethe);

// Makes a normal piece rare.
class SealData_08_Hermes : public SealData {
  std::string_view TextKey() const override { return "Seal-08-Seal of Hermes"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    return IsApplicableToStyle(item, Tiers().Normal());
  }
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override {
    // Reaches in one step what Hephaestus and then Authority reach in two: a piece without
    // modifiers gets 3 good ones here, against 1 and then 2.
    AddModifiersToMakeItemOfStyle(item, Tiers().Rare(), rnd);
  }
};
REGISTER_TYPE(SealData_08_Hermes);

// Locks a good modifier: most other seals can't change it.
class SealData_09_Moirai : public SealData {
  std::string_view TextKey() const override { return "Seal-09-Seal of Moirai"; }
  // Shared by the check and the effect, so both agree on what can be locked. Modifiers that are
  // already locked drop out, so using the seal again locks another one, until no good one is left.
  static ModifierList Lockable(const IInventoryItem& item) { return Rated(Unlocked(item), ModifierRating::Positive); }
  bool IsApplicableToInternal(const IInventoryItem& item) const override { return !Lockable(item).empty(); }
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override {
    // The condition covers an empty list, so applying the seal without the check changes nothing.
    if (const auto modifier = RandomOrDefault(Lockable(item), &rnd)) modifier->Lock(item);
  }
};
REGISTER_TYPE(SealData_09_Moirai);

// Removes the modifiers that aren't locked.
class SealData_10_Prometheus : public SealData {
  std::string_view TextKey() const override { return "Seal-10-Seal of Prometheus"; }
  StatLines GetSources() const override { return WithMarbleSentinels(SealData::GetSources()); }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    // Fixed styles are refused. If such a piece lost its last modifier, IsRerollableFixedStyle
    // would turn it down, and Charon could no longer give it others.
    return !HasFixedStyle(item) && HasModifiers(item);
  }
  // Everything unlocked goes at once, so nothing is left to chance and the random stream stays
  // unnamed.
  void ApplyToInternal(IInventoryItem& item, RandomStream&) override { Remove(item, Unlocked(item)); }
};
REGISTER_TYPE(SealData_10_Prometheus);

// Rolls the modifiers anew, even locked ones, as if the piece were newly found. Also removes corruption.
class SealData_11_Ananke : public SealData {
  std::string_view TextKey() const override { return "Seal-11-Seal of Ananke"; }
  // Corruption is no obstacle to this seal, since ApplyToInternal ends by resetting it.
  bool IsApplicableByCorruption(const IInventoryItem&) const override { return true; }
  // Only a rarity is asked for, so pieces of any style pass, even without a single modifier.
  bool IsApplicableToInternal(const IInventoryItem& item) const override { return bool(RarityOf(item)); }
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override {
    if (const auto equipment = item.Data<EquipmentData>()) {
      // Takes the full list instead of Unlocked, which is why a lock doesn't help here. It has to
      // come before the new roll, or the list would contain the new modifiers and remove them too.
      Remove(item, item.ModifiersData());
      equipment->TryApplyModifiersTo(item, &rnd);
    }
    if (const auto corruption = item.Corruption()) corruption->RestoreToDefaultValue();
  }
};
REGISTER_TYPE(SealData_11_Ananke);

// Removes a bad modifier, even a locked one.
class SealData_12_Asclepius : public SealData {
  std::string_view TextKey() const override { return "Seal-12-Seal of Asclepius"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    // Counts locked modifiers too, which matches the full list that ApplyToInternal picks from.
    return item.Data<EquipmentData>() && item.NegativeModifiersCount() > 0;
  }
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override {
    RemoveOneOf(item, Rated(item.ModifiersData(), ModifierRating::Negative), rnd);
  }
};
REGISTER_TYPE(SealData_12_Asclepius);

// Undoes the last seal.
class SealData_13_Mnemosyne : public SealData {
  std::string_view TextKey() const override { return "Seal-13-Seal of Mnemosyne"; }
  bool KeepsUndo() const override { return false; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override {
    return item.Data<EquipmentData>() && item.SealUndo() && item.SealUndo()->HasValue();
  }
  void ApplyToInternal(IInventoryItem& item, RandomStream&) override {
    const auto undo = item.SealUndo();
    if (!undo) return;
    SealSnapshot::Restore(item, undo->Value());
    // Cleared only after the restore, which reads its text from this same property. The snapshot
    // is thereby spent and can't be restored a second time.
    undo->RestoreToDefaultValue();
  }
};
REGISTER_TYPE(SealData_13_Mnemosyne);
