// What becomes of a batch after the server's answer.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace BigQueryAnalytics {
enum class Delivery : uint8_t { Sent, Rejected, Retry };

namespace DeliveryRules {
constexpr Delivery Classify(int64_t status) {  // 0: no answer
  constexpr int64_t Timeout = 408, TooManyRequests = 429;
  if (status >= 200 && status < 300) return Delivery::Sent;
  const bool isOurFault = status >= 400 && status < 500 && status != Timeout && status != TooManyRequests;
  return isOurFault ? Delivery::Rejected : Delivery::Retry;
}

inline double RetryDelaySeconds(int failures) {  // in a row
  constexpr double First = 30, Longest = 900;
  return std::min(std::ldexp(First, std::max(failures - 1, 0)), Longest);
}
}  // namespace DeliveryRules
}  // namespace BigQueryAnalytics
