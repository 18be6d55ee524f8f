// In the thick of it: the more enemies stand close to the hero, the less damage he takes.
#include "game/mechanics/defence/scale_damage_taken.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Strategos_InTheThickOfIt : public HoplitePower<class ThickOfItTracker> {
 public:
  static constexpr Name TooltipKey = "strategos-thick-of-it", PopupKey = "strategos-thick-of-it-popup";

  float Radius = 6;
  float ReductionPerEnemy = 0.05f, MaxReduction = 0.2f;
  float WordCheckInterval = 0.25f;
  float WordRearmMargin = 1;  // metres; the popup can come again once no enemy is within Radius + WordRearmMargin

  float Reduction(Vec3 position) const {
    return std::min(MaxReduction, ReductionPerEnemy * float(EnemyClass::CountEnemiesNear(position, Radius)));
  }
  bool IsClear(Vec3 position) const { return EnemyClass::CountEnemiesNear(position, Radius + WordRearmMargin) == 0; }

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(ReductionPerEnemy), NumberText(Radius, "0.#"), Percent(MaxReduction))};
  }
  void Describe(Fields& f) override {
    f("radius", Radius);
    f("reductionPerEnemy", ReductionPerEnemy);
    f("maxReduction", MaxReduction);
    f("wordCheckInterval", WordCheckInterval);
    f("wordRearmMargin", WordRearmMargin);
  }
};

class ThickOfItTracker : public HopliteMechanicTrackerOf<UM_Strategos_InTheThickOfIt>, public IDamageTakenScale {
 public:
  const UniqueMechanic& Mechanic() const override { return Data(); }
  float DamageTakenScale(const ::Player& player) const override { return 1 - Data().Reduction(player.Tf().Position()); }

  void OnFrame() override {
    if (!_wordCheck.IsFired(Data().WordCheckInterval)) return;
    if (_isSurrounded)
      _isSurrounded = !Data().IsClear(Tf().Position());
    else if (IsSurrounded())
      SayIt();
  }

 private:
  void Begin() override {
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Multiply, this, [this](DamageValidationEventArgs& hit) {
      ScaleDamageTaken(hit, DamageTakenScale(Player()));
    });
    _isSurrounded = IsSurrounded();
  }
  bool IsSurrounded() const { return Data().Reduction(Tf().Position()) > 0; }
  void SayIt() {
    _isSurrounded = true;
    MechanicWords::TryShowOnHero(Player(), &Data(), UM_Strategos_InTheThickOfIt::PopupKey);
  }

  UpdateTimer _wordCheck;
  bool _isSurrounded = false;  // stays true until IsClear(), so that the word doesn't repeat
};
}  // namespace
REGISTER_TYPE(UM_Strategos_InTheThickOfIt);
