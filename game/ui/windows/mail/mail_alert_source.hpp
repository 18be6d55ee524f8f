// Counts unread letters for a badge: those of one tab, or by default all.
#pragma once
#include "game/economy/mail/mail_window_logic.hpp"
#include "game/ui/kit/widgets/scheduled_alert_source.hpp"

class MailAlertSource : public ScheduledAlertSource {
 public:
  int Count() const override { return MailWindowLogic::AttentionCount(MailService::Visible(), _tab); }
  void OnEnabled() override { SomethingChanged(); }
  void Describe(Fields& f) override { f("tab", _tab); }

 private:
  void Subscribe() override { Watch(MailService::Changed); }
  MailTab _tab = MailTab::All;
};
