// Sends analytics events to a server of the game's own, not to the analytics service. The game doesn't start it yet.
//
//   BigQueryAnalytics::Start(std::make_unique<BigQueryAnalytics::AnalyticsClient>(config, …));
//   BigQueryAnalytics::LogEvent("chapter_read", {{"chapter", 3}});
#pragma once
#include <memory>

#include "game/analytics/uploader/analytics_client.hpp"

namespace BigQueryAnalytics {
inline Event<int> BatchSent;  // how many events
inline Event<const std::string&> BatchFailed;

void Start(std::unique_ptr<AnalyticsClient> client);  // runs the client in each frame until the game ends

// These may be called before Start: events, id and properties are kept until then.
void LogEvent(std::string name, NamedValues parameters = {});
void SetUserId(std::string id);
void SetUserProperty(std::string name, std::string value);
void Flush();

void ResetStatics();
}  // namespace BigQueryAnalytics
