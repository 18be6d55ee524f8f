/*
 * The bush shakes when a character enters, leaves or moves about inside its trigger, and when a
 * weapon or projectile strikes it. The trigger's events keep a list of the characters inside, and
 * the component stays enabled, and so checks them every frame, only while somebody is there. Both
 * kinds of shake end in Shake and share one time stamp. A bush with the hero in it also joins a
 * shared list, which HidesPlayerAt searches.
 */
#include "game/world/plants/interactable_bush.hpp"

#include "engine/core/start_up.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/world/triggers/arena_character_trigger.hpp"

REGISTER_TYPE(InteractableBush);

static std::vector<Ref<InteractableBush>> aroundPlayer;
START_UP(ResetStatics, [] { aroundPlayer.clear(); });

bool InteractableBush::HidesPlayerAt(Vec3 position, float reach) {
  return std::ranges::any_of(aroundPlayer, [&](auto bush) {
    // Scale only widens the reach: with a reach of 1.5, a bush of scale 2 covers 3 m, and one of
    // scale 0.5 still covers 1.5 m.
    return bush &&
           Length(Flat(bush->Tf().Position() - position)) <= std::max(1.f, std::abs(bush->Tf().Scale().X)) * reach;
  });
}

float InteractableBush::RustleVolumeOf(Ref<CharacterBase> character) {
  const auto hero = character.As<Player>();
  return hero ? hero->Mover().BushRustleVolume() : 1;
}

void InteractableBush::OnCreated() {
  _upright = Tf().LocalRotation();
  if (_vfx) _vfx->Stop();
  _trigger->CharacterAdded.Add(this, &InteractableBush::OnCharacterAdded);
  _trigger->CharacterRemoved.Add(this, &InteractableBush::OnCharacterRemoved);
  SetEnabled(false);  // until somebody is inside
}

void InteractableBush::OnCharacterAdded(CharacterBase& character) {
  _trackedCharacters.push_back({&character, {character.Tf().Position(), character.Tf().Rotation()}});
  if (character.IsHero()) HoldPlayer(true);
  DoHitReaction(&character, true);
  SetEnabled(!_trigger->Characters().empty());
}

void InteractableBush::OnCharacterRemoved(Ref<CharacterBase> character) {
  std::erase_if(_trackedCharacters, [&](auto& tracked) { return tracked.Character == character; });
  if (character && character->IsHero()) HoldPlayer(false);
  DoHitReaction(character, false);
  SetEnabled(!_trigger->Characters().empty());
}

void InteractableBush::OnFrame() {
  for (auto& [character, lastSeen] : _trackedCharacters) {
    if (!character) continue;
    const Pose now{character->Tf().Position(), character->Tf().Rotation()};
    // The pose is compared with the last one that passed a threshold, not with last frame's, so
    // slow steps add up. The limit is a square, so a move counts from about 0.32 m.
    const bool hasMoved = LengthSquared(now.Position - lastSeen.Position) > MoveThreshold;
    if (!hasMoved && Angle(now.Rotation, lastSeen.Rotation) <= RotationThreshold) continue;
    lastSeen = now;
    DoHitReaction(character, true);
  }
}

void InteractableBush::HoldPlayer(bool holds) {
  // Repeated calls change nothing, so the bush is in the list at most once, though both leaving
  // and disabling let go of the hero.
  if (std::exchange(_holdsPlayer, holds) == holds) return;
  if (holds)
    aroundPlayer.push_back(this);
  else
    std::erase(aroundPlayer, Ref<InteractableBush>(this));
}

void InteractableBush::DoHitReaction(Ref<CharacterBase> character, bool entering) {
  if (!character || Time::Now() - _lastShakeTime < ShakeCooldownCharacter) return;
  const Vec3 away = Normalized(Tf().Position() - character->Tf().Position());
  Shake(entering ? away : -away, RustleVolumeOf(character));
}

void InteractableBush::Shake(Vec3 direction, float volume) {
  if (Time::Now() - _lastShakeTime < ShakeCooldownWeapon) return;
  _lastShakeTime = Time::Now();
  // A volume of 0 mutes the rustle, but the bush still swings.
  if (_sfx && volume > 0) SoundManager::PlaySfx(_sfx, Tf().Position(), false, volume);
  if (_vfx) _vfx->Play();
  // Bigger bushes turn less: with a shake scale of 1, a bush of scale 1 gets 20 degrees and one of
  // scale 2 gets 15.
  const float angle = _shakeScale * Lerp(AngleMin, AngleMax, 1 - 0.5f * Tf().Scale().X);
  // A swing ends where it began: one that began in the middle of another would leave the bush askew.
  _swing.Kill();
  Tf().SetLocalRotation(_upright);
  _swing = Tweens::PunchTurn(Tf(), Flat(direction) * angle, 1, 4, 1);
}

bool InteractableBush::ValidateHit(Projectile& projectile, const CastHit&) {
  Shake(Normalized(projectile.Velocity));
  return true;
}

void InteractableBush::Describe(Fields& f) {
  f("trigger", _trigger, Fill::Self);
  f("vfx", _vfx, Fill::Child);
  f("sfx", _sfx);
  f("shakeScale", _shakeScale);
}
