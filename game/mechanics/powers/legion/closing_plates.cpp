// The lorica's plates: each unblocked blow closes one more, and closed plates reduce the damage that the hero takes.
#include "game/combat/damage/enemy_hit.hpp"
#include "game/mechanics/defence/scale_damage_taken.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/swing_guard.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Lorica_ClosingPlates : public HoplitePower<class ClosingPlatesTracker> {
 public:
  static constexpr Name TooltipKey = "legion-closing-plates", OpenTooltipKey = "legion-closing-plates-open",
                        PopupKey = "legion-closing-plates-popup";
  static constexpr std::string_view CounterKey = "closing-plates";

  int MaxPlates = 3;
  float ReductionPerPlate = 0.06f;
  float OpenDelay = 4, OpenInterval = 2;  // seconds after the last unblocked blow, and between plates
  Color PipColorOfPlates{0.78f, 0.82f, 0.88f, 1};
  AssetRef<AudioEffect> CloseSfx, OpenSfx;
  float OpenSfxVolume = 0.4f;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, OpenTooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(ReductionPerPlate), MaxPlates),
            Line(OpenTooltipKey, NumberText(OpenDelay, "0.#"), NumberText(OpenInterval, "0.#"))};
  }
  void Describe(Fields& f) override {
    f("maxPlates", MaxPlates);
    f("reductionPerPlate", ReductionPerPlate);
    f("openDelay", OpenDelay);
    f("openInterval", OpenInterval);
    f("pipColor", PipColorOfPlates);
    f("closeSfx", CloseSfx);
    f("openSfx", OpenSfx);
    f("openSfxVolume", OpenSfxVolume);
  }
};

class ClosingPlatesTracker : public HopliteMechanicTrackerOf<UM_Lorica_ClosingPlates>, public IDamageTakenScale {
 public:
  const UniqueMechanic& Mechanic() const override { return Data(); }
  float DamageTakenScale(const ::Player&) const override { return std::pow(ScaleOf(_plates), float(Users())); }

  void OnFrame() override {
    if (_plates == 0 || Time::Now() < _nextOpenTime) return;
    _nextOpenTime = Time::Now() + Data().OpenInterval;
    SetPlates(_plates - 1);
    MinotaurMechanicFx::PlaySfx(Data().OpenSfx, Tf().Position(), Data().OpenSfxVolume);
  }

 private:
  void Begin() override {
    constexpr std::string_view First = " ";  // sorts before all other factors, which then apply to the reduced damage
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Multiply, this, &ClosingPlatesTracker::OnHit, First);
    Player().Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { SetPlates(0); });
    OnEnd([this] { Player().UniqueMechanics().Counters.Remove(Data().CounterKey); });
    SetPlates(0);
  }

  float ScaleOf(int plates) const { return 1 - Data().ReductionPerPlate * float(plates); }
  void SetPlates(int plates) {
    _plates = std::clamp(plates, 0, Data().MaxPlates);
    Player().UniqueMechanics().Counters.Set(Data().CounterKey, {.Source = &Data(),
                                                                .Current = _plates,
                                                                .Max = Data().MaxPlates,
                                                                .Color = Data().PipColorOfPlates,
                                                                .IsHighlighted = _plates >= Data().MaxPlates});
  }

  // One swing causes several hits. Only the plates that were closed before the swing reduce them.
  void OnHit(DamageValidationEventArgs& hit) {
    if (hit.ModifiedDamage <= 0 || !EnemyHit::IsEnemyHit(hit, Object())) return;
    const std::optional<int> sameSwing = _swingPlates.TryGet(hit.Owner);
    const int plates = sameSwing.value_or(_plates);
    if (!sameSwing) {
      _swingPlates.Remember(hit.Owner, plates);
      if (!EnemyHit::IsBlocked(hit) && !EnemyHit::IsProjectile(hit)) ClosePlate();
    }
    for (int carrier = 0; carrier < Users(); ++carrier) ScaleDamageTaken(hit, ScaleOf(plates));
  }
  void ClosePlate() {
    _nextOpenTime = Time::Now() + Data().OpenDelay;
    if (_plates >= Data().MaxPlates) return;
    SetPlates(_plates + 1);
    MinotaurMechanicFx::PlaySfx(Data().CloseSfx, Tf().Position());
    MechanicWords::TryShowOnHero(Player(), &Data(), Data().PopupKey);
  }

  SwingGuard<int> _swingPlates;
  int _plates = 0;
  double _nextOpenTime = 0;
};
}  // namespace
REGISTER_TYPE(UM_Lorica_ClosingPlates);
