#include "game/services/time/time_function.hpp"

#include <charconv>

#include "engine/data/json_node.hpp"
#include "engine/data/value_ops.hpp"
#include "engine/platform/net/http_client.hpp"
#include "game/core/as_utc.hpp"

namespace {
// Removes an offset such as "+05:30" from the end of the date and returns it. Returns nullopt if the offset is invalid.
std::optional<TimeSpan> TakeOffset(std::string_view& date) {
  const size_t sign = date.find_first_of("+-", std::min(date.find('T'), date.size()));
  if (sign == date.npos) return TimeSpan();
  const std::string_view offset = date.substr(sign);
  int hours = 0, minutes = 0;
  if (offset.size() != 6 || std::from_chars(&offset[1], &offset[3], hours).ptr != &offset[3] || offset[3] != ':' ||
      std::from_chars(&offset[4], offset.end(), minutes).ptr != offset.end())
    return std::nullopt;
  date = date.substr(0, sign);
  return TimeSpan::FromMinutes((offset[0] == '-' ? -1 : 1) * (hours * 60 + minutes));
}

// Returns the date in UTC, or nullopt if the text is invalid. A date without a zone is in this device's local time.
std::optional<DateTime> ParseServerTime(std::string_view text) {
  const size_t length = text.size();
  const auto offset = TakeOffset(text);
  DateTime date;
  if (!offset || !TypeOf<DateTime>().Parse(text, &date)) return std::nullopt;
  if (text.size() < length) return date.WithKind(DateTimeKind::Utc) - *offset;
  return AsUtc(date.Kind() == DateTimeKind::Unspecified ? date.WithKind(DateTimeKind::Local) : date);
}
}  // namespace

FirebaseFunctionsServerDateTimeProvider::FirebaseFunctionsServerDateTimeProvider(Preferences& preferences,
                                                                                 HttpClient& http, std::string address)
    : ServerTimeDateTimeProviderBase(preferences), _http(http), _address(std::move(address)) {
  SynchronizeAsync().Detach();
}

Task<std::optional<DateTime>> FirebaseFunctionsServerDateTimeProvider::GetNetworkTime() {
  const auto call = _http.Start({.Url = _address});
  if (co_await call->Done() != HttpOutcome::Success) throw std::runtime_error(call->ErrorText());
  const JsonDocument answer(call->Body());
  co_return ParseServerTime(answer.Root()["serverTime"].Text().value_or(""));
}
