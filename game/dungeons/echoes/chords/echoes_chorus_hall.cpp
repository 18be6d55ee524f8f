/*
 * Runs a room whose enemies rise again when they die near a standing mask. The spawners it
 * follows, whether slots, portal waves or echoes, lead to Watch, then to OnDied and after a delay
 * to a new echo, which is followed in turn. Broken masks go to the puzzle's rules, while a polling
 * loop opens the room once all masks are broken, the slots are settled and the puzzle accepts the
 * count of living enemies. That count joins the watched healths with the echoes still pending.
 */
#include "game/dungeons/echoes/chords/echoes_chorus_hall.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/echoes/chords/echoes_chorus_mask.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(EchoesChorusHall);

namespace {
void CoverAll(SceneObject& body, const Ptr<Material>& material) {
  for (auto renderer : body.FindAllBelow<SkinnedRenderer>(true)) renderer->Cover(material);
  for (auto renderer : body.FindAllBelow<MeshRenderer>(true)) renderer->Cover(material);
}
}  // namespace

LocString EchoesChorusHall::TaskText() const {
  return {"Master", "Dungeon Chorus Task", Puzzle().Broken(), Puzzle().Count()};
}

void EchoesChorusHall::ShowTask() {
  if (HasTask()) TellHero({"Master", "Dungeon Chorus Hint", Puzzle().Broken(), Puzzle().Count()});
}

void EchoesChorusHall::OnHeroEntered() {
  EchoesTrial::OnHeroEntered();
  // Only the first entry starts the clock that SlotsSettled reads; -1 means that the hero hasn't
  // come yet.
  if (_enteredAt < 0) _enteredAt = Time::Now();
}

void EchoesChorusHall::OnCreated() {
  EchoesTrial::OnCreated();
  for (int i = 0; const auto& mask : _masks)
    mask->Broken.Add(this, [this, i = i++](EchoesChorusMask&) { OnMaskBroken(i); });
}

void EchoesChorusHall::OnAttached() {
  for (int i = 0; const auto& mask : _masks) {
    // Filled in the order of the masks, because the puzzle gets the centres without the masks
    // themselves.
    _maskCentres.push_back(mask->Tf().Position());
    mask->SetHitPoints(EchoesChorus::MaskHitPoints(CurrentStage::Floor()));
    mask->Show(Puzzle().IsStanding(i++));
  }
  for (const auto& slot : _slots) Follow(*slot);
  SolveOnceClear().Detach();
}

void EchoesChorusHall::Follow(AsyncObjectSpawner& spawner, bool isEcho) {
  const Ref<AsyncObjectSpawner> source = &spawner;
  spawner.Spawned.Add(this, [this, source, isEcho](SceneObject& body) { Watch(body, source, isEcho); });
  // A spawner may have finished before this subscribed; its body would otherwise go unwatched.
  if (spawner.SpawnedInstance) Watch(*spawner.SpawnedInstance, source, isEcho);
}

void EchoesChorusHall::Watch(SceneObject& body, Ref<AsyncObjectSpawner> source, bool isEcho) {
  const auto health = body.Find<Health>();
  if (!health) return;
  if (isEcho && _echoMaterial) CoverAll(body, _echoMaterial);
  auto onDeath = [this, source, isEcho, dead = Ref<SceneObject>(&body)] {
    if (isEcho) DungeonRunEvents::ForgetEnemy(dead);
    OnDied(dead, source);
  };
  _watched.push_back(health);
  if (health->IsAlive())
    health->Death.Add(this, [onDeath](const DamageTakenEventArgs&) { onDeath(); });
  else
    onDeath();  // a spawn takes some frames, in which the enemy may already have died
}

void EchoesChorusHall::OnDied(Ref<SceneObject> body, Ref<AsyncObjectSpawner> source) {
  if (!HasTask() || !body || !source || !source->Template.IsSet()) return;
  if (!Puzzle().Echoes(body->Tf().Position(), _maskCentres)) return;
  const bool isSkeleton = body->Name.find("Skeleton") != std::string::npos;
  EchoLater({body->Tf().Position(), body->Tf().Rotation(), source, isSkeleton}).Detach();
}

Task<> EchoesChorusHall::EchoLater(Fallen fallen) {
  constexpr double LongestSpawn = 6;
  // Counts the fallen as living until the task ends, however it ends; otherwise the room could
  // open while an echo is still due.
  ++_pending;
  Finally risen{[this] { --_pending; }};
  co_await Wait::Seconds(EchoesChorus::EchoDelay, this);
  // Asked again, since during the delay a mask may have been broken or the block may have gone.
  if (!Placed().Block || !fallen.Source || !Puzzle().Echoes(fallen.At, _maskCentres)) co_return;

  const auto echo = Echo(fallen);
  if (!echo) co_return;
  if (!std::exchange(_echoShown, true)) TellHero("Dungeon Chorus Echo");
  // Holds the pending count until the echo has spawned and is watched, but for 6 s at most, so
  // that a spawn that never completes can't keep the room shut.
  co_await AnsweredWithin(echo->WhenCompleted(), LongestSpawn);
}

Ref<AsyncObjectSpawner> EchoesChorusHall::Echo(const Fallen& fallen) {
  constexpr double EffectSeconds = 4;
  // The counter keeps names and keys apart: the second echo's key ends in :echo:2.
  const int number = ++_echoes;
  const auto echo = BlockSpawn::Ready(Tf(), Placed().Block,
                                      {.Name = fmt::format("[echo {}]", number),
                                       .Key = fmt::format("{}:echo:{}", Key(), number),
                                       .Fallen = fallen.Source,
                                       .Place = Pose{fallen.At, fallen.Rotation},
                                       .GroundReach = 2.5f},
                                      BlockSpawn::Death::Forgotten);
  if (!echo) return nullptr;
  if (fallen.IsSkeleton) echo->Overrides.Set({.Name = "skeleton-appear-from-ground"});
  // Followed before the spawn starts, so that its Spawned event is heard; the echo can then die
  // and rise in its turn.
  Follow(*echo, true);
  echo->SpawnAsync();

  const Vec3 place = echo->Tf().Position();
  Effects::Play(_echoFx, {place, {}}, EffectSeconds, &Tf());
  SoundManager::PlaySfx(place, _echoSfx);
  return echo;
}

void EchoesChorusHall::OnMaskBroken(int mask) {
  // Nothing is announced and no wave comes unless the puzzle accepts the break.
  if (!Puzzle().Break(mask)) return;
  TellHero({"Master", "Dungeon Chorus Broken", Puzzle().Broken(), Puzzle().Count()});
  if (const int wave = Puzzle().PortalWave(); wave >= 0)
    for (const auto& spawner : SpawnWave("chorus", "chorus-wave", wave)) Follow(*spawner);
  Updated.RaiseLogged();
}

int EchoesChorusHall::Living() const {
  // Two watched enemies alive and one about to rise make 3; healths that are gone or dead add
  // nothing.
  return _pending + int(std::ranges::count_if(_watched, [](auto& one) { return one && one->IsAlive(); }));
}

// Whether all enemies of the room have spawned. One that hasn't appeared 12 s after the hero never will.
bool EchoesChorusHall::SlotsSettled() const {
  constexpr double GraceSeconds = 12;
  if (_enteredAt >= 0 && Time::Now() - _enteredAt > GraceSeconds) return true;
  return std::ranges::all_of(_slots, [](auto& slot) { return !slot || !slot->Running() || slot->IsCompleted; });
}

Task<> EchoesChorusHall::SolveOnceClear() {
  constexpr double Interval = 0.3;
  // The wait stands in the loop's step, so that continue also pauses 0.3 s before the next look.
  for (bool isTold = false; HasTask(); co_await Wait::Seconds(Interval, this)) {
    if (!Puzzle().AllBroken() || !SlotsSettled()) continue;
    if (Puzzle().IsCleared(Living()))
      Open();
    else if (!std::exchange(isTold, true))
      TellHero("Dungeon Chorus Clear");
  }
}

void EchoesChorusHall::Open() {
  Puzzle().Solve();
  SoundManager::PlaySfx(Tf().Position(), _openSfx);
  TellHero("Dungeon Chorus Open");
  Updated.RaiseLogged();
}

void EchoesChorusHall::Describe(Fields& f) {
  EchoesTrial::Describe(f);
  f("masks", _masks);
  f("slots", _slots);
  f("echoSfx", _echoSfx);
  f("openSfx", _openSfx);
  f("echoFx", _echoFx);
  f("echoMaterial", _echoMaterial);
}
