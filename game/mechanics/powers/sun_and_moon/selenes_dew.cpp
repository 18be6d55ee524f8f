// The moon: a blow against a helpless enemy heals the hero. A drop of dew flies to him, where a number shows how much.
#include "game/combat/feedback/damage_popup.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/enemies/enemy_helplessness.hpp"
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/marks/enemy_mark.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/sun_and_moon/blinding_sun.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_SunMoon_SelenesDew : public WeaponPower<class SelenesDewTracker> {
 public:
  static constexpr Name TooltipKey = "sunmoon-selenes-dew", PopupTextKey = "sunmoon-selenes-dew-popup",
                        HealKey = "heal";

  float Heal = 0.04f;          // share of the hero's maximum health
  float PerEnemyInterval = 5;  // in seconds, as all times below
  float ReelRecovery = 0.5f;   // an enemy still counts as reeling this long afterwards
  float ScanInterval = 0.1f;
  AssetRef<Template> HealVfx;
  float HealVfxLifetime = 4;
  Color HealNumberColor{0.45f, 1, 0.5f, 1};
  Ptr<Template> DewTemplate;
  float DewFlightTime = 0.5f, DewFadeTime = 0.3f;
  float DewArc = 0.8f, DewTowardHero = 0.4f, ChestBelowHead = 0.4f;  // in metres

  static bool CanHeal(Ref<AI> enemy) { return EnemyClass::IsEnemy(enemy) && !EnemyClass::IsBoss(enemy); }
  // Starts at the chest bone, or 0.4 m below the head position if there is none, and then moves
  // 0.4 m towards the hero. That shift is level, so the height of the chest is kept.
  Vec3 DewStartOf(const AI& enemy, Vec3 hero) const {
    const Ref<SceneObject> bone = EnemyMark::ChestOf(enemy);
    const Vec3 chest = bone ? bone->Tf().Position() : EnemyHead::PositionOf(enemy) - Vec3::Up * ChestBelowHead;
    return chest + Normalized(Flat(hero - chest)) * DewTowardHero;
  }
  // A quadratic Bézier curve whose middle control point lies DewArc above the midpoint. The drop
  // rises only half as far: between two points at height 1 the control point is at 1.8, and at
  // share 0.5 both inner values are 1.4, so the drop peaks at 1.4.
  Vec3 DewAt(Vec3 from, Vec3 to, float share) const {
    const Vec3 top = Lerp(from, to, 0.5f) + Vec3::Up * DewArc;
    return Lerp(Lerp(from, top, share), Lerp(top, to, share), share);
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(Heal), Number(PerEnemyInterval))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("heal", Heal);
    f("perEnemyInterval", PerEnemyInterval);
    f("reelRecovery", ReelRecovery);
    f("scanInterval", ScanInterval);
    f("healVfx", HealVfx);
    f("healVfxLifetime", HealVfxLifetime);
    f("healNumberColor", HealNumberColor);
    f("dewTemplate", DewTemplate);
    f("dewFlightTime", DewFlightTime);
    f("dewArc", DewArc);
    f("dewFadeTime", DewFadeTime);
    f("dewTowardHero", DewTowardHero);
    f("chestBelowHead", ChestBelowHead);
  }
};

class SelenesDewTracker : public PairWeaponTrackerOf<UM_SunMoon_SelenesDew> {
 public:
  void OnFrame() override {
    if (Time::Now() >= _nextScan) {
      // Set from the present time and not added to the old value, so a long frame isn't followed
      // by a row of scans to catch up.
      _nextScan = Time::Now() + Data().ScanInterval;
      _spent.ObserveAll(_statesOf);
    }
    // Marks by the states of this moment, whereas a hit is judged by those noted before it landed.
    RefreshMark([this](AI& enemy) { return WouldHeal(enemy); });
    FlyDews();
    _dews->Tick();
  }

 private:
  struct Dew {
    Ref<SceneObject> Drop;
    Vec3 From;
    double BornAt;
    // Health is given at the hit; this keeps the amount until the drop arrives and the number is
    // shown.
    int Healed;
  };

  void Begin() override {
    _dews = std::make_unique<EffectPool>(Data().DewTemplate);
    _parry = Find<PlayerParry>();
    OnEnd([this] { LandAll(); });
    Player().OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &SelenesDewTracker::RememberStates);
    Player().Attacker().AttackPlayed.Add(this, [this](PlayerAttackStart&) { _attackStartedAt = Time::Now(); });
    // Killed victims are included, so the blow that finishes a helpless enemy can heal too.
    ListenToWeaponHits({this, &SelenesDewTracker::OnHit}, Victims::AlsoKilled);
  }

  Helpless StatesOf(AI& enemy) const {
    // An enemy led home or busy with someone else counts as not helpless at all, whatever else is
    // true of it.
    if (FightMemory::IsLedHome(&enemy) || EnemyClass::IsFightingSomeoneElse(Player(), &enemy)) return Helpless::None;
    // An enemy struck by the blinding sun counts as blinded while it is still pending, before the
    // blindness itself begins.
    const bool isDazzled = UM_SunMoon_BlindingSun::IsAboutToBlind(Player(), &enemy);
    return EnemyHelplessness::CannotAnswerOf(&Player(), &enemy, _parry, Data().ReelRecovery) |
           (isDazzled ? Helpless::Blinded : Helpless::None);
  }
  // Two separate limits: the enemy must be in a state that hasn't healed yet, and its rest of
  // PerEnemyInterval must be over. A new state within those 5 s doesn't heal.
  bool HasFresh(AI& enemy, Helpless states) const {
    return _spent.FreshOf(&enemy, states) != Helpless::None && Rests().IsReady(&enemy);
  }
  bool WouldHeal(AI& enemy) const { return Data().CanHeal(&enemy) && HasFresh(enemy, StatesOf(enemy)); }
  PerEnemyTimer& Rests() const { return Memory().Timer(Data().HealKey); }

  // A hit changes what its victim can do, so this is noted before it lands. Reeling from the same attack doesn't count.
  void RememberStates(DamageValidationEventArgs& hit) {
    // The sender of this event is the health that is being struck, not the attacker.
    const Ref<AI> enemy = hit.Sender ? EnemyClass::TryGetEnemy(&hit.Sender->Object()) : nullptr;
    if (!enemy || !FollowUpHits::CountsAsHit(hit) || !Data().IsDealtBy(hit)) return;
    // The first note is kept. A further hit of the same swing would otherwise record what the
    // first one did to the enemy.
    if (_statesBefore.Contains(hit.Sender)) return;
    // For an attack begun at 10.0 s, reeling since 10.2 s is its own doing and is taken out, while
    // reeling since 9.8 s was there before and stays.
    const bool reelsFromThis = PlayingAttack() && enemy->ReelingSince >= _attackStartedAt;
    _statesBefore.Remember(hit.Sender, Without(StatesOf(*enemy), reelsFromThis ? Helpless::Reeling : Helpless::None));
  }

  void OnHit(const Weapon::HitArgs& hit, AI& enemy) {
    Health& hero = *Player().Health();
    const std::optional<Helpless> before = _statesBefore.TryGet(hit.Health);
    // Without a note the hit was turned down by RememberStates, so it can't heal.
    if (EnemyClass::IsBoss(&enemy) || !hero.IsAlive() || !before || !HasFresh(enemy, *before)) return;
    const int health = hero.Value();
    hero.HealPercents(Data().Heal);
    // Measures what was really gained. A hero with full health gains nothing, and then neither the
    // state nor the rest is used up, so a later blow can still heal.
    const int healed = hero.Value() - health;
    if (healed <= 0) return;
    // Spends the states from before the hit, the ones that earned the healing, not those the hit
    // has caused.
    _spent.TrySpend(&enemy, *before);
    Rests().Start(&enemy, Data().PerEnemyInterval);
    SendDew(enemy, healed);
  }

  Vec3 Goal() const { return Player().CoinsAttractPoint().Position(); }
  void SendDew(const AI& enemy, int healed) {
    const Vec3 from = Data().DewStartOf(enemy, Goal());
    // Lives for flight and fading together, 0.8 s by default, so the drop is still there when it
    // reaches the hero.
    const Ref<SceneObject> drop = _dews->Play({from, {}}, {.Lifetime = Data().DewFlightTime + Data().DewFadeTime});
    if (drop)
      _flying.push_back({drop, from, Time::Now(), healed});
    else
      Land(healed);
  }
  void FlyDews() {
    // Goes backwards because entries are erased on the way: erasing one moves only those behind
    // it, which have been dealt with.
    for (size_t i = _flying.size(); i-- > 0;) {
      // A copy, since it is still needed after its entry has been erased.
      const Dew dew = _flying[i];
      const float share = Clamp01(float(Time::Now() - dew.BornAt) / Data().DewFlightTime);
      // The goal is read anew in every frame while the start stays fixed, so the curve bends after
      // a moving hero and ends exactly at him.
      if (dew.Drop) dew.Drop->Tf().SetPosition(Data().DewAt(dew.From, Goal(), share));
      if (share < 1) continue;
      _flying.erase(_flying.begin() + ptrdiff_t(i));
      _dews->Fade(dew.Drop, Data().DewFadeTime);
      Land(dew.Healed);
    }
  }
  void Land(int healed) {
    DamagePopup::Spawn(Goal(), float(healed), Data().HealNumberColor);
    TrySayOnHero(Data().PopupTextKey);
    MinotaurMechanicFx::SpawnVfx(Data().HealVfx, &Player().CoinsAttractPoint(), Data().HealVfxLifetime);
  }
  void LandAll() {
    const bool isHeroThere = !Object().Dying();
    // The list is emptied before the landings. If the hero's object is being destroyed, the dews
    // are dropped without number or effect.
    for (const Dew& dew : std::exchange(_flying, {}))
      if (isHeroThere) Land(dew.Healed);
  }

  HelplessMemory _spent;  // by enemy, the helpless states that have healed the hero already
  HelplessMemory::States _statesOf{this, &SelenesDewTracker::StatesOf};
  SwingGuard<Helpless, Ref<HealthBase>> _statesBefore;
  Ref<PlayerParry> _parry;
  // Infinity until the first attack is played, so that no reeling is put down to an attack before
  // then.
  double _attackStartedAt = Infinity, _nextScan = 0;
  std::unique_ptr<EffectPool> _dews;
  std::vector<Dew> _flying;
};
}  // namespace
REGISTER_TYPE(UM_SunMoon_SelenesDew);
