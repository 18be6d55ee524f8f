// What a guard adds to a hit, for code that handles it afterwards: `hit.CustomData.Has<AttackBlockedEventTag>()`.
#pragma once

struct AttackBlockedEventTag {};       // a blow, or a projectile that an enemy's shield blocks
struct ProjectileBlockedEventTag {};   // any other projectile, even one that merely struck a shield
struct AttackBlockedWithShieldTag {};  // in addition to one of the two above
struct ProjectileStoppedTag {};        // by a mechanic, with or without a shield
struct AttackParriedEventTag {};
