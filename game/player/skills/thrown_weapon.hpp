// What all throws of a weapon in hand share. The weapon stays the hero's: it is hidden for a moment, while a copy of it
// flies and hits in its name.
//
//   Projectile& knife = ThrownWeapon::Make(hero, *held, *_projectileTemplate);
//   knife.CustomDamageData.Add(QuietHitTag{});
//   ThrownWeapon::Launch(hero, *held, knife, ThrownWeapon::Aim(hero, held->Weapon->Tf()) * speed, pointBlankDistance);
//   ThrownWeapon::Hide(held->Slot, 0.5f).Detach();
#pragma once
#include "engine/math/pose.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/skills/weapon_in_turn.hpp"

class ITransitionResult;
class Projectile;

namespace ThrownWeapon {
bool CanLetGo(const Player& hero, const WeaponInTurn& held);  // he lives, and holds it still

// The moment in which the state lets go of the weapon. States that are blows have only a "hit", which serves as well.
Task<bool> WaitForRelease(Entity& thrower, Ptr<ITransitionResult> state, Name release = "throw", Name orElse = "hit");

// To his target, else to where the mouse points.
void TurnToAim(Player& hero, PlayerMover::AimingMode mode = PlayerMover::AimingMode::ThreeD);
Vec3 Aim(Player& hero, const Transform& from);  // at his target, else at where the mouse points, else ahead

// A copy of the projectile that has the weapon's damage and, below its child "fx", its looks. Each hit counts as one of
// the weapon and wears it, twice as much if nothing living was struck. Unless told otherwise it starts at the weapon.
Projectile& Make(Player& hero, const WeaponInTurn& held, const Projectile& projectile, std::optional<Pose> from = {});

// What the projectile would fall on its way to the target is added to the velocity. If the target is nearer to the hand
// than `pointBlank`, it is hit at once: the throw might start behind its skin.
void Launch(Player& hero, const WeaponInTurn& held, Projectile& projectile, Vec3 velocity, float pointBlank);

Task<> Hide(Ref<PlayerEquipmentSlot> slot, float seconds);
}  // namespace ThrownWeapon
