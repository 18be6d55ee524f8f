// The words that pop up when a power takes effect, without flooding the screen.
#pragma once
#include "engine/core/tags.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/core/source_key.hpp"
#include "game/mechanics/attack_gate.hpp"

class Player;

// A mechanic creates one and adds it to the HitData of attacks that it changes, so that it recognises their hits later.
class MechanicWordTag : public Shared {};

// A component of the hero. In each of his attacks, a source shows only one word over the same target, and another after
// a second if the attack takes longer.
class MechanicWords : public Component {
 public:
  static constexpr Name Table = "Master";  // of the texts
  static constexpr Color Gold{1, 0.8f, 0.35f, 1};
  static constexpr double Interval = 1;

  // Shows the word over the target. In one attack it is shown once over each enemy or, if `perEnemy` is false, only
  // over the first. Returns whether it was shown.
  static bool TryShow(const Player& player, SourceKey source, Ref<HealthBase> target, Name key, Color color = Gold,
                      bool perEnemy = true);
  static bool TryShowOnHero(const Player& player, SourceKey source, Name key, Color color = Gold);

  static bool Carries(const Tags& hit, Ref<const MechanicWordTag> tag);  // whether it has this very tag
  static Ref<Player> TryGetPlayer(const Weapon::HitArgs& hit);  // the hero if his melee weapon did damage, else null

  void OnCreated() override;

 private:
  using Key = std::pair<SourceKey, Ref<HealthBase>>;
  AttackGate<Key> _gate;
  int _attack = 0;
};
