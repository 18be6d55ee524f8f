// The legionary's cheek guards: they keep a blow from stunning the hero, and for a moment no other can stun him.
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
class UM_LegionHelmet_CheekGuards : public HoplitePower<class CheekGuardsTracker> {
 public:
  static constexpr Name TooltipKey = "legion-cheek-guards", PopupKey = "legion-cheek-guards-popup";

  float Cooldown = 25, ImmunityWindow = 2;
  Color PopupColor{0.85f, 0.9f, 1, 1};
  AssetRef<AudioEffect> Sfx;
  AssetRef<Template> Vfx;
  float VfxLifetime = 2;

  bool CanStackThisEffects() const override { return true; }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, NumberText(Cooldown, "0.#"), NumberText(ImmunityWindow, "0.#"))};
  }
  void Describe(Fields& f) override {
    f("cooldown", Cooldown);
    f("immunityWindow", ImmunityWindow);
    f("popupColor", PopupColor);
    f("sfx", Sfx);
    f("vfx", Vfx);
    f("vfxLifetime", VfxLifetime);
  }
};

class CheekGuardsTracker : public HopliteMechanicTrackerOf<UM_LegionHelmet_CheekGuards> {
 public:
  void OnFrame() override {
    if (_isImmune && Time::Now() >= _immuneUntil) EndImmunity();
  }

 private:
  void Begin() override {
    _stun = As<ElementalDotBase>(&Player().Stunable());
    if (!_stun) return;
    _stun->Validate.Add(this, &CheekGuardsTracker::OnStunValidate);
    OnEnd([this] { EndImmunity(); });
  }

  void OnStunValidate(ADot::ValidationArgs& stun) {
    MechanicCooldowns& cooldowns = Player().UniqueMechanics().Cooldowns;
    if (!stun.CanStart || _stun->IsActive() || !Player().Health()->IsAlive() || cooldowns.IsActive(&Data())) return;
    stun.CanStart = false;
    if (const auto buildUp = _stun->ElementalHpBase()) buildUp->Restore();
    cooldowns.Start(&Data(), Data().Cooldown);
    HoldImmunity();
    ShowDeflected();
  }

  void HoldImmunity() {
    _isImmune = true;
    _immuneUntil = Time::Now() + Data().ImmunityWindow;
    _stun->Immunities[this] = {};
  }
  void EndImmunity() {
    _isImmune = false;
    if (_stun) _stun->Immunities.Remove(this);
  }

  void ShowDeflected() const {
    const Vec3 head = HeadPosition();
    DamagePopup::SpawnWord(Player().Health(), Data().Text(Data().PopupKey), Data().PopupColor);
    MinotaurMechanicFx::PlaySfx(Data().Sfx, head);
    MinotaurMechanicFx::SpawnVfx(Data().Vfx, {head, Quat::Identity}, Data().VfxLifetime);
  }
  Vec3 HeadPosition() const {
    const Ref<Equipment> helmet = Player().Equipment().Head().Instance();
    const Ref<Renderer> shown = helmet ? helmet->FindBelow<Renderer>() : nullptr;
    return shown ? shown->WorldBounds().Center() : Player().CoinsAttractPoint().Position();
  }

  Ref<ElementalDotBase> _stun;
  bool _isImmune = false;
  double _immuneUntil = 0;
};
}  // namespace
REGISTER_TYPE(UM_LegionHelmet_CheekGuards);
