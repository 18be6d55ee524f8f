/*
 * Runs a pickup from its placing to its collection. Bind stores the spot and opens the gate for
 * interaction. Interact passes that gate, empties the spot in the record of the pickup's kind, and
 * only if that succeeds plays the sound and tells the player the new count. Until then OnFrame
 * keeps the visual turning and bobbing.
 */
#include "game/dungeons/keys/dungeon_key_pickup.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/render/sprite.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(DungeonKeyPickup);

void DungeonKeyPickup::Bind(KeySpot spot) {
  _spot = std::move(spot);
  _gate.Bind();
  _glint->SetActive(true);
}

Task<Ptr<Sprite>> DungeonKeyPickup::IconProvider() { return AssetRef<Sprite>("function_icon_shine").LoadSafe(); }

namespace {
// Returns what the player is told, or nullopt if the spot was emptied already.
template <class Pickups> std::optional<LocString> TakeFrom(const KeySpot& spot, std::string_view kind, ::Name text) {
  // Take also fails without a current plan, so in that case no event is raised and nothing is
  // told.
  if (!Pickups::Take(spot)) return std::nullopt;
  DungeonRunEvents::PickupCollected(BlockGuids::Scoped(spot.BlockGuid, spot.SpotKey), kind);
  // Read after the take, so the count includes this pickup: the second of three gives 2 and 3.
  return LocString("Master", text, Pickups::Found(), Pickups::Required());
}

std::optional<LocString> TakeRelic(const KeySpot& spot) {
  using namespace DungeonObjectiveContent;
  if (!DungeonObjectiveContent::TakeRelic(spot)) return std::nullopt;
  return LocString("Master", "Dungeon Relic Found", RelicsFound(), RelicsRequired());
}

std::optional<LocString> Take(DungeonPickupKind kind, const KeySpot& spot) {
  switch (kind) {
    case DungeonPickupKind::Key: return TakeFrom<DungeonKeys>(spot, "key", "Dungeon Key Found");
    case DungeonPickupKind::Fragment: return TakeFrom<DungeonFragments>(spot, "fragment", "Dungeon Fragment Found");
    case DungeonPickupKind::Relic: return TakeRelic(spot);
  }
  return std::nullopt;
}
}  // namespace

void DungeonKeyPickup::Interact(IInteraction&, PlayerInteractor&) {
  // The object lives on until the frame ends, so it is this gate that turns away a second
  // interaction before then.
  if (!_gate.TryTake()) return;
  Object().Destroy();  // takes effect at the end of the frame
  const auto news = Take(_kind, _spot);
  // A spot that was emptied already still loses its object, but without sound or message.
  if (!news) return;
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
  TellHero(*news);
}

void DungeonKeyPickup::OnCreated() { _visualRest = _visual->LocalPosition(); }

void DungeonKeyPickup::OnFrame() {
  constexpr float DegreesPerSecond = 90, BobHeight = 0.12f, BobSpeed = 2;
  // Multiplied from the left, the turn is about the world's up axis even if the visual is tilted.
  // A full turn takes 4 seconds.
  _visual->SetRotation(Quat::AngleAxis(DegreesPerSecond * float(Time::Delta()), Vec3::Up) * _visual->Rotation());
  // Measured from the rest position, so the offsets don't add up over the frames.
  _visual->SetLocalPosition(_visualRest + Vec3::Up * BobHeight * float(std::sin(Time::Now() * BobSpeed)));
}

void DungeonKeyPickup::Describe(Fields& f) {
  f("kind", _kind);
  f("name", _name, Fill::Required);
  f("visual", _visual, Fill::Required);
  f("glint", _glint, Fill::Required);
}
