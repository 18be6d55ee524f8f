/*
 * Keeps a flock of reusable birds around a tracked position, usually the main camera. MakeBirds
 * clones them all in advance, inactive; SpawnBird switches one on out of sight, and Unspawn
 * switches it off again. OnFrame checks one landing place per frame and, about once a second, the
 * number of birds. The places found near the tracked position are what BirdFindTarget chooses
 * from, both for new birds and for those that ask to leave. _activeBirds must match the number of
 * birds switched on, as it decides whether more may appear.
 */
#include "game/world/birds/ambient_bird_controller.hpp"

#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/core/start_up.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/physics.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/world/birds/ambient_bird.hpp"
#include "game/world/birds/bird_chance.hpp"
#include "game/world/birds/bird_targets.hpp"

REGISTER_TYPE(AmbientBirdController);
START_UP(ResetStatics, [] { BirdChance::Source = QuickRandom(); });

namespace {
constexpr double UpdateSeconds = 1;
constexpr float ExtraBirdChance = 0.05f;
constexpr float PerchArea = 0.3f;  // a perch attracts as many birds as this many square metres of ground

std::vector<Ref<AmbientBirdController>> flocks;
Ref<Transform> sharedTrackTarget;

template <class Target> void KeepIfNear(std::vector<Ref<Target>>& near, Ref<Target> target, Vec3 to, float within) {
  if (Distance(target->Tf().Position(), to) < within)
    AddUnique(near, target);
  else
    std::erase(near, target);
}

// Targets that were destroyed or no longer run are both dropped.
template <class Target> void DropGone(std::vector<Ref<Target>>& targets) {
  std::erase_if(targets, [](Ref<Target> target) { return !target || !target->Running(); });
}
}  // namespace

std::span<const Ref<AmbientBirdController>> AmbientBirdController::Instances() { return flocks; }
void AmbientBirdController::SetSharedTrackTarget(Ref<Transform> target) { sharedTrackTarget = target; }

void AmbientBirdController::Describe(Fields& f) {
  f("idealNumberOfBirds", _idealNumberOfBirds);
  f("maximumNumberOfBirds", _maximumNumberOfBirds);
  f("unspawnDistance", _unspawnDistance);
  f("collideWithObjects", _collideWithObjects);
  f("groundLayer", _groundLayer);
  f("birdScale", _birdScale);
  f("species", _species);
}

void AmbientBirdController::OnEnabled() {
  flocks.emplace_back(this);
  _nextUpdate = Time::Now() + UpdateSeconds;
}

void AmbientBirdController::OnDisabled() { std::erase(flocks, Ref<AmbientBirdController>(this)); }

Task<> AmbientBirdController::MakeBirds() {
  // The ideal stays at least one below the maximum, which leaves room for the occasional extra
  // bird: with a maximum of 10, an ideal of 15 becomes 9.
  _idealNumberOfBirds = std::min(_idealNumberOfBirds, _maximumNumberOfBirds - 1);
  const auto templates = co_await Assets::LoadAll<Template>("birds").ReleaseWith(Object()).Wait();
  // The controller may have been destroyed during the load, and its members must not be touched
  // then.
  if (!Alive()) co_return;
  auto named = [&](std::string_view name) -> SceneObject& {
    const auto found = std::ranges::find(templates, name, [](const Ptr<Template>& one) { return one->AssetName(); });
    if (found == templates.end()) throw std::runtime_error(fmt::format("no \"{}\" has the label \"birds\"", name));
    return (*found)->Root();
  };

  // Without species there is nothing to draw from, so the flock stays empty.
  for (int i = 0; i < _maximumNumberOfBirds && !_species.empty(); ++i) {
    SceneObject& bird = Clone(named(BirdChance::AnyOf(_species)), Place::At({}, {}, &Tf()), [this](SceneObject& copy) {
      copy.Tf().SetLocalScale(copy.Tf().LocalScale() * _birdScale);
      copy.SetActive(false);
    });
    _birds.push_back(bird.Find<AmbientBird>());
    _birds.back()->SetController(*this);
  }
  _featherEmitter = Clone(named("featherEmitter"), Place::Under(Tf())).Find<ParticleSystem>();
}

void AmbientBirdController::OnFrame() {
  UpdateTargets();
  if (Time::Now() < _nextUpdate) return;
  // Adding to the old time keeps a steady rhythm. After a hitch of three seconds, the missed
  // updates run one per frame until the clock is caught up.
  _nextUpdate += UpdateSeconds;
  UpdateBirds();
}

// Spreads the distance checks over many frames. With 3 grounds and 2 perches, indices 0 to 2 check
// the grounds, 3 and 4 the perches, and 5 removes the targets that are gone and starts over.
void AmbientBirdController::UpdateTargets() {
  const auto& grounds = AmbientBirdGroundTarget::All;
  const auto& perches = AmbientBirdPerchTarget::All;
  const size_t index = _targetIndex++;
  if (index < grounds.size()) {
    KeepIfNear(_groundTargets, grounds[index], TrackedPosition(), _unspawnDistance);
  } else if (index - grounds.size() < perches.size()) {
    KeepIfNear(_perchTargets, perches[index - grounds.size()], TrackedPosition(), _unspawnDistance);
  } else {
    DropGone(_groundTargets);
    DropGone(_perchTargets);
    _targetIndex = 0;
  }
}

void AmbientBirdController::UpdateBirds() {
  if (_birds.empty()) return;
  // With an ideal of 5 and a maximum of 10, a flock of 4 grows at each update, one of 7 only with
  // a chance of 0.05, and one of 10 not at all.
  if (AreThereActiveTargets() && (_activeBirds < _idealNumberOfBirds ||
                                  (_activeBirds < _maximumNumberOfBirds && BirdChance::Value() < ExtraBirdChance)))
    SpawnBird();

  // Only one bird is checked per update, so a flock of 20 takes about 20 seconds to go round.
  AmbientBird& bird = *_birds[_birdIndex];
  const Vec3 position = bird.Tf().Position();
  if (bird.Object().ActiveSelf() && BirdOffCamera(position) && Distance(position, TrackedPosition()) > _unspawnDistance)
    Unspawn(bird);
  _birdIndex = (_birdIndex + 1) % _birds.size();
}

// Searches from a random bird and wraps around, so that an inactive one is found if there is any:
// with 5 birds and a start at 3, the order is 3, 4, 0, 1, 2.
void AmbientBirdController::SpawnBird() {
  if (_pause || _birds.empty()) return;
  const auto first = size_t(BirdChance::Int(0, int(_birds.size())));
  for (size_t i = 0; i < _birds.size(); ++i) {
    AmbientBird& bird = *_birds[(first + i) % _birds.size()];
    if (bird.Object().ActiveSelf()) continue;
    const auto position = FindPositionOffCamera();
    // Nothing has changed yet, so a later update can simply try again.
    if (!position) return;
    // The place is set before the bird is switched on, because a bird that died earlier revives
    // and flies off as soon as it is enabled.
    bird.Tf().SetPosition(*position);
    bird.Object().SetActive(true);
    ++_activeBirds;
    BirdFindTarget(bird);
    return;
  }
}

void AmbientBirdController::SpawnAmount(int amount) {
  for (int i = 0; i <= amount; ++i) SpawnBird();
}

// Call it only for an active bird, or the count drops too low and too many birds appear. Switching
// the object off also cancels its flight, before the bird is moved.
void AmbientBirdController::Unspawn(AmbientBird& bird) {
  bird.Object().SetActive(false);
  bird.Tf().SetPosition({});
  --_activeBirds;
}

void AmbientBirdController::BirdFindTarget(AmbientBird& bird) {
  // A target may have gone since the last round of UpdateTargets, and the code below reads from
  // each of them.
  DropGone(_groundTargets);
  DropGone(_perchTargets);
  if (!AreThereActiveTargets()) {
    // With nowhere to land, the bird heads for a random point in the air around the tracked
    // position.
    const Vec3 away{float(BirdChance::Int(-100, 100)), float(BirdChance::Int(5, 10)),
                    float(BirdChance::Int(-100, 100))};
    bird.FlyToTarget(TrackedPosition() + away);
    return;
  }

  float groundArea = 0;
  for (const auto ground : _groundTargets) groundArea += ground->Area();
  const float perchArea = PerchArea * float(_perchTargets.size());
  // Ground is chosen in proportion to its area. With 6 square metres of ground and 10 perches,
  // which count as 3, the chance is 6 / 9. Without ground the chance is 0, so the empty list is
  // not drawn from.
  if (_perchTargets.empty() || BirdChance::Value() < groundArea / (perchArea + groundArea)) {
    const auto ground = BirdChance::AnyOf(_groundTargets);
    bird.FlyToTarget(ground->FindPoint(_groundLayer), &ground->Object());
  } else {
    const auto perch = BirdChance::AnyOf(_perchTargets);
    bird.FlyToTarget(perch->Tf().Position(), &perch->Object());
  }
}

void AmbientBirdController::FeatherEmit(Vec3 position) const {
  // The emitter is made last in MakeBirds, so there is none until that has finished.
  if (!_featherEmitter) return;
  _featherEmitter->Tf().SetPosition(position);
  _featherEmitter->Play();
}

// Birds waiting to be reused are skipped, so orders reach only those that are switched on.
void AmbientBirdController::ForEachActive(void (AmbientBird::*order)()) const {
  for (const auto bird : _birds)
    if (bird->Object().ActiveSelf()) std::invoke(order, *bird);
}

void AmbientBirdController::AllFlee() const {
  if (!_pause) ForEachActive(&AmbientBird::Flee);
}

void AmbientBirdController::AllPause() {
  // This also stops SpawnBird, so that no moving bird joins a paused flock.
  _pause = true;
  ForEachActive(&AmbientBird::PauseBird);
}

void AmbientBirdController::AllUnPause() {
  _pause = false;
  ForEachActive(&AmbientBird::UnPauseBird);
}

void AmbientBirdController::Pause() {
  if (_pause)
    AllUnPause();
  else
    AllPause();
}

// The shared target comes first, for all flocks alike, then the main camera, and the controller's
// own place only if there is neither.
Vec3 AmbientBirdController::TrackedPosition() const {
  if (sharedTrackTarget) return sharedTrackTarget->Position();
  return Camera::Main() ? Camera::Main()->Tf().Position() : Tf().Position();
}

bool AmbientBirdController::BirdOffCamera(Vec3 position) {
  // With no camera, no one can see the bird, so it may vanish anywhere.
  if (!Camera::Main()) return true;
  // The visible part of the viewport runs from 0 to 1 on both axes, so an X of 1.2 is off to the
  // side.
  const Vec3 seen = Camera::Main()->ToViewport(position);
  return seen.X < 0 || seen.X > 1 || seen.Y < 0 || seen.Y > 1;
}

// Returns a point behind the camera, or nullopt if something is in the way there.
std::optional<Vec3> AmbientBirdController::FindPositionOffCamera() {
  constexpr int Tries = 36;
  if (!Camera::Main()) return std::nullopt;
  const Transform& eye = Camera::Main()->Tf();
  const Vec3 scatter{BirdChance::Offset(), BirdChance::Offset(), BirdChance::Offset()};
  // Subtracting the forward direction points backwards; the scatter varies it from one spawn to
  // the next.
  const Vec3 direction = scatter - eye.Forward();
  // The direction is drawn once and only the distance changes. A wall 1 away in that direction
  // blocks all the tries, and the bird has to wait for another update.
  for (int i = 0; i < Tries; ++i) {
    const auto distance = float(BirdChance::Int(2, 10));
    if (!Physics::Ray(eye.Position(), Normalized(direction), distance)) return eye.Position() + direction * distance;
  }
  return std::nullopt;
}
