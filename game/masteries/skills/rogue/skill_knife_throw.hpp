// The hero throws the dagger that he holds. With a dagger in each hand, he throws them in turn.
#pragma once
#include "game/combat/damage/damage_pair.hpp"
#include "game/player/skills/player_skill_base.hpp"

class Projectile;
class RogueMastery_KnifeThrow;
struct WeaponInTurn;

class Skill_KnifeThrow : public PlayerSkillBase {
 public:
  static constexpr Name NoDaggerKey = "Rogue-KnifeThrow-NoDagger-Validation";

  // The dagger's damages, with `bonus` more piercing damage.
  static std::vector<DamagePair> DamageOf(std::vector<DamagePair> damages, float bonus);

  void OnFirstFrame() override;

 protected:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;

 private:
  Task<> LoadKnife();
  Task<> Use(Ref<Player> player, Callback<void()> onSuccess);
  void Throw(Player& player, const RogueMastery_KnifeThrow& node, const WeaponInTurn& dagger) const;

  Ptr<Template> _knife;
  int _throws = 0;
};
