/*
 * Runs a checkpoint, from activating it to resting at it. It offers one interaction at a time:
 * rest if the save names this fountain as the active one, otherwise activation. Interact starts
 * Use, which asks the locks and then plays the matching animation. Activation writes the save and
 * takes the active look from the previous fountain; resting ends in a respawn of the hero.
 * _canInteract keeps a second use from starting meanwhile.
 */
#include "game/world/travel/revive_fountain.hpp"

#include "engine/core/start_up.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/sprite.hpp"
#include "game/animation/character_animator.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ReviveFountain);

namespace {
constexpr double RefusalPause = 1;
std::vector<Ref<ReviveFountain>> fountains;
}  // namespace

START_UP(ResetStatics, [] {
  fountains.clear();
  ReviveFountain::Activated.Clear();
});

const std::vector<Ref<ReviveFountain>>& ReviveFountain::Instances() { return fountains; }

// Null while no such fountain exists, for instance because its area isn't loaded.
Ref<ReviveFountain> ReviveFountain::WithGuid(::Guid guid) {
  auto found = std::ranges::find_if(fountains, [&](auto fountain) { return fountain && fountain->Guid() == guid; });
  return found == fountains.end() ? nullptr : *found;
}

void ReviveFountain::OnCreated() {
  MapPins::Add(this);
  fountains.push_back(this);
  ShowActive(false);
}

void ReviveFountain::OnFirstFrame() {
  // For the fountain in the save this restores the effects and ActiveInstance, and raises
  // Activated once more.
  if (IsActive()) Activate();
}

void ReviveFountain::OnDestroyed() {
  MapPins::Remove(this);
  std::erase(fountains, Ref<ReviveFountain>(this));
}

void ReviveFountain::ShowActive(bool isActive) {
  if (_activeVfx) {
    if (isActive)
      _activeVfx->Play();
    else
      _activeVfx->Stop();
  }
  for (auto object : _onActive)
    if (object) object->SetActive(isActive);
}

void ReviveFountain::Activate() {
  // The previous fountain goes dark first, so that two don't look active at once.
  if (ActiveInstance && ActiveInstance.Get() != this) ActiveInstance->ShowActive(false);
  ShowActive(true);
  auto& saved = Facade::Storage->CurrentCharacterStorage().Progress.ActiveFountain;
  saved.Fountain = Guid();
  saved.Position = Tf().Position();
  WasActivated() = true;
  ActiveInstance = this;
  // Raised last, so that handlers find the save and ActiveInstance already up to date.
  Activated.RaiseGuarded();
}

Vec3 ReviveFountain::RandomSpawnPoint() const {
  return _spawnPoints.empty() ? Tf().Position() : _spawnPoints[Random::Int(0, int(_spawnPoints.size()))]->Position();
}

Vec3 ReviveFountain::FarthestSpawnPoint(Vec3 from) const {
  // Squares are enough to compare: points 3 and 5 away give 9 and 25, and the second is chosen.
  auto distance = [&](Ref<Transform> point) { return LengthSquared(point->Position() - from); };
  return _spawnPoints.empty() ? Tf().Position() : std::ranges::max(_spawnPoints, {}, distance)->Position();
}

void ReviveFountain::PlacePlayer(Ref<PlayerMover> mover) const {
  if (mover) mover->Warp(RandomSpawnPoint());
}

Task<Ptr<Sprite>> ReviveFountain::Offer::IconProvider() { return AssetRef<Sprite>(std::string(Icon)).LoadSafe(); }

std::span<const Ref<IInteraction>> ReviveFountain::Interactions() {
  _offered = IsActive() ? &_rest : &_activation;
  // The span points to the member _offered, so it outlives this call, but the next call changes
  // what it shows.
  return {&_offered, 1};
}

void ReviveFountain::Interact(IInteraction& interaction, PlayerInteractor& interactor) {
  Use(&interaction, &interactor).Detach();
}

Task<> ReviveFountain::Use(Ref<IInteraction> interaction, Ref<PlayerInteractor> interactor) {
  {
    _canInteract = false;
    // Runs at the end of this block, whichever way it is left. After a refusal the fountain
    // therefore stays closed for RefusalPause, one second. The block ends before the animations
    // start, because they handle the flag themselves.
    Finally offerAgain{[&] { _canInteract = true; }};
    if (!co_await _validators.Pass(interactor)) {
      co_await Wait::Seconds(RefusalPause, this);
      co_return;
    }
  }
  if (interaction.Get() == &_activation) co_await ActivateByHand(interactor);
  if (interaction.Get() == &_rest) co_await Rest(interactor);
}

Task<> ReviveFountain::ActivateByHand(Ref<PlayerInteractor> interactor) {
  auto touching = interactor->Player().Animator()->PlayLocked("Unarmed-Activate");
  // The flag is still untouched here, so if the animation can't start, the hero can try again at
  // once.
  if (!touching->EntranceSuccess()) co_return;
  _canInteract = false;
  interactor->Player().Mover().RotateToTarget(Tf().Position());
  // The fountain is activated at the animation's Hit event, not at its start. Without that event
  // nothing is saved.
  if (co_await touching->WaitForEvent("Hit") && Alive()) {
    Activate();
    SoundManager::PlaySfx(Tf().Position(), _activateSfx);
    co_await touching->WaitForExit();
  }
  _canInteract = true;
}

Task<> ReviveFountain::Rest(Ref<PlayerInteractor> interactor) {
  auto sitting = interactor->Player().Animator()->PlayLocked("Relax-Sit-Sitdown");
  if (!sitting->EntranceSuccess()) co_return;
  _canInteract = false;
  SoundManager::PlaySfx(interactor->Tf().Position(), _restSfx);
  co_await sitting->WaitForExit();
  if (!Alive()) co_return;  // the player has left for the menu meanwhile
  if (interactor->Player().Health()->IsAlive())
    co_await Gameplay::RespawnPlayerAsync("fountain-rest");
  else
    _canInteract = true;  // he was killed as he sat down, which other code handles
}

void ReviveFountain::Describe(Fields& f) {
  // This override doesn't call the base's, so it lists the GUID itself, here as a required field.
  f("guid", _guid, Fill::Required);
  f("onActive", _onActive);
  f("activeVfx", _activeVfx);
  f("activateSfx", _activateSfx);
  f("restSfx", _restSfx);
  f("spawnPoints", _spawnPoints);
}
