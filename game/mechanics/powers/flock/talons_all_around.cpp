// A feather blade: an attack that strikes several enemies hits all of them harder, even those it struck first.
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"

namespace {
// With the defaults, a hit of 100 on the first enemy stays at 100. When the same action reaches a
// second enemy, that hit is doubled and the first enemy takes another 100.
class UM_FlockFeathers_TalonsAllAround : public WeaponPower<class TalonsTracker, PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "flock-talons-all-around", PopupTextKey = "flock-talons-all-around-popup";

  int MinTargets = 2;
  float Scale = 2;

  float DamageScale() const override { return Scale; }
  bool Applies(PairWeaponTracker&, AI&) const override { return false; }  // depends on the attack, not on the enemy
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Times(Scale))}; }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("minTargets", MinTargets);
    f("damageScale", Scale);
  }
};

// ScaleOf picks the scale of a hit from the enemies struck so far in the action. Hits that came
// before the threshold was reached are made up for by TopUpEarlierEnemies, from the damage in
// _unboosted.
class TalonsTracker : public DamageBonusTrackerOf<UM_FlockFeathers_TalonsAllAround> {
  using Base = PairWeaponDamageBonus::DamageBonusTracker;
  struct Struck {
    Ref<AI> Enemy;
    Ref<HealthBase> Pool;  // an enemy may have several
  };

  void Begin() override {
    Base::Begin();
    // Boosted hits are kept out of this log, because a top-up based on them would raise the same
    // damage twice.
    _unboosted = CreateDamageLog({this,
                                  [this](const DamageTakenEventArgs& hit) {
                                    return Data().Carries(Weapon::DataOf(hit.Damager)) &&
                                           !_boosted.Contains(hit.ValidationArgs.Get());
                                  }},
                                 Groups::Actions);
  }

  float ScaleOf(const DamageBonusHit& hit) override {
    const int group = PlayingGroup();
    if (group == NoGroup) return 1;
    // The list starts anew with each group, so enemies struck by separate actions never add up.
    if (std::exchange(_group, group) != group) _struck.clear();
    const bool isNew = std::ranges::find(_struck, &hit.Enemy, &Struck::Enemy) == _struck.end();
    const bool isNewPool = std::ranges::find(_struck, hit.Args.Sender, &Struck::Pool) == _struck.end();
    // Each pool gets its own entry, since a top-up is dealt to the pool that took the damage.
    if (isNewPool) _struck.push_back({&hit.Enemy, hit.Args.Sender});
    const int enemies = CountEnemies();
    if (enemies < Data().MinTargets) return 1;
    // This holds once in an action: another pool of the same enemy leaves the count as it is but
    // isn't new, and a further enemy takes the count past MinTargets.
    if (isNew && enemies == Data().MinTargets) TopUpEarlierEnemies(hit);
    return Data().Scale;
  }
  int CountEnemies() const {  // the pools of one enemy may lie apart in the list
    int count = 0;
    // An entry counts if no earlier one names its enemy: the list A, B, A gives 2.
    for (auto at = _struck.begin(); at != _struck.end(); ++at)
      if (std::find_if(_struck.begin(), at, [&](const Struck& one) { return one.Enemy == at->Enemy; }) == at) ++count;
    return count;
  }

  void TopUpEarlierEnemies(const DamageBonusHit& hit) {
    const DamageType type = FollowUpHits::TypeOf(hit.Args.CustomData);
    for (const Struck& earlier : _struck) {
      if (!earlier.Enemy || earlier.Enemy == &hit.Enemy) continue;
      // The plain damage has already been dealt, so only the rest is added: a Scale of 2 gives a
      // share of 1, a Scale of 1.5 a share of 0.5.
      DealShareOfGroup(*_unboosted, earlier.Pool, _group, Data().Scale - 1, {.Type = type, .IsExact = true});
      TryPopupOncePerAttack(earlier.Enemy, Data().PopupTextKey, Data().PopupColor(), true);
    }
  }

  void Boosted(const DamageBonusHit& hit) override {
    // The filter of _unboosted looks up this same address, so the hit must be marked before the
    // log tests it.
    _boosted.Remember(&hit.Args, true);
    Base::Boosted(hit);
  }

  std::vector<Struck> _struck;  // during the present action
  int _group = NoGroup;
  SwingGuard<bool, Ref<const DamageValidationEventArgs>> _boosted;
  std::unique_ptr<HitDamageLog> _unboosted;
};
}  // namespace
REGISTER_TYPE(UM_FlockFeathers_TalonsAllAround);
