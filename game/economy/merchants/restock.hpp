// Renews a seller's stock when it is first used after its period is over.
#pragma once
#include "engine/core/date_time.hpp"
#include "engine/core/guid.hpp"

struct MerchantState;

namespace Restock {
DateTime NextAt(const Guid& seller, TimeSpan period);  // Utc
// Returns the save's record of a seller's stock. If its period is over, the stock is renewed first: with another seed,
// and nothing of it bought.
MerchantState& IfDue(const Guid& seller, TimeSpan period);

// No stock is renewed while a Hold exists: the player is watching an ad that pays for something in it.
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
