/*
 * Keeps a chamber hidden until its wall is broken or a lever is pulled, then shows it and wakes
 * what waits inside. Initialize rolls which way applies and either restores an opened room or
 * starts KeepHidden, which repeats until _isOpened is set. The breaker's death, Pull and ForceOpen
 * all lead to Open. From there a broken wall is revealed at once, and a sliding one in the course
 * of Sink.
 */
#include "game/dungeons/rooms/secret/dungeon_secret_room.hpp"

#include <set>

#include "engine/render/mesh_renderer.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(DungeonSecretRoom);
DEBUG_COMMAND(&DungeonSecretRoom::ForceOpen, {.Prefix = "dungeon", .Description = "Open the secret room of a dungeon"});

static PerRunStore<std::set<Guid>> openedSecretRooms;  // by block

void DungeonSecretRoom::Initialize(const PlacedDungeonBlock& placed) {
  _placed = placed;
  _opening = SecretRoomPlan::Roll(placed.BlockGuid, _guid.ToDigits());
  _isOpened = openedSecretRooms->contains(placed.BlockGuid);
  const bool breaks = _opening == SecretOpening::BreakableWall;
  Show(_breakableHints, breaks && !_isOpened);
  // Unlike the hints at a breakable wall, those of the lever stay after the room has been opened.
  Show(_leverHints, !breaks);
  Show(_brokenRemains, breaks && _isOpened);
  if (_breaker) {
    _breaker->Object().SetActive(breaks && !_isOpened);
    _breaker->Death.Add(this, [this](const DamageTakenEventArgs&) { Open(false); });
  }
  for (ClosedMesh& mesh : _closedMeshes) mesh.Show(!_isOpened);
  if (!_isOpened) {
    KeepHidden().Detach();
    return;
  }
  // A room opened earlier skips Reveal, so its sound and message don't come again, but the
  // spawners inside still have to be woken.
  if (_wall) _wall->Object().SetActive(false);
  WakeRisen().Detach();
}

void DungeonSecretRoom::Show(const Objects& objects, bool isShown) {
  for (const auto& object : objects) object->SetActive(isShown);
}

void DungeonSecretRoom::Pull() {
  if (CanPull()) Open(true);
}

// Slides the wall only in a lever room, so the command opens each room in the way that was rolled
// for it.
void DungeonSecretRoom::ForceOpen() { Open(_opening == SecretOpening::HiddenLever); }

void DungeonSecretRoom::Open(bool slides) {
  constexpr double FxSeconds = 5;
  // Only the first call gets through, whichever way it came. The flag also ends KeepHidden, and it
  // has to be set before Reveal, or the chamber could be hidden again.
  if (std::exchange(_isOpened, true)) return;
  openedSecretRooms->insert(_placed.BlockGuid);
  Show(_breakableHints, false);
  if (_breaker) _breaker->Object().SetActive(false);
  Effects::Play(_openFx, {WallCentre(), {}}, FxSeconds);
  if (slides && _wall) {
    Sink().Detach();
    return;
  }
  // A lever room without a _wall gets here too, and its remains then stay hidden.
  Show(_brokenRemains, !slides);
  if (_wall) _wall->Object().SetActive(false);
  Reveal();
}

// The player must see the wall sink, so its renderers are switched on in every frame, even if other code hides them.
Task<> DungeonSecretRoom::Sink() {
  constexpr float SlideFadeSeconds = 0.12f;
  const SecretWallSlide slide(_sinkDepth, _sinkSeconds, SlideFadeSeconds);
  const auto renderers = _wall->Object().FindAllBelow<Renderer>();
  const Vec3 start = _wall->LocalPosition();
  if (_slideSfx) _slideSfx->Play();
  bool isRevealed = false;
  for (float time = 0; _wall && !slide.IsDone(time); time += float(Time::Delta())) {
    // Measured from the start and not from the last position, so errors don't add up over the
    // frames.
    _wall->SetLocalPosition(start - Vec3::Up * slide.Sunk(time));
    for (const auto& renderer : renderers)
      if (renderer) renderer->SetEnabled(true);
    if (_slideSfx) _slideSfx->Volume = slide.Volume(time);
    // The chamber is shown while the wall is still moving, and the exchange makes sure that this
    // happens once.
    if (slide.IsRevealed(time) && !std::exchange(isRevealed, true)) Reveal();
    co_await Wait::NextFrame(this);
  }
  // The loop can end before the slide reports the reveal, for example if the wall is gone. The
  // chamber still has to be shown then.
  if (!isRevealed) Reveal();
  if (_slideSfx) _slideSfx->Stop();
  if (!_wall) co_return;
  // The wall goes back to its old place together with being switched off, so it isn't seen there.
  _wall->SetLocalPosition(start);
  _wall->Object().SetActive(false);
}

void DungeonSecretRoom::Reveal() {
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), WallCentre()).Detach();
  TellHero("Dungeon Secret Found");
  // The shared meshes get their open shape in the same step in which the hidden things come back,
  // so the floor and the chamber match.
  for (ClosedMesh& mesh : _closedMeshes) mesh.Show(false);
  _hidden.Show();
  WakeRisen().Detach();
}

Task<> DungeonSecretRoom::WakeRisen() {
  co_await RoomAwakes(*this);
  // Tested after the wait, because the trigger may be gone or not running by then.
  if (_risen && _risen->Running()) _risen->Activator.Activate(this);
}

// Things may still appear in the chamber while the wall stands, so it is hidden again and again.
Task<> DungeonSecretRoom::KeepHidden() {
  constexpr double HideRepeat = 0.5;
  while (!_isOpened) {
    HideChamber();
    co_await Wait::Seconds(HideRepeat, this);
  }
}

void DungeonSecretRoom::HideChamber() {
  for (const auto& part : _chamber)
    if (part) _hidden.HideAll(*part);
  if (!_hideChamber || !_placed.Block) return;
  // Searches the whole scene, since things that lie in the chamber need not hang under this room.
  for (const auto& root : Object().InScene()->Roots())
    _hidden.HideThose(*root, [this](const Component& part, const Bounds& box) { return LiesInChamber(part, box); });
}

// A thing lies in the chamber if its box fits entirely into one of the block's colliders, slightly
// enlarged, and touches none of the silent ones. A thing that reaches into a silent collider
// therefore stays visible.
bool DungeonSecretRoom::LiesInChamber(const Component& part, const Bounds& box) const {
  constexpr float ChamberMargin = 0.5f;
  // Leaves out what hangs under this component, so that the search doesn't hide the room's own
  // parts.
  if (part.Tf().IsUnder(Tf())) return false;
  const auto& open = _placed.Block->SilentColliders();
  if (std::ranges::any_of(open, [&](const auto& entry) { return entry->WorldBounds().Touches(box); })) return false;
  return std::ranges::any_of(_placed.Block->Colliders(), [&](const auto& volume) {
    if (Contains(open, volume)) return false;
    const Bounds room = volume->WorldBounds().Grown(ChamberMargin);
    // Two opposite corners are enough, because both boxes are aligned to the axes.
    return room.Contains(box.Min) && room.Contains(box.Max);
  });
}

void DungeonSecretRoom::ClosedMesh::Show(bool isClosed) {
  // The open shape is taken from the filter at the first call, before SetShape replaces it. Later
  // the filter may hold the closed mesh.
  if (!Open) Open = Filter->Shape();
  Filter->SetShape(isClosed ? Mesh : Open);
}

void DungeonSecretRoom::ClosedMesh::Describe(Fields& f) {
  f("filter", Filter, Fill::Required);
  f("mesh", Mesh, Fill::Required);
}

void DungeonSecretRoom::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("wall", _wall);
  f("breaker", _breaker);
  f("breakableHints", _breakableHints);
  f("leverHints", _leverHints);
  f("brokenRemains", _brokenRemains);
  f("risen", _risen);
  f("openFx", _openFx);
  f("slideSfx", _slideSfx);
  f("sinkDepth", _sinkDepth);
  f("sinkSeconds", _sinkSeconds);
  f("hideChamber", _hideChamber);
  f("chamber", _chamber);
  f("closedMeshes", _closedMeshes);
}
