// Layered linen: a heavy blow tears a layer and hurts the hero less, and the linen mends itself.
#include "game/combat/damage/enemy_hit.hpp"
#include "game/mechanics/defence/scale_damage_taken.hpp"
#include "game/mechanics/effects/body_middle.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/pool_share.hpp"
#include "game/mechanics/swing_guard.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Linothorax_LayeredLinen : public HoplitePower<class LayeredLinenTracker>, public IHeroStatInfo {
 public:
  static constexpr std::string_view CounterKey = "layered-linen";
  static constexpr Name TooltipKey = "linothorax-layered-linen", RegrowKey = "linothorax-layered-linen-regrow",
                        PopupKey = "linothorax-layered-linen-popup", LayersKey = "hero-stats-linen-layers";

  int Layers = 3;
  float MaxHealthThreshold = 0.12f;  // of the maximum health: a blow of this much damage, before armour, tears a layer
  float DamageReduction = 0.3f;
  float RegrowTime = 12;  // seconds for each layer
  Color PipColor{0.96f, 0.92f, 0.8f, 1};
  float TearHighlightDuration = 0.5f;
  AssetRef<Template> TearVfx;
  float TearVfxLifetime = 3;
  AssetRef<AudioEffect> TearSfx;

  std::optional<Info> TryGetHeroStatInfo(HeroStat stat, const Player& player) const override;
  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, RegrowKey, PopupKey, LayersKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Layers, Percent(MaxHealthThreshold), Percent(DamageReduction)),
            Line(RegrowKey, NumberText(RegrowTime, "0.#"))};
  }
  void Describe(Fields& f) override {
    f("layers", Layers);
    f("maxHealthThreshold", MaxHealthThreshold);
    f("damageReduction", DamageReduction);
    f("regrowTime", RegrowTime);
    f("pipColor", PipColor);
    f("tearHighlightDuration", TearHighlightDuration);
    f("tearVfx", TearVfx);
    f("tearVfxLifetime", TearVfxLifetime);
    f("tearSfx", TearSfx);
  }
};

class LayeredLinenTracker : public HopliteMechanicTrackerOf<UM_Linothorax_LayeredLinen> {
 public:
  int Layers() const { return _layers; }

  void OnFrame() override {
    if (_layers < Data().Layers && Time::Now() >= _nextRegrowTime) {
      ++_layers;
      _nextRegrowTime = Time::Now() + Data().RegrowTime;
    }
    ShowLayers();
  }

 private:
  void Begin() override {
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Judge, this, &LayeredLinenTracker::Soften);
    Player().Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { Mend(); });
    OnEnd([this] { Player().UniqueMechanics().Counters.Remove(UM_Linothorax_LayeredLinen::CounterKey); });
    Mend();
  }

  void Mend() {
    _layers = Data().Layers;
    _highlightEndTime = 0;
    ShowLayers();
  }
  void ShowLayers() const {
    Player().UniqueMechanics().Counters.Set(UM_Linothorax_LayeredLinen::CounterKey,
                                            {.Source = &Mechanic(),
                                             .Current = _layers,
                                             .Max = Data().Layers,
                                             .Color = Data().PipColor,
                                             .IsHighlighted = Time::Now() < _highlightEndTime});
  }

  bool IsMeleeBlow(const DamageValidationEventArgs& hit) const {
    const auto* type = hit.CustomData.Get<DamageType>();
    return hit.ModifiedDamage >= 1 && EnemyHit::IsUnblockedEnemyHit(hit, Object()) && !EnemyHit::IsProjectile(hit) &&
           !EnemyHit::IsScripted(hit) && !(type && type->IsDamageOverTime());
  }
  bool IsHeavy(const DamageValidationEventArgs& hit) const {
    return PoolShare::Of(*Player().Health(), float(hit.ModifiedDamage)) >= Data().MaxHealthThreshold;
  }

  void Soften(DamageValidationEventArgs& hit) {
    if (!IsMeleeBlow(hit)) return;
    if (!_torn.Contains(hit.Owner)) {
      if (_layers < 1 || !IsHeavy(hit)) return;
      Tear(hit.Owner);
    }
    ScaleDamageTaken(hit, 1 - Data().DamageReduction);
  }

  void Tear(Ref<SceneObject> attacker) {
    _torn.Remember(attacker, true);
    if (_layers >= Data().Layers) _nextRegrowTime = Time::Now() + Data().RegrowTime;
    _highlightEndTime = Time::Now() + Data().TearHighlightDuration;
    --_layers;
    ShowLayers();

    const Vec3 place = MiddleOf(Player());
    MinotaurMechanicFx::PlaySfx(Data().TearSfx, place);
    MinotaurMechanicFx::SpawnVfx(Data().TearVfx, {place, Quat::Look(Tf().Forward())}, Data().TearVfxLifetime);
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), UM_Linothorax_LayeredLinen::PopupKey);
  }

  int _layers = 0;
  double _nextRegrowTime = 0, _highlightEndTime = 0;
  SwingGuard<> _torn;  // one swing tears one layer, however many hits it has
};

std::optional<IHeroStatInfo::Info> UM_Linothorax_LayeredLinen::TryGetHeroStatInfo(HeroStat stat,
                                                                                  const Player& player) const {
  if (stat != HeroStat::DamageTaken) return std::nullopt;
  const auto tracker = MechanicTracker::FindRunning<LayeredLinenTracker>(player.Object(), this);
  if (!tracker) return std::nullopt;
  return Info{-DamageReduction, Text(LayersKey, tracker->Layers(), Layers, Percent(MaxHealthThreshold))};
}
}  // namespace
REGISTER_TYPE(UM_Linothorax_LayeredLinen);
