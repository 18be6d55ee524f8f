// Charybdis: after a heavy blow the hero breathes in, which draws the regular enemies around him closer, and then
// throws them back with his breath.
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_helplessness.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

namespace {
// Two tests divide the enemies. Reaches says whom the wave hits, of any class; CanSlide says who
// can also be drawn in and thrown. BreathTracker runs the breath from the heavy blow to the wave.
class UM_Strait_CharybdisBreath : public WeaponPower<class BreathTracker> {
 public:
  static constexpr Name TooltipKey = "strait-charybdis-breath", PopupTextKey = "strait-charybdis-breath-popup",
                        KnockdownKey = "charybdis-knockdown";
  // An enemy in one of these states keeps his place during the pull and the throw, but the wave
  // still hurts him.
  static constexpr Helpless Unmovable =
      Helpless::Petrified | Helpless::Frozen | Helpless::Rooted | Helpless::Lying | Helpless::TimeStopped;

  // Distances are in metres, times in seconds.
  float Radius = 6, InhaleDuration = 1;
  float PullStopDistance = 1.2f;  // between the hero's middle and the enemy's body
  float WaveDamageShare = 1.5f;   // of the heavy blow's physical damage
  float ThrowDistance = 3, ThrowDuration = 0.3f;
  float KnockdownCooldown = 8;  // of each enemy
  float Cooldown = 12;          // from the start of the breath
  AssetRef<Template> SwirlVfx, WaveVfx, MawsVfx;
  float WaveVfxLifetime = 3, WaveVfxScale = 3;
  AssetRef<AudioEffect> InhaleSfx, WaveSfx;

  // Fast enough to bring an enemy from the edge to the stopping distance within one breath: (6 -
  // 1.2) / 1 = 4.8 m/s. A Radius below PullStopDistance gives 0 instead of pushing enemies
  // outwards.
  float PullSpeed() const { return std::max(Radius - PullStopDistance, 0.f) / InhaleDuration; }
  bool Reaches(const Player& player, Ref<AI> enemy) const {
    return EnemyClass::IsEnemy(enemy) && MasteryTargeting::InBodyReach(player, *enemy, Radius);
  }
  bool AnyInReach(const Player& player) const {
    return std::ranges::any_of(AI::Instances(), [&](Ref<AI> enemy) { return Reaches(player, enemy); });
  }
  static bool CanSlide(Ref<AI> enemy) {
    return EnemyClass::IsRegular(enemy) && enemy->Health()->IsAlive() && enemy->CanBeShoved() &&
           !enemy->FinisherHold.IsActive() && !Has(EnemyHelplessness::CannotMoveOf(enemy), Unmovable);
  }
  // One frame's step towards the hero. At 3 m with a body radius of 0.4, 1.4 m are left, and a
  // frame of 0.02 s moves the enemy 0.096 m. The smaller of the two values is used so that he
  // doesn't overshoot.
  Vec3 PullOf(const AI& enemy, Vec3 hero, float seconds) const {
    const Vec3 way = Flat(hero - enemy.Tf().Position());
    const float left = Length(way) - enemy.ControllerRadius() - PullStopDistance;
    return left > 0 ? Normalized(way) * std::min(left, PullSpeed() * seconds) : Vec3::Zero;
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Radius), Percent(WaveDamageShare), Number(Cooldown), Number(KnockdownCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("radius", Radius);
    f("inhaleDuration", InhaleDuration);
    f("pullStopDistance", PullStopDistance);
    f("waveDamageShare", WaveDamageShare);
    f("throwDistance", ThrowDistance);
    f("throwDuration", ThrowDuration);
    f("knockdownCooldown", KnockdownCooldown);
    f("cooldown", Cooldown);
    f("swirlVfx", SwirlVfx);
    f("inhaleSfx", InhaleSfx);
    f("waveVfx", WaveVfx);
    f("waveVfxLifetime", WaveVfxLifetime);
    f("waveVfxScale", WaveVfxScale);
    f("waveSfx", WaveSfx);
    f("mawsVfx", MawsVfx);
  }
};

class BreathTracker : public PairWeaponTrackerOf<UM_Strait_CharybdisBreath> {
 public:
  // A hero who dies while breathing in loses the breath, and no wave follows.
  void OnFrame() override {
    if (!_isInhaling) return;
    if (!Player().Health()->IsAlive()) {
      StopBreath();
      return;
    }
    Pull();
    if (Time::Now() >= _breathesOutAt) BreatheOut();
  }

 private:
  void Begin() override {
    ListenToWeaponHits({this, &BreathTracker::OnHit}, Victims::AlsoKilled);
    OnEnd([this] { StopBreath(); });
    // The wave is loaded ahead of time because BreatheOut spawns it through SpawnPreloaded.
    Preload(Data().WaveVfx, {this, [this](const Ptr<Template>& wave) { _wave = wave; }});
  }

  void OnHit(const Weapon::HitArgs& hit, AI&) {
    const Ref<MeleeWeapon> blade = hit.Weapon.As<MeleeWeapon>();
    if (_isInhaling || IsCoolingDown() || !IsHeavyAttackPlaying() || !blade) return;
    // Without anyone in reach the blow starts no breath and costs no cooldown.
    if (!Player().Health()->IsAlive() || !Data().AnyInReach(Player())) return;
    // Counted from the start of the breath: of 12 s, 11 are left when the wave comes.
    StartCooldown(Data().Cooldown);
    BreatheIn(KeptWeaponHit(blade));
  }

  void BreatheIn(const KeptWeaponHit& heavy) {
    _heavy = heavy;
    _isInhaling = true;
    _breathesOutAt = Time::Now() + Data().InhaleDuration;
    SetActivePhase(true);
    // The list is fixed here. An enemy who comes near later isn't drawn in, but the wave can hit
    // him, since BreatheOut tests the reach anew.
    for (const Ref<AI> enemy : AI::Instances())
      if (Data().Reaches(Player(), enemy) && Data().CanSlide(enemy)) _pulled.push_back(enemy);
    MinotaurMechanicFx::SpawnVfx(Data().SwirlVfx, &Tf(), Data().InhaleDuration);
    MinotaurMechanicFx::PlaySfx(Data().InhaleSfx, Tf().Position());
  }

  void Pull() const {
    for (const Ref<AI> enemy : _pulled)
      if (Data().CanSlide(enemy)) enemy->Push(Data().PullOf(*enemy, Tf().Position(), float(Time::Delta())));
  }

  // Also called when no breath is running, as when the power ends, so the phase is switched off
  // only if it was on.
  void StopBreath() {
    _pulled.clear();
    _heavy = KeptWeaponHit();
    if (std::exchange(_isInhaling, false)) SetActivePhase(false);
  }

  void BreatheOut() {
    // Copied first because StopBreath empties _heavy.
    const KeptWeaponHit heavy = _heavy;
    StopBreath();
    const auto& all = AI::Instances();
    // The decrement sits in the condition because i is unsigned: the loop ends after index 0
    // without wrapping round.
    for (size_t i = all.size(); i-- > 0;)  // backwards, since a fall may change the list
      if (const Ref<AI> enemy = all[i]; Data().Reaches(Player(), enemy)) Strike(*enemy, heavy);

    const Pose ahead{Tf().Position(), Quat::Look(Ahead())};
    SpawnPreloaded(_wave, ahead, Data().WaveVfxLifetime, Data().WaveVfxScale);
    MinotaurMechanicFx::SpawnVfx(Data().MawsVfx, ahead, Data().WaveVfxLifetime);
    MinotaurMechanicFx::PlaySfx(Data().WaveSfx, ahead.Position);
  }

  // Everyone reached takes the damage, dealt in the next frame: a heavy blow of 40 physical damage
  // gives 60 at a share of 1.5. The knockdown and the throw are for those who can slide.
  void Strike(AI& enemy, const KeptWeaponHit& heavy) {
    const Vec3 center = Tf().Position(), away = AwayFrom(center, enemy);
    const WeaponBlow::Look look{.CorpsePush = CorpseThrow().Along(away), .PlaysSound = false};
    heavy.DealNextFrame(this, enemy.Health(),
                        {.Share = Data().WaveDamageShare, .Blow = Make<WeaponBlow>(heavy.Weapon(), center, look)});
    TrySay(&enemy, Data().PopupTextKey);
    // Must be asked before the knockdown: an enemy already lying counts as unmovable and would not
    // be thrown.
    if (!Data().CanSlide(&enemy)) return;
    // He faces the hero if his forward points against the way out; one standing exactly sideways
    // counts as facing.
    const bool facesHero = Dot(away, Flat(enemy.Tf().Forward())) <= 0;
    // The cooldown limits the knockdown alone. An enemy who was knocked down 5 s ago is still
    // thrown.
    EnemyReactions::TryKnockDown(*this, &enemy, facesHero, &Memory().Timer(Data().KnockdownKey),
                                 Data().KnockdownCooldown);
    enemy
        .Shove(away * Data().ThrowDistance, Data().ThrowDuration,
               {&enemy, [&enemy](MoveFlags) { return enemy.Health()->IsAlive(); }})
        .Detach();
  }

  // Within 1 cm of the center (1e-4 square metres) the direction would be arbitrary, so the hero's
  // facing is used.
  Vec3 AwayFrom(Vec3 center, const AI& enemy) const {
    constexpr float SamePlaceSquared = 1e-4f;
    const Vec3 way = Flat(enemy.Tf().Position() - center);
    return LengthSquared(way) > SamePlaceSquared ? Normalized(way) : Ahead();
  }
  Vec3 Ahead() const {
    const Vec3 ahead = Normalized(Flat(Tf().Forward()));
    // A hero whose forward has no level part still needs a direction for the wave, so a fixed one
    // is used.
    return ahead == Vec3::Zero ? Vec3::Forward : ahead;
  }

  std::vector<Ref<AI>> _pulled;
  KeptWeaponHit _heavy;
  Ptr<Template> _wave;
  bool _isInhaling = false;
  double _breathesOutAt = 0;
};
}  // namespace
REGISTER_TYPE(UM_Strait_CharybdisBreath);
