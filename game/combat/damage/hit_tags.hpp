// What an attacker says about his hit: `pool.TakeDamage(5, this, {DamageType::Strike, UnblockableTag{}})`.
#pragma once
#include "game/combat/health/health_base.hpp"

struct HeadShotTag {};     // only the helmet counts as armour
struct FatalAttackTag {};  // ripostes and executions: no block stops it, and armour counts a fifth
struct UnblockableTag {};
struct UnparriableTag {};
struct ThornsTag {};        // sent back by thorns: never answered, and no hit of the victim's own
struct LethalHitTag {};     // kills, whatever the chain left of it
struct FlinchHitTag {};     // only there to make an enemy flinch: shows no number
struct FallBackwardTag {};  // whom it knocks down falls backwards
struct QuietHitTag {};      // an unaware victim alerts nobody
struct FallDamageTag {};

// Of tags whose hit knocks the hero down, or shakes his guard: `struct HeavyStrike : Shared, IHeavyStrike {};`
class IHeavyStrike {
 public:
  virtual ~IHeavyStrike() = default;
};

// The damage of an effect that lasts.
enum class TickDamageType : uint8_t { Impose, Dot };  // once when it is applied; each tick

struct LethalForTag {  // kills this pool, and only hurts others that the same blow meets
  Ref<HealthBase> Victim;

  static bool IsLethalFor(const DamageValidationEventArgs& args);
  static bool Raises(const DamageValidationEventArgs& args) { return args.ModifiedDamage >= 1 && IsLethalFor(args); }
};

struct FixedDamageTag {  // the final damage, whatever the chain made of it
  int Damage = 0;

  static int FinalDamageOf(const DamageValidationEventArgs& args);
  static void Limit(DamageValidationEventArgs& args, int max);  // caps a hit, also one of fixed damage
};

struct FinisherStageTag {  // one blow of a finisher that has several
  int HealthLeft = -1;     // if it isn't negative, just so much is left
  float Share = 1;
  bool SparesLife = false, HidesNumber = false;

  int DamageTo(int damage, int health) const;
};

struct OwnDamageNumberTag {  // whose source shows the number itself
  Ref<const Entity> Source;
};

struct DamageCause {  // who is credited, whatever dealt the damage
  Ref<SceneObject> Root;
};

// The damage before armour and resists, noted for the place after them.
struct UMSickleDamageMemory {
  int PreResistDamage = 0;
};
struct UMScorpionSpearPierceDamageMemory {
  int PreResistDamage = 0;
};
