// The two seals that gamble.
#pragma once
#include "game/items/seals/seal_data.hpp"

// Rolls new modifiers twice, and lets the player choose. Unless he does, the first result stays.
class SealData_14_Tyche : public SealData {
 public:
  const std::vector<std::string>& LastVariants() const { return _pendingVariants; }  // snapshots

 protected:
  std::string_view TextKey() const override { return "Seal-14-Seal of Tyche"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override;
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override;
  Task<> AfterAppliedAsync(Ptr<IInventoryItem> item, ChoicePresenter presentChoice) override;

 private:
  Ref<IInventoryItem> _pendingItem;
  std::string _pendingBefore;
  std::vector<std::string> _pendingVariants;
};

class SealData_15_Eris : public SealData {
 public:
  enum class Outcome { Nothing, MaxValues, ExtraModifier, Reroll };  // each as likely as the others

  Outcome LastOutcome() const { return _lastOutcome; }

 protected:
  std::string_view TextKey() const override { return "Seal-15-Seal of Eris"; }
  bool IsApplicableToInternal(const IInventoryItem& item) const override;
  void ApplyToInternal(IInventoryItem& item, RandomStream& rnd) override;

 private:
  Outcome _lastOutcome = Outcome::Nothing;
};
