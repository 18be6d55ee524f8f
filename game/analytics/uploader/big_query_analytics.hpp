// A second way for analytics: to a server of one's own. Nothing in the game starts it yet.
//
//   BigQueryAnalytics::Start(std::make_unique<BigQueryAnalytics::AnalyticsClient>(config, …));
//   BigQueryAnalytics::LogEvent("chapter_read", {{"chapter", 3}});
#pragma once
#include <memory>

#include "game/analytics/uploader/analytics_client.hpp"

namespace BigQueryAnalytics {
inline Event<int> BatchSent;  // so many events
inline Event<const std::string&> BatchFailed;

void Start(std::unique_ptr<AnalyticsClient> client);  // it goes with the frames, and with the game

// What is told before the start waits for it.
void LogEvent(std::string name, NamedValues parameters = {});
void SetUserId(std::string id);
void SetUserProperty(std::string name, std::string value);
void Flush();

void ResetStatics();
}  // namespace BigQueryAnalytics
