// Lights a badge while the hero is at his level cap, and may ascend.
#pragma once
#include "game/ui/kit/widgets/scheduled_alert_source.hpp"

class UIAscensionAlert : public ScheduledAlertSource {
 public:
  int Count() const override;

 protected:
  void Subscribe() override;
};
