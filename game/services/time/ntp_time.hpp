// The date from public time servers, over SNTP.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/services/time/server_time.hpp"

class NTPTimeDateTimeProvider : public ServerTimeDateTimeProviderBase {
 public:
  static constexpr int MaxRetriesPerServer = 2;
  static constexpr double AnswerSeconds = 5;

  // Servers are asked in their order: "first.example,second.example:8123".
  NTPTimeDateTimeProvider(Preferences& preferences, std::string_view servers);

  static DateTime ParseData(std::string_view reply);  // the time at which it was sent; throws if it is too short

 private:
  struct Server {
    std::string Host;
    int Port = 123;
  };
  Task<std::optional<DateTime>> GetNetworkTime() override;
  Task<std::optional<DateTime>> InternalGetNtpTime(Server server);
  void PrepareNextAttempt();

  std::vector<Server> _servers;
  size_t _serverIndex = 0;
  int _retryCount = 0;
};
