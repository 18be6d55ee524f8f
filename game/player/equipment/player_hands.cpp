/*
 * Answers questions about the weapons in both hands, where an empty hand never makes an answer
 * true.
 */
#include "game/player/equipment/player_hands.hpp"

bool PlayerHands::IsUpHand() const { return Right && Right->IsUpHand(); }
// The weapon's type isn't enough; it must also be held with both hands now.
bool PlayerHands::IsLightTwoHanded() const { return Right && Right->IsLightTwoHanded() && RightHeldTwoHanded; }
// Either hand will do, as a bow is held in the left.
bool PlayerHands::IsRanged() const { return (Right && Right->IsRanged()) || (Left && Left->IsRanged()); }

std::vector<PlayerHands::HeldWeapon> PlayerHands::Held() const {
  std::vector<HeldWeapon> held;
  if (Right) held.push_back({Right, WeaponData::Hand::Right});
  if (Left) held.push_back({Left, WeaponData::Hand::Left});
  return held;
}

std::string PlayerHands::ToString() const {
  auto name = [](Ref<WeaponData> weapon) { return weapon ? weapon->AssetName() : "empty"; };
  return name(Right) + " + " + name(Left);
}
