// Sleep holds Death: a blow that would kill the hero leaves him a little life, and for a moment nothing can hurt him.
#include "game/combat/damage/hit_tags.hpp"
#include "game/masteries/spirit/spirit_nodes.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

namespace {
// Holds the settings and decides which blows can be held back; SleepTracker below watches the hero
// and acts.
class UM_SleepDeath_SleepHoldsDeath : public WeaponPower<class SleepTracker> {
 public:
  static constexpr Name TooltipKey = "sleepdeath-sleep-holds-death",
                        PopupTextKey = "sleepdeath-sleep-holds-death-popup";

  float Cooldown = 300, Invulnerability = 2;
  int HealthLeft = 1;
  Ptr<Template> WingTemplate;
  float WingLifetime = 2.2f;
  AssetRef<AudioEffect> SaveSfx;

  // Damage over time, falls, blows that always kill, and health that is paid instead of mana can't be held back.
  static bool CanHold(const DamageValidationEventArgs& hit) {
    const Tags& tags = hit.CustomData;
    const auto* tick = tags.Get<TickDamageType>();
    // Only ticks marked Dot are refused here: a hit without a tick tag, or with another kind of
    // tick, goes on to the other tests.
    return !(tick && *tick == TickDamageType::Dot) && !tags.Has<FallDamageTag>() && !tags.Has<LethalHitTag>() &&
           !tags.Has<SpiritMastery_LifeChanneling>() && !LethalForTag::Raises(hit);
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(HealthLeft), Number(Cooldown), Number(Invulnerability))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("cooldown", Cooldown);
    f("invulnerability", Invulnerability);
    f("healthLeft", HealthLeft);
    f("wingTemplate", WingTemplate);
    f("wingLifetime", WingLifetime);
    f("saveSfx", SaveSfx);
  }
};

class SleepTracker : public PairWeaponTrackerOf<UM_SleepDeath_SleepHoldsDeath> {
 public:
  void OnFrame() override {  // enabled only while this power makes the hero invulnerable
    if (Time::Now() >= _heldUntil) LetGo();
  }

 private:
  void Begin() override {
    SetEnabled(false);
    Player().LethalGuards.Add(this, &SleepTracker::Guard);
    // If the tracker ends during the two seconds, OnFrame can't end the invulnerability any more,
    // so it is ended here.
    OnEnd([this] { LetGo(); });
  }

  void Guard(DamageValidationEventArgs& hit) {
    // These tests come before the cooldown starts, so a blow that can't be held back doesn't use
    // up the power.
    if (!IsInHand() || IsCoolingDown() || !hit.Sender || !hit.Sender->IsAlive() || !Data().CanHold(hit)) return;
    const int health = Player().Health()->Value();
    // With 30 health, a blow of 29 passes unchanged and one of 30 is held back.
    if (FixedDamageTag::FinalDamageOf(hit) < health) return;
    // With 30 health and HealthLeft 1 the blow is limited to 29. A hero who has no more than
    // HealthLeft takes 0, never a negative amount.
    FixedDamageTag::Limit(hit, std::max(health - Data().HealthLeft, 0));
    StartCooldown(Data().Cooldown);
    Hold();
    TrySayOnHero(Data().PopupTextKey);
    SpawnPreloaded(Data().WingTemplate, {Tf().Position(), Tf().Rotation()}, Data().WingLifetime, 1, &Tf());
    MinotaurMechanicFx::PlaySfx(Data().SaveSfx, Tf().Position());
  }

  void Hold() {
    _heldUntil = Time::Now() + Data().Invulnerability;
    // The tracker itself is the key, and LetGo must pass the same one to take back this
    // invulnerability.
    Player().Invulnerability.Activate(this);
    // OnFrame has to run from now on, as it is what ends the hold.
    SetEnabled(true);
  }
  void LetGo() {
    // This also runs from OnEnd when nothing is held.
    SetEnabled(false);
    Player().Invulnerability.TryDeactivate(this);
  }

  double _heldUntil = 0;
};
}  // namespace
REGISTER_TYPE(UM_SleepDeath_SleepHoldsDeath);
