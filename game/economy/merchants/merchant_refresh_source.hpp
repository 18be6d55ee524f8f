// Something that is renewed after some time, or at once for an ad: what a merchant sells, buys or asks for.
#pragma once
#include <string_view>

#include "engine/core/date_time.hpp"

struct DailyCounter;

class IMerchantRefreshSource {
 public:
  virtual TimeSpan TimeUntilUpdate() const = 0;  // not above zero once it is due
  virtual DailyCounter& Refreshes() const = 0;   // today's refreshes for ads
  virtual std::string_view AnalyticsName() const = 0;
  virtual void ForceRefresh() = 0;

 protected:
  ~IMerchantRefreshSource() = default;
};
