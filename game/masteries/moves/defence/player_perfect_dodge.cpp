/*
 * Lets the hero escape a blow or projectile just before it lands. The mover asks a hook for an
 * attack to dodge, and gets back a callback that runs Dodge on the attack found. A blow is then
 * made harmless through PlayerParry's guard, and a projectile through a damage validation handler
 * that recognises it as dodged. The predicted time to hit drives what follows: how long the
 * afterimage stays, how long the guard lasts and when the miss is shown.
 */
#include "game/masteries/moves/defence/player_perfect_dodge.hpp"

#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/tween/tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/damage_origin.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerPerfectDodge);

void PlayerPerfectDodge::OnFirstFrame() {
  // The callback keeps its own copy of the strike, so the dodge uses the attacker and the time
  // found when the mover asked, without searching again.
  _player->Mover().PerfectDodge = {this, [this]() -> Callback<void()> {
                                     const auto strike = TryFindStrike();
                                     if (!strike) return nullptr;
                                     return {this, [this, strike] { Dodge(*strike); }};
                                   }};
  _player->Health()->DamageValidation.Set(DamageValidationId::PerfectDodge, this,
                                          &PlayerPerfectDodge::RefuseDodgedProjectile);
  LoadAfterimage().Detach();
}

// The fade goes first because its steps and its end callback use the afterimage and its material.
void PlayerPerfectDodge::OnDestroyed() {
  _fade.Kill();
  _afterimage.Dispose();
}

std::optional<PlayerPerfectDodge::Strike> PlayerPerfectDodge::TryFindStrike() const {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  if (!rogue || !IsLearned(rogue->PerfectDodge)) return std::nullopt;
  if (!_player->Health()->IsAlive() || _player->Exhaustion().IsExhausted()) return std::nullopt;

  const float window = rogue->PerfectDodge->Window();
  // Blows from any side count here, and so do those that can't be parried.
  const auto blow = _parry->IncomingStrike(window, true, false);
  const auto shot = TryFindProjectile(window);
  auto timeOf = [](const auto& strike) { return strike ? std::optional(strike->TimeToHit) : std::nullopt; };
  if (ShotLandsFirst(window, timeOf(blow), timeOf(shot))) return shot;
  if (!blow || !RogueMastery_PerfectDodge::IsInWindow(blow->TimeToHit, window)) return std::nullopt;
  return Strike{.Attacker = blow->Attacker, .TimeToHit = blow->TimeToHit};
}

// Picks between the two kinds of attack. A shot wins if it is in the window and no blow in the
// window comes before it or at the same moment. With a blow at 0.10 s and a shot at 0.15 s, both
// in the window, the blow wins; if IsInWindow refuses that blow, the shot does.
bool PlayerPerfectDodge::ShotLandsFirst(float window, std::optional<float> timeToStrike,
                                        std::optional<float> timeToShot) {
  auto isInWindow = [&](float time) { return RogueMastery_PerfectDodge::IsInWindow(time, window); };
  if (!timeToShot || !isInWindow(*timeToShot)) return false;
  return !timeToStrike || *timeToStrike > *timeToShot || !isInWindow(*timeToStrike);
}

std::optional<PlayerPerfectDodge::Strike> PlayerPerfectDodge::TryFindProjectile(float window) const {
  const CharacterController& controller = _player->Mover().Mover();
  const Vec3 body = controller.Tf().ToWorld(controller.Center());
  std::optional<Strike> soonest;
  for (const Ref<Projectile>& shot : Projectile::Flying()) {
    if (!shot || shot->DodgedBy() || !CanHurtTheHero(shot->Layers, IsOwnedByHero(*shot))) continue;
    // The search looks twice as far as the window because TryGetProjectileHit rejects a minimum at
    // the very end of its range. A shot that is nearest just as the window ends would otherwise be
    // missed. ShotLandsFirst applies the real window later.
    const auto time = TryGetProjectileHit(shot->TipPosition(), shot->Velocity, Physics::Gravity() * shot->GravityScale,
                                          body, _projectileReach, 2 * window);
    if (time && (!soonest || *time < soonest->TimeToHit)) soonest = {.Projectile = shot, .TimeToHit = *time};
  }
  return soonest;
}

// Samples the flight path coarsely, then narrows down the moment of least distance. The body is
// taken to stand still. With a lookAhead of 0.4 s the samples are 0.004 s apart, so the refinement
// starts with a span of 0.008 s.
std::optional<float> PlayerPerfectDodge::TryGetProjectileHit(Vec3 position, Vec3 velocity, Vec3 gravity, Vec3 body,
                                                             float reach, float lookAhead) {
  constexpr int Samples = 100, Refinements = 20;
  if (lookAhead <= 0) return std::nullopt;
  auto distanceAt = [&](float time) {
    // Distances stay squared, which keeps their order and saves a root, so the final test compares
    // with reach * reach.
    return LengthSquared(position + velocity * time + gravity * (time * time / 2) - body);
  };
  const float step = lookAhead / Samples;
  int nearest = 0;
  float least = distanceAt(0);
  for (int i = 1; i <= Samples; ++i)
    if (const float distance = distanceAt(step * float(i)); distance < least) {
      nearest = i;
      least = distance;
    }
  // This also keeps both neighbours of the nearest sample inside the range. A shot that hangs
  // still relative to the body leaves `nearest` at 0 and ends here too.
  if (nearest == 0 || nearest == Samples) return std::nullopt;  // it flies away, or needs more than `lookAhead`

  float low = step * float(nearest - 1), high = step * float(nearest + 1);
  for (int i = 0; i < Refinements; ++i) {
    // Each round drops the outer third next to the farther point, which can't hold the minimum
    // while the distance has a single dip in the span. Twenty rounds shrink the span to about
    // 0.0003 of its width.
    const float third = (high - low) / 3, first = low + third, second = low + 2 * third;
    if (distanceAt(second) > distanceAt(first))
      high = second;
    else
      low = first;
  }
  const float time = (low + high) / 2;
  return distanceAt(time) <= reach * reach ? std::optional(time) : std::nullopt;
}

bool PlayerPerfectDodge::CanHurtTheHero(LayerMask layers, bool ownedByHero) {
  return !ownedByHero && (layers & Layers::Mask({"player", "player-controller"})) != LayerMask{};
}

// The owner may sit anywhere below the player in the hierarchy. A projectile without an owner
// doesn't count as his, so it can be dodged.
bool PlayerPerfectDodge::IsOwnedByHero(const Projectile& projectile) const {
  const Ref<SceneObject> owner = projectile.Owner();
  return owner && owner->Tf().IsUnder(_player->Tf());
}

Ref<AI> PlayerPerfectDodge::Shooter(const Projectile& projectile) {
  const Ref<SceneObject> root = DamageOrigin::RootOf(&projectile);
  return root ? root->Find<AI>() : nullptr;
}

void PlayerPerfectDodge::Dodge(const Strike& strike) {
  // The position is kept now because the miss is shown here later, when the hero may have moved
  // away.
  const Vec3 spot = Tf().Position();
  if (!AfterimageStandIns.Any()) ShowAfterimage(strike.TimeToHit);
  SoundManager::PlaySfx(_dodgeSfx, spot).Detach();

  Ref<AI> attacker = strike.Attacker;
  if (strike.Projectile) {
    strike.Projectile->LetPass(&_player->Object());
    attacker = Shooter(*strike.Projectile);
    LetShotPass(strike.Projectile, strike.TimeToHit, spot).Detach();
  } else if (attacker) {
    // The guard starts now, not when the blow lands, so it has to cover the wait as well: a blow
    // 0.2 s away is guarded against for 0.15 + 0.2 = 0.35 s.
    _parry->Guard(*attacker, _guardAfterHit + strike.TimeToHit);
    LetBlowPass(attacker, strike.TimeToHit, spot).Detach();
  }
  // Raised at once, before the attack would have landed. A projectile whose shooter can't be found
  // is still dodged, but raises nothing.
  if (attacker) Dodged.RaiseLogged(*attacker);
}

Task<> PlayerPerfectDodge::LetShotPass(Ref<Projectile> projectile, float timeToHit, Vec3 spot) const {
  co_await Wait::Seconds(timeToHit, this);
  // The projectile may have been destroyed or switched off during the wait, and then no miss is
  // shown.
  if (projectile && projectile->Enabled()) Whiff(spot);
}

Task<> PlayerPerfectDodge::LetBlowPass(Ref<AI> attacker, float timeToHit, Vec3 spot) const {
  co_await Wait::Seconds(timeToHit, this);
  // The attacker may have died or vanished during the wait, so he is checked again before he is
  // staggered.
  if (!attacker || !attacker->Health()->IsAlive()) co_return;
  Whiff(spot);
  _parry->Stagger(*attacker);
}

void PlayerPerfectDodge::Whiff(Vec3 spot) const {
  const Vec3 point = spot + Vec3::Up * _popupHeight;
  SoundManager::PlaySfx(_whiffSfx, point).Detach();
  DamagePopup::Spawn(point, LocString("Mastery", "Rogue-PerfectDodge-Name"), _popupColor);
}

void PlayerPerfectDodge::RefuseDodgedProjectile(DamageValidationEventArgs& hit) const {
  const auto shot = hit.Damager ? hit.Damager->Find<Projectile>() : nullptr;
  if (shot && shot->IsDodgedBy(_player->Object())) hit.ModifiedDamage = 0;
}

Task<> PlayerPerfectDodge::LoadAfterimage() {
  const Ptr<Material> original = co_await _afterimageMaterial.LoadSafe(&Object());
  // The component may have been destroyed while the material loaded, so this check must come
  // before its fields are touched.
  if (!original || !Alive()) co_return;
  // Fading changes the colour of the material, so it works on a copy and leaves the loaded asset
  // as it is.
  _material = original->Copy("PerfectDodge-Afterimage");
  _materialColor = _material->Get<Color>(_colorProperty);
  _materialColor.A = _opacity;
}

void PlayerPerfectDodge::ShowAfterimage(float hold) {
  if (!_material) return;
  // An earlier fade that was still running would change the alpha of the new image and hide it
  // when done.
  _fade.Kill();
  _afterimage.Capture(&_player->Object(), _material, _skippedRenderer);
  auto setAlpha = [this](float alpha) {
    Color color = _materialColor;
    color.A = alpha;
    _material->Set(_colorProperty, color);
  };
  // The last fade may have left the material transparent, and the tween waits for `hold` before it
  // starts. With a hold of 0.2 s the image is gone after 0.2 + 0.4 = 0.6 s.
  setAlpha(_opacity);
  _fade = Tweens::Value(this, _opacity, 0.f, _fadeDuration, setAlpha).Delay(hold).OnDone(this, [this] {
    _afterimage.Hide();
  });
}

void PlayerPerfectDodge::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("parry", _parry, Fill::Self);
  f("guardAfterHit", _guardAfterHit);
  f("projectileReach", _projectileReach);
  f("afterimageMaterial", _afterimageMaterial);
  f("colorProperty", _colorProperty);
  f("opacity", _opacity);
  f("fadeDuration", _fadeDuration);
  f("skippedRenderer", _skippedRenderer);
  f("dodgeSfx", _dodgeSfx);
  f("whiffSfx", _whiffSfx);
  f("popupColor", _popupColor);
  f("popupHeight", _popupHeight);
}
