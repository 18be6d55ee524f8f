#include "game/mechanics/rings/passive_rings.hpp"

#include "engine/render/material.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UM_GlassSun);
REGISTER_TYPE(UM_MedusaQuiver);
REGISTER_TYPE(UM_Singularity);
REGISTER_TYPE(UM_Shadow);
REGISTER_TYPE(UM_Monolith);

class SisyphusWord : public HopliteMechanicTracker {
  void Begin() override {
    Player().Exhaustion().ExhaustionStarted.Add(this, [this](PlayerExhaustion&) {
      MechanicWords::TryShowOnHero(Player(), &Mechanic(), "ring-sisyphus-popup");
    });
  }
};
REGISTER_TYPE(UM_Sisyphus);

StatLines UM_GlassSun::GetLocalizedStats(Ref<IInventoryItem>) const {
  auto change = [](const LocString& name, float share) {
    return Row({"Master", "n-stat", name, NumberText(share, "+0%;-0%")});
  };
  return {Row({"Master", "ring-glass-sun-short-desc"}),
          change({"Master", "ring-glass-sun-stamina-recovery"}, StaminaRecovery),
          change({"Master", "ring-glass-sun-stamina-usage"}, StaminaUsage),
          change({"Master", "ring-glass-sun-extra-damage"}, ExtraDamage)};
}

void UM_MedusaQuiver::CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const {
  modifications.Add<TotalDexterityModification>(Modification::Plain(AddTotalDexterity));
}

StatLines UM_MedusaQuiver::GetLocalizedStats(Ref<IInventoryItem>) const {
  return {Row({"Mastery", "Hunting-Base.Accuracy"}),
          Line("n-stat", Text("Total Dexterity"), NumberText(AddTotalDexterity, "+0")),
          Line("UM_MedusaQuiver-ExtraArrowPerShot", ExtraArrowPerShot)};
}

float UM_Singularity::CurrentDamageIncreasePercent(const Player& player) const {
  return Lerp(ZeroWeightBonus, RedWeightBonus, player.Stats().TotalMass() / PlayerStats::CaryWeightHeavyRange.MinValue);
}

StatLines UM_Singularity::GetLocalizedStats(Ref<IInventoryItem>) const {
  const float now = Facade::Player ? CurrentDamageIncreasePercent(*Facade::Player) : ZeroWeightBonus;
  return {Row({"Master", "ignores-strength-for-weight"}),
          Row({"Master", "less-weight-more-damage", NumberText(ZeroWeightBonus, "0%"), NumberText(RedWeightBonus, "0%"),
               NumberText(now, "+0.#%;-0.#%")})};
}

StatLines UM_Sisyphus::GetLocalizedStats(Ref<IInventoryItem>) const {
  return {Row({"Master", "ring-sisyphus-exhaustion-no-slowdown"})};
}

void UM_Shadow::Initialize(SceneObject& owner) {  // loads these assets before the first dash needs them
  DashStartSfx.LoadSafe(&owner).Detach();
  DashEndSfx.LoadSafe(&owner).Detach();
  DashMaterial.LoadSafe(&owner).Detach();
}

StatLines UM_Shadow::GetLocalizedStats(Ref<IInventoryItem>) const { return {Row({"Master", "ring-shadow-dash"})}; }

void UM_Shadow::Describe(Fields& f) {
  f("dashStartSfx", DashStartSfx);
  f("dashEndSfx", DashEndSfx);
  f("dashMaterial", DashMaterial);
}

void UM_Monolith::SaySoftLanding(Player& player) {
  if (const auto ring = player.UniqueMechanics().TryGet<UM_Monolith>())
    MechanicWords::TryShowOnHero(player, ring, "ring-monolith-popup");
}

StatLines UM_Monolith::GetLocalizedStats(Ref<IInventoryItem>) const {
  return {Row({"Master", "weight-red-zone"}), Row({"Master", "no-fall-damage"})};
}
