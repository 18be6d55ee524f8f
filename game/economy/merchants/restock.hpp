// The rule by which stocks are renewed: at the first look at them after their period is over.
#pragma once
#include "engine/core/date_time.hpp"
#include "engine/core/guid.hpp"

struct MerchantState;

namespace Restock {
DateTime NextAt(const Guid& seller, TimeSpan period);  // Utc
// What the save knows of a seller's present stock. A new one has another seed, and nothing of it was bought.
MerchantState& IfDue(const Guid& seller, TimeSpan period);
}  // namespace Restock
