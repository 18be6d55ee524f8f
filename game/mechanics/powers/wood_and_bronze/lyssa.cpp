// Wood and bronze: when an enemy hurts the hero, he goes into a rage, in which the club knocks down the enemies that it
// hits.
#include "engine/scene/clone.hpp"
#include "game/combat/damage/enemy_hit.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/player/player.hpp"
#include "game/rendering/figure_glow.hpp"

namespace {
class UM_WoodBronze_Lyssa : public WeaponPower<class FuryTracker, PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "woodbronze-lyssa", PopupTextKey = "woodbronze-lyssa-popup",
                        KnockdownKey = "lyssa-knockdown";

  float Duration = 8, Cooldown = 30;  // seconds, both from the start of the rage
  float KnockdownCooldown = 6;        // for each enemy
  float BigDamageScale = 1.5f;        // for big enemies and bosses, which the club can't knock down
  float MaxGlowWidth = 3;             // metres: a wider renderer isn't a part of the hero's body
  AssetRef<Template> MaskVfx;
  AssetRef<AudioEffect> FurySfx;

  float DamageScale() const override { return BigDamageScale; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override;
  Name PopupKey() const override { return PopupTextKey; }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Duration), Number(Cooldown), Number(KnockdownCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("duration", Duration);
    f("cooldown", Cooldown);
    f("knockdownCooldown", KnockdownCooldown);
    f("bigDamageScale", BigDamageScale);
    f("maxGlowWidth", MaxGlowWidth);
    f("maskVfx", MaskVfx);
    f("furySfx", FurySfx);
  }
};

class FuryTracker : public DamageBonusTrackerOf<UM_WoodBronze_Lyssa> {
 public:
  bool IsRaging() const { return _isRaging; }

  void OnFrame() override {
    DamageBonusTrackerOf::OnFrame();
    if (_isRaging && (Time::Now() >= _ragesUntil || !Player().Health()->IsAlive())) Calm();
  }

 private:
  void Begin() override {
    DamageBonusTrackerOf::Begin();
    Player().Health()->DamageTaken.Add(this, &FuryTracker::OnHurt);
    ListenToWeaponHits({this, &FuryTracker::OnClubHit});
    Preload(Data().MaskVfx, {this, [this](const Ptr<Template>& mask) { _maskTemplate = mask; }});
    OnEnd([this] { Calm(); });
  }

  void OnHurt(const DamageTakenEventArgs& hit) {
    if (!_isRaging && !IsCoolingDown() && Player().Health()->IsAlive() && EnemyHit::Hurts(hit, Object())) Rage();
  }
  void Rage() {
    _isRaging = true;
    _ragesUntil = Time::Now() + Data().Duration;
    StartCooldown(Data().Cooldown);
    SetActivePhase(true);
    TrySayOnHero(Data().PopupTextKey, Data().PopupColor());
    MinotaurMechanicFx::PlaySfx(Data().FurySfx, Tf().Position());
    if (_maskTemplate) _mask = &Clone(_maskTemplate->Root(), Place::Under(Tf()));
    _glow.Show(Object(), Data().MaxGlowWidth);
  }
  void Calm() {
    _glow.Hide();
    if (_mask) _mask->Destroy();
    if (std::exchange(_isRaging, false)) SetActivePhase(false);
  }

  void OnClubHit(const Weapon::HitArgs&, AI& enemy) {
    PerEnemyTimer& rests = Memory().Timer(Data().KnockdownKey);
    if (_isRaging && EnemyReactions::TryKnockDown(*this, &enemy, false, &rests, Data().KnockdownCooldown))
      TrySay(&enemy, Data().PopupTextKey, Data().PopupColor());
  }

  FigureGlow _glow{RevealGlowFeature::Kind::Fury};
  Ptr<Template> _maskTemplate;
  Ref<SceneObject> _mask;
  double _ragesUntil = 0;
  bool _isRaging = false;
};

bool UM_WoodBronze_Lyssa::Applies(PairWeaponTracker& tracker, AI& enemy) const {
  const auto* fury = As<FuryTracker>(&tracker);
  return fury && fury->IsRaging() && !EnemyClass::IsRegular(&enemy);
}
}  // namespace
REGISTER_TYPE(UM_WoodBronze_Lyssa);
