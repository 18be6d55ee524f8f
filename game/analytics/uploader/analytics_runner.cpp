/*
 * Forwards the application's pause and quit events to the client, and loops over the frames to
 * tick it.
 */
#include "game/analytics/uploader/analytics_runner.hpp"

#include "engine/core/application.hpp"

namespace BigQueryAnalytics {
AnalyticsRunner::AnalyticsRunner(std::unique_ptr<AnalyticsClient> client) : _client(std::move(client)) {
  Application::PauseChanged.Add(this, [this](bool paused) {
    if (paused)
      _client->Hide();
    else
      _client->Show();
  });
  Application::Quitting.Add(this, [this] { _client->Quit(); });
  Run().Detach();
}

Task<> AnalyticsRunner::Run() {
  // Guarded inside the loop, so that a Tick that throws doesn't end the later ones.
  for (;; co_await Wait::NextFrame(this)) Guarded(this, [&] { _client->Tick(); });
}
}  // namespace BigQueryAnalytics
