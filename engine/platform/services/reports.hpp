// What the makers of the game learn about it: analytics, crash reports, attribution.
#pragma once
#include <string>
#include <string_view>

#include "engine/core/task.hpp"
#include "engine/platform/plain_json.hpp"

class AnalyticsClient : public Entity {
 public:
  virtual Task<std::string> Start() { co_return ""; }  // returns why it can't work, or an empty text
  virtual void SetUserId(std::string_view) {}
  virtual void SetProperty(std::string_view /*name*/, std::string_view /*value*/) {}
  virtual void Log(std::string_view /*event*/, const NamedValues&) {}
};

class CrashClient : public Entity {
 public:
  virtual void SetKey(std::string_view /*key*/, std::string_view /*value*/) {}  // goes into later reports
  virtual void Log(std::string_view /*line*/) {}
};

// Which advertisement an installation came from, and what it is worth.
class AttributionClient : public Entity {
 public:
  virtual void SetCustomer(std::string_view /*id*/, bool /*mayTrack*/) {}
  virtual void Connect() {}  // reports that the game has started, or is in the foreground again
  virtual void Send(std::string_view /*event*/, std::string_view /*value*/ = {}) {}
  virtual void SendAdRevenue(std::string_view /*json*/) {}
};
