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
bool CanLetGo(const Player& hero, const WeaponInTurn& held);  // he lives, and still holds the weapon

// Waits until the animation releases the weapon: at its event `release` or at `orElse`, whichever comes first. Returns
// false if the animation ends without either.
Task<bool> WaitForRelease(Entity& thrower, Ptr<ITransitionResult> state, Name release = "throw", Name orElse = "hit");

// Turns the hero to his target, or else to where the mouse points.
void TurnToAim(Player& hero, PlayerMover::AimingMode mode = PlayerMover::AimingMode::ThreeD);
// Returns the direction to his target, to the mouse's point, or ahead. Without a target it turns him to the mouse, too.
Vec3 Aim(Player& hero, const Transform& from);

// Returns a copy of the projectile that has the weapon's physical damage and, below its child "fx", the weapon's looks.
// Each hit counts as a hit of the weapon and wears it, twice as much if what it struck has no hit points. By default
// the copy starts at the weapon.
Projectile& Make(Player& hero, const WeaponInTurn& held, const Projectile& projectile, std::optional<Pose> from = {});

// Adds the upward velocity that makes up for the projectile's fall on its way to the target. A target nearer to the
// weapon than `pointBlank` is hit at once, since the projectile might start inside it. Without a target, the throw is
// turned towards the first thing straight ahead of the hero.
void Launch(Player& hero, const WeaponInTurn& held, Projectile& projectile, Vec3 velocity, float pointBlank);

Task<> Hide(Ref<PlayerEquipmentSlot> slot, float seconds);
}  // namespace ThrownWeapon
