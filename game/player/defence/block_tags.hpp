// What a guard adds to a hit, for those who hear of it afterwards: `hit.CustomData.Has<AttackBlockedEventTag>()`.
#pragma once

struct AttackBlockedEventTag {};       // anything but a projectile
struct ProjectileBlockedEventTag {};   // also one that merely struck a shield
struct AttackBlockedWithShieldTag {};  // beside one of the two
struct ProjectileStoppedTag {};        // by a mechanic, with or without a shield
struct AttackParriedEventTag {};
