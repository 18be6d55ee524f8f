// The first paid opening of some chests has a piece of a certain tier at least: once for all heroes together.
#pragma once
#include "engine/core/ref.hpp"

class DonateChestData;
class ItemStyle;

namespace FirstChestPurchaseGuarantee {
bool IsDue(const DonateChestData& chest);
void SetGiven(const DonateChestData& chest);
bool WasOpenedOnAnyHero(const DonateChestData& chest);
}  // namespace FirstChestPurchaseGuarantee
