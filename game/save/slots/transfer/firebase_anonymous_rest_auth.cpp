#include "game/save/slots/transfer/firebase_anonymous_rest_auth.hpp"

#include <charconv>

#include "engine/core/log.hpp"
#include "engine/data/json_node.hpp"
#include "engine/platform/platform_host.hpp"

namespace {
const Setting<std::string> IdentityServer{"identity-server", "", "origin of the service for anonymous accounts"};
const Setting<std::string> ApiKey{"identity-api-key", "", "the project's key at that service"};

// Returns for how many seconds to use a token: less than its lifetime, so that it stays valid during a request.
double SecondsOfUse(JsonNode expiresIn) {
  constexpr double UsualLifetime = 3600, LongestLifetime = 365 * 24 * 3600, Margin = 300;
  double lifetime = expiresIn.Number().value_or(UsualLifetime);
  if (auto text = expiresIn.Text()) {
    auto [end, error] = std::from_chars(text->data(), text->data() + text->size(), lifetime);
    if (error != std::errc() || end != text->data() + text->size() || std::isnan(lifetime)) lifetime = UsualLifetime;
  }
  return std::clamp(lifetime, 0., LongestLifetime) - Margin;
}
}  // namespace

Task<std::string> FirebaseAnonymousRestAuth::GetIdTokenAsync() {
  if (!_cachedToken.empty() && DateTime::UtcNow() < _expirationTime) co_return _cachedToken;
  co_return co_await RefreshTokenAsync();
}

Task<std::string> FirebaseAnonymousRestAuth::RefreshTokenAsync() {
  const auto call = _host.Http.Start({
      .Method = "POST",
      .Url = fmt::format("{}/v1/accounts:signUp?key={}", _host.Settings[IdentityServer],
                         EscapeUrl(_host.Settings[ApiKey])),
      .Body = R"({"returnSecureToken":true})",
      .Headers = {{"Content-Type", "application/json"}},
  });
  if (co_await call->Done() != HttpOutcome::Success)
    throw std::runtime_error("[FirebaseAuth] Authorization error: " + call->ErrorText());

  const JsonDocument answer(call->Body());
  if (answer.Root().Kind() != JsonKind::Object) throw std::runtime_error("the answer to a sign-up is no JSON object");
  _cachedToken = answer.Root()["idToken"].Text().value_or("");
  const double seconds = SecondsOfUse(answer.Root()["expiresIn"]);
  _expirationTime = DateTime::UtcNow().AddSeconds(seconds);
  const DateTime local = DateTime::Now().AddSeconds(seconds);
  Log::Info("[FirebaseAuth] new token received, expirationTime: {:04}-{:02}-{:02} {:02}:{:02}:{:02}", local.Year(),
            local.Month(), local.Day(), local.Hour(), local.Minute(), local.Second());
  co_return _cachedToken;
}
