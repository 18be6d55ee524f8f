// Counts the free mastery points for the badge on the masteries button.
#pragma once
#include "game/ui/kit/widgets/scheduled_alert_source.hpp"

class UIMasteriesButtonAlert : public ScheduledAlertSource {
 public:
  int Count() const override;

 protected:
  void Subscribe() override;
};
