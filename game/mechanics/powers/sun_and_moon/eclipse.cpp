// Sun and moon: when the hero is exhausted, an eclipse blinds the enemies around him until he has his breath back, but
// for MaxDuration at most. A corona ends it, and blinds them for a moment longer.
#include "game/mechanics/effects/mechanic_dome.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/powers/sun_and_moon/blinding_sun.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/player.hpp"

namespace {
class UM_SunMoon_Eclipse : public WeaponPower<class EclipseTracker> {
 public:
  static constexpr Name TooltipKey = "sunmoon-eclipse", PopupTextKey = "sunmoon-eclipse-popup";

  // The two radii keep an enemy at the edge from being covered and uncovered in turn: with the
  // defaults it is covered within 6 m, and let go only beyond 6.5 m.
  float Radius = 6, EdgeTolerance = 0.5f;  // an enemy inside must go EdgeTolerance farther to leave
  float MaxDuration = 6, CoronaBlindDuration = 2;
  float BossDamageScale = 0.5f;
  // The darkness lasts 6 s at most by default, so at least 24 s of this are left when it ends.
  float Cooldown = 30;  // from its start
  float FlinchWindow = 0.5f;
  AssetRef<Template> BlindVfx;
  float BlindVfxAboveHead = 0.45f;
  Color PopupColor{0.95f, 0.85f, 0.55f, 1};
  Ptr<Material> DarkMaterial;
  Color DarkColor{0.07f, 0.035f, 0.16f, 1};
  float DarkOpacity = 0.85f, DarkFadeIn = 0.3f;
  Color CoronaColor{1, 0.86f, 0.55f, 1};
  float CoronaFadeTime = 0.6f;
  AssetRef<Template> SunVfx, CoronaVfx;
  float CoronaVfxLifetime = 2;
  AssetRef<AudioEffect> DarkSfx, CoronaSfx;

  bool IsInside(const Player& player, Ref<AI> enemy, bool wasInside) const {
    if (!EnemyClass::IsEnemy(enemy)) return false;
    const Vec3 hero = player.Tf().Position();
    // The path starts and ends at the hero, which makes this a test against a circle around him.
    return EnemyClass::TouchesPath(enemy, hero, hero, wasInside ? Radius + EdgeTolerance : Radius);
  }
  bool AnyInside(const Player& player) const {
    // Asks with the plain radius, so an enemy at 6.2 m can't set off an eclipse, though one
    // already covered would stay covered there.
    return std::ranges::any_of(AI::Instances(), [&](Ref<AI> enemy) { return IsInside(player, enemy, false); });
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Radius), Number(MaxDuration), Number(CoronaBlindDuration), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("radius", Radius);
    f("maxDuration", MaxDuration);
    f("coronaBlindDuration", CoronaBlindDuration);
    f("bossDamageScale", BossDamageScale);
    f("cooldown", Cooldown);
    f("edgeTolerance", EdgeTolerance);
    f("flinchWindow", FlinchWindow);
    f("blindVfx", BlindVfx);
    f("blindVfxAboveHead", BlindVfxAboveHead);
    f("popupColor", PopupColor);
    f("darkMaterial", DarkMaterial);
    f("darkColor", DarkColor);
    f("darkOpacity", DarkOpacity);
    f("darkFadeIn", DarkFadeIn);
    f("coronaColor", CoronaColor);
    f("coronaFadeTime", CoronaFadeTime);
    f("sunVfx", SunVfx);
    f("coronaVfx", CoronaVfx);
    f("coronaVfxLifetime", CoronaVfxLifetime);
    f("darkSfx", DarkSfx);
    f("coronaSfx", CoronaSfx);
  }
};

class EclipseTracker : public PairWeaponTrackerOf<UM_SunMoon_Eclipse> {
 public:
  void OnFrame() override {
    // Comes before Watch and clears _isDark, so a hero's death ends the darkness without a corona.
    if (!IsHeroAlive()) Vanish();
    if (_isDark) Watch();
    _dome.Tick();
  }
  void OnLateFrame() override { _dome.MoveTo(Tf().Position()); }

 private:
  using Sun = UM_SunMoon_BlindingSun;

  void Begin() override {
    // Only the start of exhaustion is a trigger. If no enemy is near at that moment, one who comes
    // later doesn't bring on the eclipse; the hero has to become exhausted anew.
    Player().Exhaustion().ExhaustionStarted.Add(this, [this](PlayerExhaustion&) { TryFall(); });
    OnEnd([this] { Vanish(); });
    Preload(Data().BlindVfx, {this, [this](const Ptr<Template>& look) { _look = look; }});
  }
  bool IsHeroAlive() const { return Player().Health()->IsAlive(); }

  void TryFall() {
    // All conditions are tested before anything is changed, so a refused eclipse costs no
    // cooldown.
    if (_isDark || IsCoolingDown() || !IsHeroAlive() || !Data().AnyInside(Player())) return;
    _isDark = true;
    // Must be set before Darken runs, because TryCover works out the length of each blindness from
    // it.
    _darkUntil = Time::Now() + Data().MaxDuration;
    StartCooldown(Data().Cooldown);
    SetActivePhase(true);
    TrySayOnHero(Data().PopupTextKey, Data().PopupColor);
    MinotaurMechanicFx::PlaySfx(Data().DarkSfx, Tf().Position());
    MinotaurMechanicFx::SpawnVfx(Data().SunVfx, &Tf(), Data().MaxDuration);
    _dome.Show("eclipse-darkness", Data().DarkMaterial, Tf().Position(), Data().Radius,
               {Data().DarkColor, Data().DarkOpacity, Data().DarkFadeIn});
    Darken();
  }

  void Watch() {
    // Both ends, recovered breath and elapsed time, go through Lift and so bring the corona. Death
    // and the end of the tracker go through Vanish, which has none.
    if (!Player().Exhaustion().IsExhausted() || Time::Now() >= _darkUntil)
      Lift();
    else
      Darken();
  }

  // Called in every frame, since more enemies come in, and some can't be blinded at first.
  void Darken() {
    _inside.Prune();
    for (const Ref<AI> enemy : AI::Instances()) {
      const bool wasInside = _inside.Has(enemy), isInside = Data().IsInside(Player(), enemy, wasInside);
      // An enemy is entered only if covering it worked. One that couldn't be blinded stays out of
      // the table and is tried again in the next frame.
      if (isInside && !wasInside && TryCover(*enemy)) _inside.Add(enemy);
      if (!isInside && wasInside) Uncover(enemy);
    }
  }
  bool TryCover(AI& enemy) {
    // Bosses keep their sight and have their outgoing damage scaled instead, so for them covering
    // can't fail.
    if (EnemyClass::IsBoss(&enemy)) {
      enemy.OutgoingDamageScaler.Set(EnemyStateKey(), Data().BossDamageScale);
      TrySay(&enemy, Data().PopupTextKey, Data().PopupColor);
      return true;
    }
    // Blindness lasts for the rest of the darkness: an enemy who walks in after 4 of 6 seconds
    // gets 2. In the last moments the rest could be as short as 0.01 s, and is raised to this.
    constexpr double LeastSeconds = 0.1;
    if (!Sun::CanBlind(&enemy, false) || !Blind(enemy, float(std::max(_darkUntil - Time::Now(), LeastSeconds))))
      return false;
    SayBlinded(enemy);
    return true;
  }
  void Uncover(Ref<AI> enemy) {
    // The entry goes even if the enemy itself is gone. For one that is still there both effects
    // are ended, without asking whether it was a boss or blinded.
    _inside.Remove(enemy);
    if (!enemy) return;
    EndBlindness(*enemy);
    enemy->OutgoingDamageScaler.Remove(EnemyStateKey());
  }

  void UncoverAll() {
    // Clears the flag and tells whether it was set, so repeated calls do nothing. Vanish relies on
    // this, as it runs in every frame while the hero is dead.
    if (!std::exchange(_isDark, false)) return;
    for (const auto& [enemy, covered] : _inside) Uncover(enemy);
    SetActivePhase(false);
  }
  void Vanish() {
    UncoverAll();
    _dome.Hide();
  }
  void Lift() {
    // Has to come before the corona's blinding: both use the same state key, so uncovering
    // afterwards would end the new blindness at once.
    UncoverAll();
    _dome.Lift(Data().CoronaColor, Data().CoronaFadeTime);
    MinotaurMechanicFx::SpawnVfx(Data().CoronaVfx, {Tf().Position(), {}}, Data().CoronaVfxLifetime);
    MinotaurMechanicFx::PlaySfx(Data().CoronaSfx, Tf().Position());
    // Judged afresh with the plain radius, not from the table just emptied. An enemy who was
    // covered at 6.3 m is let go without being dazzled, while one who couldn't be blinded before
    // gets another chance.
    for (const Ref<AI> enemy : AI::Instances())
      if (!EnemyClass::IsBoss(enemy) && Data().IsInside(Player(), enemy, false) && Sun::CanBlind(enemy, false) &&
          _dazzled.TryStart(enemy, Data().CoronaBlindDuration))
        SayBlinded(*enemy);
  }

  bool Blind(AI& enemy, float seconds) {
    return EnemyBlindness::Blind(&enemy, EnemyStateKey(), seconds, {_look, Data().BlindVfxAboveHead}, &Object(),
                                 Data().FlinchWindow);
  }
  void SayBlinded(AI& enemy) { TrySayFrom(Sun::BlindedTable, &enemy, Sun::BlindedKey, Data().PopupColor); }
  // Takes the same duration as the TryStart call in Lift; the two have to agree, or the blindness
  // and its timer would run out at different times.
  bool Dazzle(AI& enemy) { return Blind(enemy, Data().CoronaBlindDuration); }
  void EndBlindness(AI& enemy) { EnemyBlindness::End(&enemy, EnemyStateKey()); }

  bool _isDark = false;
  // Has a meaning only while _isDark is set.
  double _darkUntil = 0;
  Table<Ref<AI>, std::monostate> _inside;  // blinded, or bosses who strike more weakly
  TimedEnemyStates _dazzled{this, {this, &EclipseTracker::Dazzle}, {this, &EclipseTracker::EndBlindness}};
  Ptr<Template> _look;
  FadingDome _dome;
};
}  // namespace
REGISTER_TYPE(UM_SunMoon_Eclipse);
