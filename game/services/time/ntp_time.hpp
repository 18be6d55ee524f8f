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

  // `servers` is a list like "first.example,second.example:8123". If a server doesn't answer, the next one is tried.
  NTPTimeDateTimeProvider(Preferences& preferences, std::string_view servers);

  static DateTime ParseData(std::string_view reply);  // the time when the reply was sent; throws if it is invalid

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
