// Bull wrestling: throwing an enemy to the ground restores some of the hero's stamina.
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"

namespace {
class UM_Minotaur_BullWrestling : public HoplitePower<class BullWrestlingTracker> {
 public:
  static constexpr Name TooltipKey = "minotaur-bull-wrestling", PopupKey = "minotaur-bull-wrestling-popup";

  float StaminaPerKnockdown = 0.1f;  // share of the maximum stamina
  float FeedbackInterval = 0.5f;     // in seconds
  AssetRef<AudioEffect> Sfx;
  float SfxVolume = 0.5f;
  AssetRef<Template> SteamVfx;
  float SteamVfxLifetime = 4;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(StaminaPerKnockdown))};
  }
  void Describe(Fields& f) override {
    f("staminaPerKnockdown", StaminaPerKnockdown);
    f("feedbackInterval", FeedbackInterval);
    f("sfx", Sfx);
    f("sfxVolume", SfxVolume);
    f("steamVfx", SteamVfx);
    f("steamVfxLifetime", SteamVfxLifetime);
  }
};

class BullWrestlingTracker : public HopliteMechanicTrackerOf<UM_Minotaur_BullWrestling> {
  void Begin() override {
    CharacterBase::S_KnockedDown.Add(this, &BullWrestlingTracker::OnKnockedDown);
    CharacterBase::S_KnockedDownAgain.Add(this, &BullWrestlingTracker::OnKnockedDown);
  }

  void OnKnockedDown(CharacterBase& character, const DamageTakenEventArgs& hit) {
    const Ref<AI> enemy = As<AI>(&character);
    const bool isHisDeed = hit.Owner == &Object() && Player().Health()->IsAlive();
    if (!isHisDeed || !EnemyClass::IsFoe(enemy) || !enemy->Health()->IsAlive()) return;
    Player().Stamina().HealPercents(Data().StaminaPerKnockdown);
    if (Time::Now() - _lastFeedbackAt >= Data().FeedbackInterval) Snort();
  }
  void Snort() {
    _lastFeedbackAt = Time::Now();
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), Data().PopupKey);
    MinotaurMechanicFx::PlaySfx(Data().Sfx, Player().CoinsAttractPoint().Position(), Data().SfxVolume);
    MinotaurMechanicFx::SpawnSkinVfx(Data().SteamVfx, &Player(), Data().SteamVfxLifetime);
  }

  double _lastFeedbackAt = -Infinity;
};
}  // namespace
REGISTER_TYPE(UM_Minotaur_BullWrestling);
