// Reports about valuable gear: each piece as it comes, and once a day what the hero owns. Sending never throws.
#pragma once
#include <string_view>

class IInventoryItem;
class ItemData;

namespace ItemSourceAnalytics {
inline constexpr int TrackedStars = 5;
inline constexpr std::string_view SnapshotDayKey = "GearOwnedDay_";

void Received(const IInventoryItem& item);
void SendDailySnapshot();

bool IsTracked(const ItemData* data);
std::string_view StyleName(const ItemData* data);  // "legendary", "mythic", "unique", "star5", or empty
int Stars(const ItemData* data);
int HeroLevel();
}  // namespace ItemSourceAnalytics
