// An enemy's grip on one character: it poses him, may pin him down, and lets him go again.
#pragma once
#include <optional>

#include "engine/core/function_ref.hpp"
#include "game/animation/animation_data.hpp"
#include "game/combat/character/character_base.hpp"

class MeleeAttacker;

// A member of the state that grabs: `VictimHold _hold{this};`. A routine ends with its owner, so the one that takes a
// victim has `Finally free{[&] { _hold.Release(…); }};`. Each hold is its own key: two may pin the same victim.
class VictimHold : public Entity {
 public:
  using Entity::Entity;
  enum class Landing { OnFeet, KnockedDown };  // only the hero can be knocked down

  struct Search {
    std::optional<LayerMask> Layers;            // else those that the attacker strikes
    FunctionRef<bool(CharacterBase&)> Accepts;  // else anybody
    bool StopsForAMoment = false;               // as after a hit, if somebody is found
  };
  // The first whom no wall shields. It hurts nobody.
  static Ref<CharacterBase> FindVictim(MeleeAttacker& reach, const Search& search);

  Ref<CharacterBase> Victim() const { return _victim; }
  bool Take(CharacterBase& victim, const AnimationData& pose);  // he is held even if the pose is refused: false
  void Pin();                                                   // neither he nor his animations move him
  Vec3 RoomTowards(Vec3 position) const;     // how far his body gets on the way there, before he is pinned
  void PlaceAt(Vec3 position, Vec3 facing);  // or as near as that
  void Release(Landing landing);  // nothing if nobody is held

 private:
  void SetPinned(CharacterBase& victim, bool isPinned);

  Ref<CharacterBase> _victim;
  Name _pose;  // none if he refused it
};
