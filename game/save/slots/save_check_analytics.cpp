#include "game/save/slots/save_check_analytics.hpp"

#include "engine/core/start_up.hpp"

static void ResetStatics() {
  SaveCheckAnalytics::Provider = nullptr;
  SaveCheckAnalytics::Reported.Clear();
}
START_UP(ResetStatics, &ResetStatics);

void SaveCheckAnalytics::Report(const SaveCheckReport& report) {
  Guarded([&] { Provider(report); });
  Reported.RaiseLogged(report);
}
