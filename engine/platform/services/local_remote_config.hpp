// Remote configuration from one JSON object, in a file or at an address.
#pragma once
#include <filesystem>

#include "engine/platform/net/http_client.hpp"
#include "engine/platform/plain_json.hpp"
#include "engine/platform/platform_settings.hpp"
#include "engine/platform/services/store.hpp"

// The setting "remote-config" is its file or address. The values that were fetched last stay active on later starts.
class LocalRemoteConfig : public RemoteConfigClient {
 public:
  LocalRemoteConfig(const PlatformSettings& settings, std::filesystem::path lastFetched, HttpClient& http);
  Task<> FetchAndActivate() override;
  Bytes Active(std::string_view key) const override;  // objects and lists as their JSON text

 private:
  std::string _source;
  std::filesystem::path _lastFetched;
  HttpClient& _http;
  NamedValues _active;
};
