// Keys and messages that are sent with the report of a crash.
#pragma once
#include <string_view>

#include "engine/platform/services/reports.hpp"

class ICrashReporter {
 public:
  virtual ~ICrashReporter() = default;
  virtual void SetKey(std::string_view key, std::string_view value) = 0;
  virtual void Log(std::string_view message) = 0;
};

// Passes keys and messages on to the CrashClient that PlatformHost has chosen.
class CrashlyticsCrashReporter : public ICrashReporter {
 public:
  explicit CrashlyticsCrashReporter(Ref<CrashClient> client) : _client(client) {}
  void SetKey(std::string_view key, std::string_view value) override { _client->SetKey(key, value); }
  void Log(std::string_view message) override { _client->Log(message); }

 private:
  Ref<CrashClient> _client;
};
