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

// By which a mechanic knows its own hits again: it makes one and adds it to their data.
class MechanicWordTag : public Shared {};

// On the hero. A word of one source shows once in each of his attacks, and again after a second if that takes longer.
class MechanicWords : public Component {
 public:
  static constexpr Name Table = "Master";  // of the texts
  static constexpr Color Gold{1, 0.8f, 0.35f, 1};
  static constexpr double Interval = 1;

  // Over the target: once for each, or only over the first. Whether it was shown.
  static bool TryShow(const Player& player, SourceKey source, Ref<HealthBase> target, Name key, Color color = Gold,
                      bool perEnemy = true);
  static bool TryShowOnHero(const Player& player, SourceKey source, Name key, Color color = Gold);

  static bool Carries(const Tags& hit, Ref<const MechanicWordTag> tag);  // this very one
  static Ref<Player> TryGetPlayer(const Weapon::HitArgs& hit);  // who dealt it, if it hurt and that was the hero

  void OnCreated() override;

 private:
  using Key = std::pair<SourceKey, Ref<HealthBase>>;
  AttackGate<Key> _gate;
  int _attack = 0;
};
