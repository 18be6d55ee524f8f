/*
 * Opens and closes a room's gates with its trigger, spawns enemies for it, and finds those that
 * stay too long. The trigger's events drive the gates and also keep a list of entry times, from
 * which LingeringEnemies picks the monsters that LeadOut can then move outside. OnEnabled
 * registers the room for the static checks and OnDisabled takes it out again, so those go by the
 * rooms enabled at the moment.
 */
#include "game/arena/arena_spawner.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/physics/collider.hpp"
#include "engine/scene/scene.hpp"
#include "game/arena/arena_wave_settings.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/gates/auto_controlled_gates.hpp"
#include "game/world/triggers/arena_character_trigger.hpp"

REGISTER_TYPE(ArenaSpawner);

namespace {
constexpr double GatesCloseAfter = 1;

std::vector<Ref<ArenaSpawner>> enabledRooms;

void Configure(AsyncObjectSpawner& spawner, const ArenaEnemySettings& enemy) {
  spawner.Template = enemy.Prefab;
  spawner.UseCache = false;
  if (enemy.EquipmentPreset) spawner.Overrides.Set({.Name = "preset", .Object = enemy.EquipmentPreset.Get()});
  spawner.Overrides.Set({.Name = "target-player"});
  spawner.Overrides.Set({.Name = "level", .Int = std::max(1, enemy.Level)});
  if (enemy.KillTimer) spawner.Overrides.Set({.Name = "kill-timer", .Float = *enemy.KillTimer});
}
}  // namespace
START_UP(ResetStatics, [] { enabledRooms.clear(); });

void ArenaSpawner::Describe(Fields& f) {
  f("gates", _gates, Fill::Child);
  f("openGatesTrigger", _openGatesTrigger, Fill::Child);
  f("spawnPointsParent", _spawnPointsParent, Fill::Required);
  f("exitMargin", _exitMargin);
  f("exitGroundRadius", _exitGroundRadius);
}

void ArenaSpawner::Validate(Checker& check) const {
  check.Expect(_spawnPointsParent && !_spawnPointsParent->Children().empty(), "has no spawn points");
}

bool ArenaSpawner::IsInSpawnRoom(Ref<CharacterBase> character) { return TargetFinder::IsInSpawnRoom(character); }

bool ArenaSpawner::IsInSpawnRoomArea(Vec3 point) {
  return std::ranges::any_of(enabledRooms, [&](Ref<ArenaSpawner> room) { return room && room->AreaContains(point); });
}

void ArenaSpawner::OnEnabled() {
  enabledRooms.push_back(this);
  TargetFinder::SpawnRooms.Set(this, &ArenaSpawner::Holds);
  _openGatesTrigger->CharacterAdded.Add(this, &ArenaSpawner::OnEntered);
  _openGatesTrigger->CharacterRemoved.Add(this, &ArenaSpawner::OnLeft);
}

void ArenaSpawner::OnDisabled() {
  std::erase(enabledRooms, Ref<ArenaSpawner>(this));
  TargetFinder::SpawnRooms.Remove(this);
  // While disabled, the room isn't told who leaves, so the old entry times would be wrong later.
  _enteredAt.clear();
  if (!_openGatesTrigger) return;
  _openGatesTrigger->CharacterAdded.Remove(this, &ArenaSpawner::OnEntered);
  _openGatesTrigger->CharacterRemoved.Remove(this, &ArenaSpawner::OnLeft);
}

void ArenaSpawner::OnFirstFrame() {
  _openGatesTrigger->Activator.Activated.Add(_gates.Get(), &AutoControlledGates::Open);
  _openGatesTrigger->Activator.Deactivated.Add(this, &ArenaSpawner::CloseGatesSoon);
}

// Each deactivation starts its own wait. The trigger is asked again at the end, because somebody
// may have come in during the delay or while the hero stood on the grate.
Task<> ArenaSpawner::CloseGatesSoon() {
  co_await Wait::Seconds(GatesCloseAfter, this);
  co_await Wait::Until(this, [this] { return !IsHeroOnGrate(); });
  if (!_openGatesTrigger->Activator.IsActive()) _gates->Close();
}

// While the hero stands there, the gates mustn't close: their grate rises out of the ground, and would lift him.
bool ArenaSpawner::IsHeroOnGrate() const {
  // Measured in the gates' own space: 2 to either side and 0.7 in front or behind, whichever way
  // the gates face.
  constexpr float HalfWidth = 2, Reach = 0.7f;
  if (!Facade::Player) return false;
  const Vec3 place = _gates->Tf().ToLocal(Facade::Player->Tf().Position());
  return std::abs(place.X) < HalfWidth && std::abs(place.Z) < Reach;
}

bool ArenaSpawner::Holds(const CharacterBase& character) const {
  return std::ranges::any_of(_openGatesTrigger->Characters(), [&](auto inside) { return inside.Get() == &character; });
}

bool ArenaSpawner::IsHeroInside() const { return Facade::Player && Holds(*Facade::Player); }

Bounds ArenaSpawner::RoomArea() const {
  const auto volume = _openGatesTrigger->Find<Collider>();
  return volume ? volume->WorldBounds() : Bounds::Around(Tf().Position(), {});
}

bool ArenaSpawner::AreaContains(Vec3 point) const {
  const Bounds area = RoomArea();
  // Taking the height of the centre makes this a test of X and Z alone.
  return area.Contains({point.X, area.Center().Y, point.Z});
}

// Goes from the gates outwards until it is past the edge of the area by the margin. With extents
// of 5 by 4 and the gates 3 from the centre along X, X gives 5 and Z infinity, so the edge is at
// 5; with a margin of 1 the point lies 5 - 3 + 1 = 3 beyond the gates. Gates outside the area add
// only the margin. Gates right at the centre give no direction, and their own position is
// returned.
Vec3 ArenaSpawner::ExitPoint() const {
  const Bounds area = RoomArea();
  const Vec3 gates = _gates->Tf().Position(), toGates = Flat(gates - area.Center()), out = Normalized(toGates);
  if (out == Vec3{}) return gates;
  auto toSide = [](float extent, float share) { return share == 0 ? Infinity : extent / std::abs(share); };
  const float toEdge = std::min(toSide(area.Extents().X, out.X), toSide(area.Extents().Z, out.Z));
  return gates + out * (std::max(0.f, toEdge - Length(toGates)) + _exitMargin);
}

Transform& ArenaSpawner::RandomSpawnPoint() const {
  if (!_spawnPointsParent || _spawnPointsParent->Children().empty())
    throw std::logic_error(Object().Path() + " has no spawn points");
  const auto points = _spawnPointsParent->Children();
  return *points[size_t(Random::Int(0, int(points.size())))];
}

// The settings are taken by value, since a reference could dangle while the coroutine waits.
Task<Ref<SceneObject>> ArenaSpawner::Spawn(ArenaEnemySettings enemy, Ref<Transform> spawnPoint) {
  const Vec3 position = (spawnPoint ? *spawnPoint : RandomSpawnPoint()).Position();
  const AssetHandle<Template> held = enemy.Prefab.Load();
  const Ptr<Template> model = co_await held.Wait();
  if (!Alive()) throw Cancelled{};

  // An object gets the scale of its spawner, so the spawner must have that of the template.
  const Ref<SceneObject> helper = &Object().InScene()->Create("ArenaSpawn");
  Finally remove{[&] {
    if (helper) helper->Destroy();
  }};
  helper->Tf().SetPosition(position);
  helper->Tf().SetLocalScale(model->Root().Tf().LocalScale());
  auto& spawner = helper->Add<AsyncObjectSpawner>();
  Configure(spawner, enemy);  // it starts spawning in its first frame

  const Ref<SceneObject> instance = co_await spawner.WhenCompleted();
  if (!instance) co_return nullptr;
  if (const auto ai = instance->Find<AI>()) ai->DistanceCheckerDisabler.Activate("arena");
  // The enemy has to leave the helper before that is destroyed at the end of this scope, or it
  // would go with it.
  instance->Tf().SetParent(nullptr);
  co_return instance;
}

void ArenaSpawner::OnEntered(CharacterBase& character) {
  // Entering again replaces the old stay, so a character has one entry and its time starts anew.
  std::erase_if(_enteredAt, [&](const Stay& stay) { return stay.Character.Get() == &character; });
  _enteredAt.push_back({&character, Time::Now()});
}

void ArenaSpawner::OnLeft(Ref<CharacterBase> character) {
  std::erase_if(_enteredAt, [&](const Stay& stay) { return stay.Character == character; });
  // Time spent in the room together with the hero doesn't count as lingering, so it starts from
  // zero when he goes.
  if (character && character->IsHero() && !IsHeroInside()) RestartStays();
}

void ArenaSpawner::RestartStays() {
  for (Stay& stay : _enteredAt) stay.Since = Time::Now();
}

std::vector<Ref<AI>> ArenaSpawner::LingeringEnemies(double now, double seconds) const {
  std::vector<Ref<AI>> lingering;
  if (IsHeroInside()) return lingering;
  for (const Stay& stay : _enteredAt) {
    // A character that isn't an AI gives null here. With 5 seconds allowed, a monster that came at
    // 10 is listed from 15; if the hero leaves at 14, from 19.
    const Ref<AI> enemy = stay.Character.As<AI>();
    if (enemy && now - stay.Since >= seconds && !enemy->IsSummoned && enemy->Faction() == Faction::Monsters)
      lingering.push_back(enemy);
  }
  return lingering;
}

void ArenaSpawner::LeadOut(Ref<AI> enemy) {
  if (!enemy || enemy->IsSummoned) return;
  const Vec3 exit = ExitPoint();
  const auto ground = Nav::Nearest(exit, _exitGroundRadius);
  // The nearest ground may lie back inside the room; then the bare exit point is used, as it is if
  // no ground is found.
  enemy->Teleport(ground && !AreaContains(*ground) ? *ground : exit);
  _openGatesTrigger->Forget(enemy);
  if (Facade::Player) enemy->TargetFinder()->ForceTarget(&Facade::Player->Object());
}
