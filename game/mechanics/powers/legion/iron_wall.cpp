// The iron wall: a blow that would break the hero's guard doesn't, and for a moment no other blow can.
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/powers/shields/shield_tracker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/rendering/figure_glow.hpp"

namespace {
class UM_Scutum_IronWall : public HoplitePower<class IronWallTracker> {
 public:
  static constexpr Name TooltipKey = "legion-iron-wall", PopupKey = "legion-iron-wall-popup";

  float Cooldown = 20, HoldWindow = 2;
  Color PopupColor{0.7f, 0.8f, 0.9f, 1};
  bool GlowWhileHolding = true;
  AssetRef<AudioEffect> Sfx;
  Ptr<Template> Vfx;
  float VfxLifetime = 3;

  bool CanStackThisEffects() const override { return true; }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, NumberText(Cooldown, "0.#"), NumberText(HoldWindow, "0.#"))};
  }
  void Describe(Fields& f) override {
    f("cooldown", Cooldown);
    f("holdWindow", HoldWindow);
    f("popupColor", PopupColor);
    f("glowWhileHolding", GlowWhileHolding);
    f("sfx", Sfx);
    f("vfx", Vfx);
    f("vfxLifetime", VfxLifetime);
  }
};

class IronWallTracker : public ShieldTracker<UM_Scutum_IronWall> {
 public:
  void OnFrame() override {
    if (_glow.IsShown() && (Time::Now() >= _holdUntil || !IsWielded())) _glow.Hide();
  }

 private:
  void Begin() override {
    Blocker().ZeroStaminaGuards.Set(this, &IronWallTracker::Holds);
    OnEnd([this] { _glow.Hide(); });
  }

  bool Holds(const ZeroStaminaBlock& block) {
    if (!IsCarriedBy(block.Shield) || block.Shield != ShieldInHand()) return false;
    if (Time::Now() < _holdUntil) return true;
    MechanicCooldowns& cooldowns = Player().UniqueMechanics().Cooldowns;
    if (block.IsProjectile || cooldowns.IsActive(&Data())) return false;
    _holdUntil = Time::Now() + Data().HoldWindow;
    cooldowns.Start(&Data(), Data().Cooldown);
    ShowHold();
    return true;
  }

  void ShowHold() {
    const Ref<Equipment> shield = Blocker().ActiveShieldSlot()->Instance();
    const Vec3 place = shield ? shield->Tf().Position() : Tf().Position() + Vec3::Up;
    DamagePopup::SpawnWord(Player().Health(), Data().Text(Data().PopupKey), Data().PopupColor);
    MinotaurMechanicFx::PlaySfx(Data().Sfx, place);
    Effects::Play(Data().Vfx, {place, Tf().Rotation()}, Data().VfxLifetime, shield ? &shield->Tf() : nullptr);
    if (Data().GlowWhileHolding && shield) _glow.Show(shield->Object());
  }

  double _holdUntil = -Infinity;
  FigureGlow _glow{RevealGlowFeature::Kind::Aristeia};
};
}  // namespace
REGISTER_TYPE(UM_Scutum_IronWall);
