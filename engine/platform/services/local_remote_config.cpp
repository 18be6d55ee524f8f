#include "engine/platform/services/local_remote_config.hpp"

#include "engine/platform/files.hpp"

namespace {
const Setting<std::string> Source{"remote-config", "", "file or address of the values that the makers change"};
}

LocalRemoteConfig::LocalRemoteConfig(const PlatformSettings& settings, std::filesystem::path lastFetched,
                                     HttpClient& http)
    : _source(settings[Source]), _lastFetched(std::move(lastFetched)), _http(http) {
  Guarded([&] {
    if (auto json = Files::Read(_lastFetched)) _active = PlainJson::Read(*json);
  });
}

Task<> LocalRemoteConfig::FetchAndActivate() {
  if (_source.empty()) co_return;
  std::string json;
  if (_source.starts_with("http")) {
    auto call = _http.Start({.Url = _source, .MaxBody = 1 << 20});
    if (co_await call->Done() != HttpOutcome::Success)
      throw std::runtime_error("remote configuration: " + call->ErrorText());
    json = call->Body();
  } else {
    auto text = Files::Read(_source);
    if (!text) throw std::runtime_error("remote configuration: there is no " + _source);
    json = *text;
  }
  _active = PlainJson::Read(json);
  Files::WriteAtomically(_lastFetched, json);
}

Bytes LocalRemoteConfig::Active(std::string_view key) const {
  auto found = std::ranges::find(_active, key, &NamedValue::Name);
  return found == _active.end() ? "" : PlainJson::TextOf(found->Value);
}
