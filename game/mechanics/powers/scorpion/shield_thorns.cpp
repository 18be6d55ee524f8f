#include "game/mechanics/powers/scorpion/shield_thorns.hpp"
#include "engine/localisation/upper_case.hpp"

#include "game/combat/weapons/weapon_data.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/player/defence/player_blocker.hpp"

class PoisonWard : public HopliteMechanicTracker {
  void Begin() override { Player().Blocker().PoisonStops.Add(this, &PoisonWard::StopsPoison); }

  // Returns true while the shield is up, and until the frame after its last block: a blow's poison follows its damage.
  bool StopsPoison() const {
    const PlayerBlocker& blocker = Player().Blocker();
    const bool hasJustBlocked = blocker.LastShieldBlockFrame && Time::Frame() - *blocker.LastShieldBlockFrame <= 1;
    if (hasJustBlocked && UM_ScorpionHeavy_ShieldThorns::IsOn(blocker.LastBlockingShield)) return true;
    return blocker.IsBlocking() && UM_ScorpionHeavy_ShieldThorns::IsOn(blocker.HeldShield());
  }
};
REGISTER_TYPE(UM_ScorpionHeavy_ShieldThorns);

bool UM_ScorpionHeavy_ShieldThorns::IsOn(Ref<const WeaponData> shield) {
  return shield && shield->IsShield() && std::ranges::any_of(shield->UniqueMechanics(), [](const auto& mechanic) {
           return As<UM_ScorpionHeavy_ShieldThorns>(mechanic.Get()) != nullptr;
         });
}

float UM_ScorpionHeavy_ShieldThorns::BlockedShare(const WeaponData& shield) const {
  auto isThis = [this](const auto& mechanic) { return mechanic.Get() == this; };
  return BlockedShareOfOne * float(std::ranges::count_if(shield.UniqueMechanics(), isThis));
}

void UM_ScorpionHeavy_ShieldThorns::CollectElements(std::vector<DamageType>& elements) const {
  elements.push_back(DamageType::Poison);
}

StatLines UM_ScorpionHeavy_ShieldThorns::GetLocalizedStats(Ref<IInventoryItem>) const {
  return {Line("ShieldThornsMechanicsDesc", WithinSentence(KindOfDamage(DamageType::Pierce))),
          Line("ShieldThornsBlockedShare", NumberText(BlockedShareOfOne, "0%")),
          Line("ShieldPoisonBlockMechanicsDesc", WithinSentence(KindOfDamage(DamageType::Poison)))};
}
