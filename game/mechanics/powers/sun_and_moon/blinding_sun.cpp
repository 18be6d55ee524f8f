/*
 * Turns heavy hits into blindness or a flinch, in two steps with a wait between them. A hit that
 * passes the checks puts the enemy into a pending table and starts a coroutine, which waits until
 * the enemy is no longer knocked down and then checks everything again. Regular enemies are then
 * blinded for a time, others are only made to flinch, and either outcome starts the same cooldown
 * per enemy. The mechanic class holds the tuning values and tests without state, while the tracker
 * holds the tables and effects. Other powers can ask through the mechanic whether an enemy is
 * still pending.
 */
#include "game/mechanics/powers/sun_and_moon/blinding_sun.hpp"

#include "engine/camera/camera.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/player/player.hpp"

void UM_SunMoon_BlindingSun::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("blindDuration", BlindDuration);
  f("perEnemyCooldown", PerEnemyCooldown);
  f("flinchWindow", FlinchWindow);
  f("blindVfx", BlindVfx);
  f("blindVfxAboveHead", BlindVfxAboveHead);
  f("popupColor", PopupColor);
  f("glintTemplate", GlintTemplate);
  f("glintLifetime", GlintLifetime);
  f("eyesAboveHead", EyesAboveHead);
  f("eyesAhead", EyesAhead);
  f("glintTowardCamera", GlintTowardCamera);
}

// With the defaults this is 0.08 m above and 0.12 m ahead of the head position, then 0.45 m from
// there towards the camera. Without a main camera the last shift is left out.
Vec3 UM_SunMoon_BlindingSun::EyesOf(const AI& enemy) const {
  const Vec3 ahead = Normalized(Flat(enemy.Tf().Forward()));
  const Vec3 eyes = EnemyHead::PositionOf(enemy) + Vec3::Up * EyesAboveHead + ahead * EyesAhead;
  const Ref<Camera> camera = Camera::Main();
  return camera ? eyes + Normalized(camera->Tf().Position() - eyes) * GlintTowardCamera : eyes;
}

bool UM_SunMoon_BlindingSun::CanBlind(Ref<AI> enemy, bool evenLying) {
  return EnemyBlindness::CanBlind(enemy) && EnemyReactions::CanReact(enemy, evenLying);
}

class BlindingSunTracker : public PairWeaponTrackerOf<UM_SunMoon_BlindingSun> {
 public:
  bool IsPending(Ref<AI> enemy) const { return _pending.Has(enemy); }
  void OnFrame() override { _glints->Tick(); }

 private:
  void Begin() override {
    _glints = std::make_unique<EffectPool>(Data().GlintTemplate);
    OnEnd([this] { EndFlinches(); });
    ListenToWeaponHits({this, &BlindingSunTracker::OnHit});
    Preload(Data().BlindVfx, {this, [this](const Ptr<Template>& look) { _look = look; }});
  }

  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    // Lying enemies are accepted here, because the coroutine waits for them to rise. TryBlind asks
    // again without that allowance.
    if (!IsHeavyAttackPlaying() || !Data().CanBlind(&enemy, true) || !Rests().IsReady(&enemy)) return;
    // Add succeeds only for an enemy that isn't pending yet, so further heavy hits during the wait
    // start no second coroutine.
    if (_pending.Add(&enemy)) BlindOnceUp(&enemy).Detach();
  }
  Task<> BlindOnceUp(Ref<AI> enemy) {
    // Runs on every way out of the coroutine. An entry left behind would keep this enemy from ever
    // being blinded again.
    const Finally forget{[&] { _pending.Remove(enemy); }};
    co_await Wait::NextFrame(this);  // a blow that throws the enemy down does so in that frame
    // Death or removal ends the wait too, since such an enemy may never get up.
    co_await Wait::Until(this, [enemy] { return !enemy || !enemy->Health()->IsAlive() || !enemy->IsKnockedDown(); });
    if (enemy) TryBlind(*enemy);
  }

  void TryBlind(AI& enemy) {
    if (!Data().CanBlind(&enemy, false) || !Rests().IsReady(&enemy)) return;
    if (!EnemyClass::IsRegular(&enemy)) {
      _flinching.Prune();
      _flinching.Add(&enemy);
      EnemyBlindness::FlinchWhenFree(&enemy, Data().FlinchWindow, &Object(), EnemyStateKey());
      TrySay(&enemy, Data().PopupTextKey, Data().PopupColor);
    } else if (_blinds.TryStart(&enemy, Data().BlindDuration)) {
      DamagePopup::SpawnWord(enemy.Health(), {Data().BlindedTable, Data().BlindedKey}, Data().PopupColor);
    } else {
      // A blindness that didn't start costs no cooldown and shows no glint.
      return;
    }
    // Counted from the blinding and not from the hit: with 3 s of blindness and 10 s of cooldown,
    // 7 s remain once the enemy sees again.
    Rests().Start(&enemy, Data().PerEnemyCooldown);
    _glints->Play({Data().EyesOf(enemy), {}}, {.Lifetime = Data().GlintLifetime});
  }
  PerEnemyTimer& Rests() const { return Memory().Timer(Data().BlindKey); }

  bool Blind(AI& enemy) {
    return EnemyBlindness::Blind(&enemy, EnemyStateKey(), Data().BlindDuration, {_look, Data().BlindVfxAboveHead},
                                 &Object(), Data().FlinchWindow);
  }
  void EndBlindness(AI& enemy) { EnemyBlindness::End(&enemy, EnemyStateKey()); }
  void EndFlinches() {
    for (const auto& [enemy, flinches] : _flinching) EnemyBlindness::End(enemy, EnemyStateKey());
    _flinching.Clear();
  }

  Table<Ref<AI>, std::monostate> _pending;    // struck enemies, to be blinded or to flinch once they stand
  Table<Ref<AI>, std::monostate> _flinching;  // big enemies and bosses, who aren't blinded
  TimedEnemyStates _blinds{this, {this, &BlindingSunTracker::Blind}, {this, &BlindingSunTracker::EndBlindness}};
  Ptr<Template> _look;
  std::unique_ptr<EffectPool> _glints;
};
REGISTER_TYPE(UM_SunMoon_BlindingSun);

bool UM_SunMoon_BlindingSun::IsAboutToBlind(const Player& player, Ref<AI> enemy) {
  // The pending table also holds big enemies and bosses, who will only flinch, so they are ruled
  // out first.
  if (!EnemyClass::IsRegular(enemy) || !CanBlind(enemy, true)) return false;
  const auto sun = MechanicTracker::FindRunning<BlindingSunTracker>(player.Object());
  return sun && sun->IsPending(enemy);
}
