// Reports that stay on this machine.
#pragma once
#include <array>
#include <deque>
#include <map>

#include "engine/platform/services/event_file.hpp"
#include "engine/platform/services/reports.hpp"

class LocalAnalytics : public AnalyticsClient {
 public:
  explicit LocalAnalytics(std::filesystem::path file) : _events(std::move(file)) {}
  void SetUserId(std::string_view id) override { _events.Add("user", id); }
  void SetProperty(std::string_view name, std::string_view value) override {
    _events.Add("property", name, {{"value", std::string(value)}});
  }
  void Log(std::string_view event, const NamedValues& values) override { _events.Add("event", event, values); }

 private:
  EventFile _events;
};

class LocalAttribution : public AttributionClient {
 public:
  explicit LocalAttribution(std::filesystem::path file) : _events(std::move(file)) {}
  void SetCustomer(std::string_view id, bool mayTrack) override {
    _events.Add("customer", id, {{"mayTrack", mayTrack}});
  }
  void Connect() override { _events.Add("connect", ""); }
  void Send(std::string_view event, std::string_view value) override {
    _events.Add("event", event, {{"value", std::string(value)}});
  }
  void SendAdRevenue(std::string_view json) override { _events.Add("revenue", "", PlainJson::Read(json)); }

 private:
  EventFile _events;
};

// When the program crashes, writes its keys, its last log lines and the call stack to a file. Of several such
// objects, the one that was used last does it, into the file of the newest one.
class LocalCrashReports : public CrashClient {
 public:
  explicit LocalCrashReports(const std::filesystem::path& file);
  ~LocalCrashReports() override;
  void SetKey(std::string_view key, std::string_view value) override;
  void Log(std::string_view line) override;

 private:
  void Prepare();

  std::map<std::string, std::string, std::less<>> _keys;
  std::deque<std::string> _lines;
  std::array<std::string, 2> _reports;  // one is ready to be written in a crash while the other is made
  int _next = 0;
};
