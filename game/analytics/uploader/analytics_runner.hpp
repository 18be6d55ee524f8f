// Calls an AnalyticsClient in each frame, and when the game is hidden, shown and closed.
#pragma once
#include "game/analytics/uploader/analytics_client.hpp"

namespace BigQueryAnalytics {
class AnalyticsRunner : public Entity {
 public:
  explicit AnalyticsRunner(std::unique_ptr<AnalyticsClient> client);
  AnalyticsClient& Client() { return *_client; }

 private:
  Task<> Run();

  std::unique_ptr<AnalyticsClient> _client;
};
}  // namespace BigQueryAnalytics
