#include "game/mechanics/powers/myths/zazar_sickle.hpp"

#include "game/combat/projectiles/projectile.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/effects/mechanic_dome.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/myths/silvered.hpp"
#include "game/mechanics/statuses/enemy_time_stop.hpp"
#include "game/player/player.hpp"

void UM_ZazarSickle_LordOfTime::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("radius", Radius);
  f("duration", Duration);
  f("cooldown", Cooldown);
  f("tint", Tint);
  f("domeMaterial", DomeMaterial);
  f("domeColor", DomeColor);
  f("domeOpacity", DomeOpacity);
  f("domeFadeIn", DomeFadeIn);
  f("liftColor", LiftColor);
  f("liftTime", LiftTime);
  f("coronaVfx", CoronaVfx);
  f("coronaVfxLifetime", CoronaVfxLifetime);
  f("coronaTint", CoronaTint);
}

bool UM_ZazarSickle_LordOfTime::IsHostile(const Projectile& shot) {
  const Ref<SceneObject> owner = shot.Owner();
  if (!owner) return true;
  const Ref<AI> archer = owner->Find<AI>();
  return archer ? archer->Faction() != Faction::Humans : !owner->Find<Player>();
}

class TimeTracker : public PairWeaponTrackerOf<UM_ZazarSickle_LordOfTime> {
 public:
  void OnFrame() override {
    _dome.Tick();
    if (_coronas) _coronas->Tick();
    if (!_isActive) return;
    if (!IsHeroAlive())
      Vanish();
    else if (Time::Now() >= _endsAt)
      Lift();
    else
      Catch();
  }

 private:
  void Begin() override {
    ListenToHeavyHits({this, &TimeTracker::OnHeavyHit});
    Player().Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { Vanish(); });
    OnEnd([this] { Vanish(); });
    OnEnd([this] { _dome.Hide(); });
    OnEnd([this] { _coronas.reset(); });
    Preload(Data().CoronaVfx,
            {this, [this](const Ptr<Template>& corona) { _coronas = std::make_unique<EffectPool>(corona); }});
  }
  bool IsHeroAlive() const { return Player().Health()->IsAlive(); }

  void OnHeavyHit(MeleeWeapon&, AI&) {
    if (_isActive || IsCoolingDown() || !IsHeroAlive()) return;
    StartCooldown(Data().Cooldown);
    Open(Tf().Position());
  }

  void Open(Vec3 center) {
    _isActive = true;
    _center = center;
    _endsAt = Time::Now() + Data().Duration;
    SetActivePhase(true);
    _dome.Show("time-stop-dome", Data().DomeMaterial, center, Data().Radius,
               {Data().DomeColor, Data().DomeOpacity, Data().DomeFadeIn});
    TrySayOnHero(Data().PopupTextKey);
    Catch();
  }

  bool IsInside(const Transform& body) const { return Data().IsInside(_center, Data().Radius, body.Position()); }

  // Called in every frame, since more enemies come in, and some can't be stopped at first.
  void Catch() {
    for (const Ref<AI> enemy : AI::Instances())
      if (EnemyClass::IsEnemy(enemy) && IsInside(enemy->Tf()) &&
          EnemyTimeStop::TryStop(enemy, EnemyStateKey(), Data().Tint, &Object()))
        _stopped.push_back(enemy);

    for (size_t i = Projectile::Flying().size(); i-- > 0;) {  // backwards, since those that are held leave the list
      const Ref<Projectile> shot = Projectile::Flying()[i];
      if (!shot || !IsInside(shot->Tf()) || !Data().IsHostile(*shot)) continue;
      shot->SetEnabled(false);
      _held.push_back(shot);
    }
  }

  void LetGo() {
    _isActive = false;
    for (const Ref<AI> enemy : _stopped) EnemyTimeStop::Release(enemy, EnemyStateKey());
    _stopped.clear();
    for (const Ref<Projectile> shot : _held)
      if (shot) shot->SetEnabled(true);
    _held.clear();
    SetActivePhase(false);
  }

  void Vanish() {
    if (!_isActive) return;  // a dome that is already lifting may finish
    LetGo();
    _dome.Hide();
  }

  void Lift() {
    LetGo();
    _dome.Lift(Data().LiftColor, Data().LiftTime);
    if (!_coronas) return;
    const Ref<SceneObject> corona = _coronas->Play({_center, {}}, {.Lifetime = Data().CoronaVfxLifetime});
    if (!corona || std::ranges::count(_silvered, corona) > 0) return;  // a reused corona has its tint already
    _silvered.push_back(corona);
    Silver(*corona, Data().CoronaTint);
  }

  bool _isActive = false;
  double _endsAt = 0;
  Vec3 _center;
  std::vector<Ref<AI>> _stopped;
  std::vector<Ref<Projectile>> _held;
  FadingDome _dome;
  std::unique_ptr<EffectPool> _coronas;
  std::vector<Ref<SceneObject>> _silvered;
};
REGISTER_TYPE(UM_ZazarSickle_LordOfTime);
