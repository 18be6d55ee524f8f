// Tags that an attacker adds to his hit: `pool.TakeDamage(5, this, {DamageType::Strike, UnblockableTag{}})`.
#pragma once
#include "game/combat/health/health_base.hpp"

struct HeadShotTag {};     // only the helmet counts as armour, and nothing if the hit has no DamageType
struct FatalAttackTag {};  // ripostes and executions: can't be blocked, and only a fifth of the armour counts
struct UnblockableTag {};
struct UnparriableTag {};
struct ThornsTag {};        // sent back by thorns: isn't sent back again, and doesn't count as a blow of the wearer
struct LethalHitTag {};     // kills a character, whatever damage the handlers leave
struct FlinchHitTag {};     // only there to make an enemy flinch: shows no number
struct FallBackwardTag {};  // the victim falls backwards if the attack has LaunchBack
struct QuietHitTag {};      // an unaware victim alerts nobody
struct FallDamageTag {};

// The base of tags whose hit knocks the hero down, or shakes his guard: `struct HeavyStrike : Shared, IHeavyStrike {};`
class IHeavyStrike {
 public:
  virtual ~IHeavyStrike() = default;
};

// The damage of an effect that lasts.
enum class TickDamageType : uint8_t { Impose, Dot };  // Impose: when it is applied; Dot: each tick

struct LethalForTag {  // a hit that hurts `Victim` kills it; others take the normal damage of the blow
  Ref<HealthBase> Victim;

  static bool IsLethalFor(const DamageValidationEventArgs& args);
  static bool Raises(const DamageValidationEventArgs& args) { return args.ModifiedDamage >= 1 && IsLethalFor(args); }
};

struct FixedDamageTag {  // the final damage to a character, whatever the handlers made of it
  int Damage = 0;

  static int FinalDamageOf(const DamageValidationEventArgs& args);
  static void Limit(DamageValidationEventArgs& args, int max);  // caps a hit, even one of fixed damage
};

struct FinisherStageTag {  // one blow of a finisher
  int HealthLeft = -1;     // if it isn't negative, a hit that hurts lowers the health to this
  float Share = 1;
  bool SparesLife = false, HidesNumber = false;

  int DamageTo(int damage, int health) const;
};

struct OwnDamageNumberTag {  // `Source` shows the damage number itself
  Ref<const Entity> Source;
};

struct DamageCause {  // the character or trap that is credited, whatever object dealt the damage
  Ref<SceneObject> Root;
};

// The damage before armour and resists, remembered for the handlers after them.
struct UMSickleDamageMemory {
  int PreResistDamage = 0;
};
struct UMScorpionSpearPierceDamageMemory {
  int PreResistDamage = 0;
};
