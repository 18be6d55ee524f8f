// Which weapons go together: two of one family, one in each hand, are a pair.
#pragma once

class WeaponData;
struct PlayerHands;

enum class DualStanceFamily { None, Blades, Blunt, Spears, Shields };

DualStanceFamily DualStanceFamilyOf(const WeaponData* weapon);
bool IsDualStancePair(const PlayerHands& hands);
