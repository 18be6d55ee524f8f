// The rule by which stocks are renewed: at the first look at them after their period is over.
#pragma once
#include "engine/core/date_time.hpp"
#include "engine/core/guid.hpp"

struct MerchantState;

namespace Restock {
DateTime NextAt(const Guid& seller, TimeSpan period);  // Utc
// What the save knows of a seller's present stock. A new one has another seed, and nothing of it was bought.
MerchantState& IfDue(const Guid& seller, TimeSpan period);

// While one lives no stock is renewed: the player watches an ad that pays for something of it.
class Hold {
 public:
  Hold() { ++_count; }
  ~Hold() { --_count; }
  Hold(const Hold&) = delete;
  Hold& operator=(const Hold&) = delete;
  static bool Any() { return _count > 0; }

 private:
  static inline int _count = 0;
};
}  // namespace Restock
