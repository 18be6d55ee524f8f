// What goes along with the report of a crash.
#pragma once
#include <string_view>

#include "engine/platform/services/reports.hpp"

class ICrashReporter {
 public:
  virtual ~ICrashReporter() = default;
  virtual void SetKey(std::string_view key, std::string_view value) = 0;
  virtual void Log(std::string_view message) = 0;
};

// Where the platform has no such service, its client does nothing.
class CrashlyticsCrashReporter : public ICrashReporter {
 public:
  explicit CrashlyticsCrashReporter(Ref<CrashClient> client) : _client(client) {}
  void SetKey(std::string_view key, std::string_view value) override { _client->SetKey(key, value); }
  void Log(std::string_view message) override { _client->Log(message); }

 private:
  Ref<CrashClient> _client;
};
