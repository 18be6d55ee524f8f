// The scaled linothorax: a strike that would throw the hero down breaks off a scale instead.
#include "game/audio/audio_effect.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/mechanics/effects/body_middle.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"

namespace {
class UM_LinothoraxScales_ShedScale : public HoplitePower<class ShedScaleTracker> {
 public:
  static constexpr Name TooltipKey = "linothorax-scales-shed-scale", PopupKey = "linothorax-scales-shed-scale-popup";

  float Cooldown = 30;
  Color Pip{0.85f, 0.6f, 0.3f, 1}, PopupColor{0.85f, 0.6f, 0.3f, 1};
  AssetRef<Template> ShedVfx;
  float ShedVfxLifetime = 5;
  AssetRef<AudioEffect> ShedSfx;

  bool CanStackThisEffects() const override { return true; }
  bool HasReadyPip() const override { return true; }
  std::optional<Color> PipColor() const override { return Pip; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, NumberText(Cooldown, "0.#"))};
  }
  void Describe(Fields& f) override {
    f("cooldown", Cooldown);
    f("pipColor", Pip);
    f("popupColor", PopupColor);
    f("shedVfx", ShedVfx);
    f("shedVfxLifetime", ShedVfxLifetime);
    f("shedSfx", ShedSfx);
  }
};

class ShedScaleTracker : public HopliteMechanicTrackerOf<UM_LinothoraxScales_ShedScale> {
  void Begin() override { Player().HeavyStrikeKnockdownGuards.Set(this, &ShedScaleTracker::TryShed); }

  bool TryShed(const DamageTakenEventArgs&) {
    MechanicCooldowns& cooldowns = Player().UniqueMechanics().Cooldowns;
    if (cooldowns.IsActive(&Data())) return false;
    cooldowns.Start(&Data(), Data().Cooldown);

    const Vec3 place = MiddleOf(Player());
    DamagePopup::SpawnWord(Player().Health(), Data().Text(Data().PopupKey), Data().PopupColor);
    MinotaurMechanicFx::PlaySfx(Data().ShedSfx, place);
    MinotaurMechanicFx::SpawnVfx(Data().ShedVfx, {place}, Data().ShedVfxLifetime);
    return true;
  }
};
}  // namespace
REGISTER_TYPE(UM_LinothoraxScales_ShedScale);
