// Why an enemy can't move, or can't answer a blow: for powers that punish the helpless.
#pragma once
#include "game/enemies/framework/ai.hpp"
#include "game/mechanics/enemies/stance_breaker.hpp"

class Player;

enum class Helpless : uint32_t {
  None = 0,
  Petrified = 1,
  Frozen = 2,
  Terrified = 4,
  Rooted = 8,
  Lying = 16,
  Standing = 32,  // held where it stands
  // In the following states the enemy can't strike back. CannotMoveOf() leaves them out, except TimeStopped.
  Blinded = 64,
  Unaware = 128,  // of anybody to fight
  StanceBroken = 256,
  GuardBroken = 512,
  BlockStunned = 1024,
  TimeStopped = 2048,
  Reeling = 4096,  // from a blow, while it fights the hero
};
constexpr Helpless operator|(Helpless a, Helpless b) { return Helpless(uint32_t(a) | uint32_t(b)); }
constexpr Helpless operator&(Helpless a, Helpless b) { return Helpless(uint32_t(a) & uint32_t(b)); }
constexpr Helpless Without(Helpless all, Helpless some) { return Helpless(uint32_t(all) & ~uint32_t(some)); }
constexpr bool Has(Helpless all, Helpless some) { return (all & some) != Helpless::None; }

namespace EnemyHelplessness {
Helpless CannotMoveOf(Ref<AI> enemy);
inline bool CannotMove(Ref<AI> enemy) { return CannotMoveOf(enemy) != Helpless::None; }

// An enemy that its leash leads home counts neither as blind nor as reeling. An enemy that fights the hero counts as
// reeling until `reelRecovery` seconds after it has reeled.
Helpless CannotAnswerOf(Ref<const Player> player, Ref<AI> enemy, Ref<const IStanceBreaker> parry = nullptr,
                        double reelRecovery = 0);
inline bool CannotAnswer(Ref<const Player> player, Ref<AI> enemy, Ref<const IStanceBreaker> parry = nullptr) {
  return CannotAnswerOf(player, enemy, parry) != Helpless::None;
}
bool IsPlaying(Ref<AI> enemy, Name state);  // also true while it fades into the state
}  // namespace EnemyHelplessness

// Lets a power take effect only once for each kind of helplessness, until that kind has ended and begins again.
class HelplessMemory {
 public:
  using States = Callback<Helpless(AI&)>;

  bool TrySpend(Ref<AI> enemy, Helpless now);  // false if all kinds in `now` are already spent
  void Observe(Ref<AI> enemy, Helpless now);   // kinds that have ended can be spent again
  void ObserveAll(const States& statesOf);     // to be called several times a second
  Helpless SpentOf(Ref<AI> enemy) const;
  Helpless FreshOf(Ref<AI> enemy, Helpless now) const { return Without(now, SpentOf(enemy)); }
  int Count() const { return _spent.Count(); }
  void Clear() { _spent.Clear(); }

 private:
  Table<Ref<AI>, Helpless> _spent;
};
