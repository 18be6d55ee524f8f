// What is renewed in time, or earlier for an ad: a merchant's stock, and what he takes in a day.
#pragma once
#include <string_view>

#include "engine/core/date_time.hpp"

struct DailyCounter;

class IMerchantRefreshSource {
 public:
  virtual TimeSpan TimeUntilUpdate() const = 0;  // not above zero once it is due
  virtual DailyCounter& Refreshes() const = 0;   // for ads
  virtual std::string_view AnalyticsName() const = 0;
  virtual void ForceRefresh() = 0;

 protected:
  ~IMerchantRefreshSource() = default;
};
