#include "game/mechanics/powers/relics/bull_xiphos.hpp"

#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(UM_BullXiphos_OnTheHorns);

bool UM_BullXiphos_OnTheHorns::IsWindingUpAt(Ref<AI> enemy, const Player& player) {
  const auto finder = enemy ? enemy->TargetFinder() : nullptr;
  return finder && finder->Hunts(&player.Object()) && PlayerParry::IsStriking(*enemy);
}

bool UM_BullXiphos_OnTheHorns::IsLightHit(const Ptr<PlayerAttackStart>& attack, Ref<SceneObject> damager) {
  return attack && IsLightAttack(attack->Kind) && damager && damager->Find<MeleeWeapon>();
}

bool UM_BullXiphos_OnTheHorns::AppliesTo(const DamageBonusHit& hit) const {
  return IsLightHit(hit.Tracker.PlayingAttack(), hit.Args.Damager) && Applies(hit.Tracker, hit.Enemy);
}
