/*
 * Offers one client to the whole game through free functions. Until Start creates the runner,
 * events, user id and properties collect in the early variables; Start hands them to the client,
 * and from then on the functions pass their arguments straight to it. The client's results are
 * raised again as the namespace's own events, so handlers can be added before Start.
 */
#include "game/analytics/uploader/big_query_analytics.hpp"

#include "engine/core/start_up.hpp"
#include "game/analytics/uploader/analytics_runner.hpp"

namespace BigQueryAnalytics {
namespace {
struct EarlyEvent {
  std::string Name;
  NamedValues Parameters;
  int64_t TimestampMs;
};
std::vector<EarlyEvent> earlyEvents;
Table<std::string, std::string> earlyUserProperties;
std::string earlyUserId;
std::unique_ptr<AnalyticsRunner> running;

START_UP(ResetStatics, &ResetStatics);
}  // namespace

void Start(std::unique_ptr<AnalyticsClient> client) {
  client->BatchSent.Add([](int count) { BatchSent.RaiseGuarded(count); });
  client->BatchFailed.Add([](const std::string& message) { BatchFailed.RaiseGuarded(message); });
  // The id and properties go in before the runner exists, so that even the first batch carries
  // them.
  client->SetUserId(std::exchange(earlyUserId, {}));
  for (auto& [name, value] : std::exchange(earlyUserProperties, {})) client->SetUserProperty(name, value);
  for (const auto& [name, parameters, timestampMs] : std::exchange(earlyEvents, {}))
    client->Enqueue(name, parameters, timestampMs);
  running = std::make_unique<AnalyticsRunner>(std::move(client));
}

void LogEvent(std::string name, NamedValues parameters) {
  // Taken here, so that an event logged before Start keeps its own time.
  const int64_t nowMs = SystemClock().UnixMs();
  if (running)
    running->Client().Enqueue(name, parameters, nowMs);
  else
    earlyEvents.push_back({std::move(name), std::move(parameters), nowMs});
}

void SetUserId(std::string id) {
  if (running)
    running->Client().SetUserId(std::move(id));
  else
    earlyUserId = std::move(id);
}

void SetUserProperty(std::string name, std::string value) {
  if (running)
    running->Client().SetUserProperty(std::move(name), std::move(value));
  else
    earlyUserProperties[name] = std::move(value);
}

void Flush() {
  // Before Start, a flush is not remembered.
  if (running) running->Client().Flush();
}

void ResetStatics() {
  earlyEvents.clear();
  earlyUserProperties.Clear();
  earlyUserId.clear();
  running.reset();
  BatchSent.Clear();
  BatchFailed.Clear();
}
}  // namespace BigQueryAnalytics
