// A seal, which is used up to change the modifiers of a piece of equipment. Most seals may corrupt the piece.
#pragma once
#include <string>
#include <vector>

#include "game/items/definitions/stackable_item.hpp"
#include "game/items/drops/bonus_drops.hpp"

class SealData : public StackableItem {
 public:
  // Lets the player choose one of several variants of the item, and returns its index. `before` and the variants are
  // snapshots of the item.
  using ChoicePresenter = Callback<Task<int>(Ptr<IInventoryItem>, std::string before, std::vector<std::string>)>;

  static float GetDropChance(AdditionalDropType dropType) { return BonusDrops::Chances{}.From(dropType); }
  static std::vector<Ptr<SealData>> GetAvailableItemsToDrop() { return BonusDrops::All<SealData>(); }
  static Ptr<SealData> Drop(RandomStream* rnd = nullptr);  // a random one, by weight; null if there are no seals
  static Ptr<SealData> TryDrop(AdditionalDropType dropType, RandomStream* rnd);
  static Task<Ref<InteractablePickUp>> TryDrop(Vec3 position, Ref<Scene> scene, AdditionalDropType dropType);

  float CorruptionChance() const { return _corruptionChance; }
  LocString UsageTooltip() const { return Text("hint"); }

  // The caller has to check IsApplicableTo, take the seal out of the bag, and then apply it.
  bool IsApplicableTo(const IInventoryItem& item) const;
  void ApplyTo(IInventoryItem& item);
  Task<> ApplyToAsync(Ptr<IInventoryItem> item, ChoicePresenter presentChoice);

  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  std::optional<int> FixedSellPrice() const override { return 5000; }
  void Describe(Fields& f) override;

 protected:
  virtual std::string_view TextKey() const = 0;  // with "-desc" and "-hint", entries of "Items"
  virtual bool IsApplicableByCorruption(const IInventoryItem& item) const;
  virtual bool IsApplicableToInternal(const IInventoryItem& item) const = 0;
  virtual bool KeepsUndo() const { return true; }
  virtual void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) = 0;
  virtual Task<> AfterAppliedAsync(Ptr<IInventoryItem>, ChoicePresenter) { co_return; }

 private:
  LocString Text(std::string_view ending) const;
  void ApplyCorruption(IInventoryItem& item, RandomStream& rnd) const;
  void AddSealToList(IInventoryItem& item) const;

  float _corruptionChance = 0.01f;  // added to the item's Corruption, which then is its chance to become corrupted
};
