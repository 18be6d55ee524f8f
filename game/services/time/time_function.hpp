// Gets the date from a function on a web server, which answers {"serverTime": "2024-01-08T15:30:00Z"}.
#pragma once
#include <string>

#include "game/services/time/server_time.hpp"

class HttpClient;

class FirebaseFunctionsServerDateTimeProvider : public ServerTimeDateTimeProviderBase {
 public:
  FirebaseFunctionsServerDateTimeProvider(Preferences& preferences, HttpClient& http, std::string address);

 private:
  Task<std::optional<DateTime>> GetNetworkTime() override;

  HttpClient& _http;
  const std::string _address;
};
