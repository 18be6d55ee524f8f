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
  // With these it can move, but not strike back.
  Blinded = 64,
  Unaware = 128,  // of anybody to fight
  StanceBroken = 256,
  GuardBroken = 512,
  BlockStunned = 1024,
  // And here it stands still again, or reels from a blow while it fights the hero.
  TimeStopped = 2048,
  Reeling = 4096,
};
constexpr Helpless operator|(Helpless a, Helpless b) { return Helpless(uint32_t(a) | uint32_t(b)); }
constexpr Helpless operator&(Helpless a, Helpless b) { return Helpless(uint32_t(a) & uint32_t(b)); }
constexpr Helpless Without(Helpless all, Helpless some) { return Helpless(uint32_t(all) & ~uint32_t(some)); }
constexpr bool Has(Helpless all, Helpless some) { return (all & some) != Helpless::None; }

namespace EnemyHelplessness {
Helpless CannotMoveOf(Ref<AI> enemy);
inline bool CannotMove(Ref<AI> enemy) { return CannotMoveOf(enemy) != Helpless::None; }

// One that is led home by its leash is neither blind nor reeling. It counts as reeling for so many seconds longer.
Helpless CannotAnswerOf(Ref<const Player> player, Ref<AI> enemy, Ref<const IStanceBreaker> parry = nullptr,
                        double reelRecovery = 0);
inline bool CannotAnswer(Ref<const Player> player, Ref<AI> enemy, Ref<const IStanceBreaker> parry = nullptr) {
  return CannotAnswerOf(player, enemy, parry) != Helpless::None;
}
bool IsPlaying(Ref<AI> enemy, Name state);  // or fading into it
}  // namespace EnemyHelplessness

// Lets a power strike once at each helplessness, and again only after that one has ended and come back.
class HelplessMemory {
 public:
  using States = Callback<Helpless(AI&)>;

  bool TrySpend(Ref<AI> enemy, Helpless now);  // false if all of these are spent
  void Observe(Ref<AI> enemy, Helpless now);   // what has ended is fresh again
  void ObserveAll(const States& statesOf);     // to be called in every frame
  Helpless SpentOf(Ref<AI> enemy) const;
  Helpless FreshOf(Ref<AI> enemy, Helpless now) const { return Without(now, SpentOf(enemy)); }
  int Count() const { return _spent.Count(); }
  void Clear() { _spent.Clear(); }

 private:
  Table<Ref<AI>, Helpless> _spent;
};
