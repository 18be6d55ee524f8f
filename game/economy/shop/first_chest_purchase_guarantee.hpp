// The first paid opening of some chests has a piece of a certain tier at least: once for all heroes together.
#pragma once
#include "engine/core/ref.hpp"

class DonateChestData;
class ItemStyle;

namespace FirstChestPurchaseGuarantee {
bool IsDue(const DonateChestData& chest);
Ref<ItemStyle> Take(const DonateChestData& chest);  // the tier, which isn't due again; none if there is nothing due
bool WasOpenedOnAnyHero(const DonateChestData& chest);
}  // namespace FirstChestPurchaseGuarantee
