// An enemy's grip on one character: it poses him, may pin him down, and lets him go again.
#pragma once
#include <optional>

#include "engine/core/function_ref.hpp"
#include "game/animation/animation_data.hpp"
#include "game/combat/character/character_base.hpp"

class MeleeAttacker;

// Make it a member of the state that grabs: `VictimHold _hold{this};`. The coroutine that calls Take() may be cancelled
// during a wait, so it needs `Finally free{[&] { _hold.Release(…); }};`. Two holds may pin the same victim: he can move
// when both have released him.
class VictimHold : public Entity {
 public:
  using Entity::Entity;
  enum class Landing { OnFeet, KnockedDown };  // only the hero can be knocked down

  struct Search {
    std::optional<LayerMask> Layers;            // if not set, those that the attacker strikes
    FunctionRef<bool(CharacterBase&)> Accepts;  // if not set, anybody
    bool StopsForAMoment = false;               // whether the attacker pauses, as after a hit, if somebody is found
  };
  // Returns the first character in reach that no wall shields, or null. Hurts nobody.
  static Ref<CharacterBase> FindVictim(MeleeAttacker& reach, const Search& search);

  Ref<CharacterBase> Victim() const { return _victim; }
  bool Take(CharacterBase& victim, const AnimationData& pose);  // false if he can't take the pose; he is held anyway
  void Pin();                                                   // neither he nor his animations move him
  Vec3 RoomTowards(Vec3 position) const;     // the place that his body reaches on the way there; call it before Pin
  void PlaceAt(Vec3 position, Vec3 facing);  // or as near to it as his body gets; call it before Pin, too
  void Release(Landing landing);             // does nothing if nobody is held

 private:
  void SetPinned(CharacterBase& victim, bool isPinned);

  Ref<CharacterBase> _victim;
  Name _pose;  // empty if he couldn't take it
};
