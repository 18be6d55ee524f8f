// Torn Wound: its cuts make enemies bleed, whether the hero has learned that or not.
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/masteries/moves/wounds/player_bleed.hpp"
#include "game/masteries/rogue/bleed_node.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
class UM_BeakedBlades_TornWound : public WeaponPower<class TornWoundTracker> {
 public:
  static constexpr Name TooltipKey = "beaked-torn-wound";

  int BleedLevel = 3;  // unless the hero has learned a higher level

  float WoundShare() const {
    const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
    const Ptr<RogueMastery_Bleed> node = rogue ? rogue->Bleed : nullptr;
    return node ? node->WoundShareAt(PlayerBleed::LevelOf(node, BleedLevel)) : 0;
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Percent(WoundShare()))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("bleedLevel", BleedLevel);
  }
};

class TornWoundTracker : public PairWeaponTrackerOf<UM_BeakedBlades_TornWound> {
  void Begin() override {
    if (const auto bleed = Player().Find<PlayerBleed>())
      Enter(bleed->ItemCutLevels, this, {this, &TornWoundTracker::CutLevelOf});
  }
  int CutLevelOf(MeleeWeapon& blade) { return Data().Carries(blade.Data()) ? Data().BleedLevel : 0; }
};
}  // namespace
REGISTER_TYPE(UM_BeakedBlades_TornWound);
