// The two badges of a full bag. The first says that it can be enlarged; once that has been seen, the second says that
// things can be salvaged, until the player has tried that once.
#pragma once
#include "game/ui/kit/widgets/scheduled_alert_source.hpp"

class FullBagAlert : public ScheduledAlertSource {
 protected:
  void Subscribe() override;
};

class UIInventoryAscensionAlert : public FullBagAlert {
 public:
  static bool IsAscensionShown();
  static void MarkSeen();  // hides it until the bag is full again after its next ascension

  int Count() const override { return IsAscensionShown() ? 1 : 0; }
};

class UIInventoryFullAlert : public FullBagAlert {
 public:
  static bool IsShown();
  static ObservableProperty<bool>& HintShown();  // for all heroes
  static void MarkSeen() { HintShown() = true; }

  int Count() const override { return IsShown() ? 1 : 0; }

 private:
  void Subscribe() override;
};
