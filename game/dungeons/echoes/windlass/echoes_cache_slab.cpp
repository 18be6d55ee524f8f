/*
 * Keeps a chest covered until the roller block lands on the slab, and stores the break under a run
 * key. Setting up restores the stored state, and attaching catches what happened while nobody
 * listened. `Show` is the one place that changes the open state and swaps the sealed and broken
 * objects.
 */
#include "game/dungeons/echoes/windlass/echoes_cache_slab.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/dungeons/chests/dungeon_chest_spawner.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/dungeons/echoes/traps/echoes_roller_block.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_quarry_rules.hpp"
#include "game/economy/chests/loot_chest.hpp"

REGISTER_TYPE(EchoesCacheSlab);

void EchoesCacheSlab::SetUp(const PlacedDungeonBlock& placed) {
  _key = EchoesRunFlags::Key(placed, _guid, "cache");
  // A stored flag means that the slab broke earlier, so it is shown broken without the sound or
  // the update.
  Show(EchoesRunFlags::Get(_key).has_value());
  if (!_open && _roller) _roller->Landed.Add(this, &EchoesCacheSlab::OnRollerLanded);
}

void EchoesCacheSlab::OnAttached() {
  if (const auto chest = _chest ? _chest->Chest() : nullptr) chest->InteractionValidators().Add(this);
  // An emptied chest counts as open even if no flag was stored.
  if (_chest && _chest->IsEmptied()) Show(true);
  if (_roller && _roller->IsLanded()) OnRollerLanded(*_roller);  // the room was unloaded while the block fell
}

void EchoesCacheSlab::OnRollerLanded(EchoesRollerBlock& roller) {
  const float yaw = Tf().Rotation().ToEuler().Y;
  // The slab's size lies along its own x and z, hence the yaw. A block that lands beside it leaves
  // it sealed.
  if (_open || !EchoesQuarryRules::LandsOnSlab(Tf().Position(), yaw, _size, roller.Tf().Position())) return;
  EchoesRunFlags::Set(_key, {Tf().Position(), Tf().Rotation()});
  SoundManager::PlaySfx(Tf().Position(), _breakSfx);
  Show(true);
  Updated.RaiseLogged();
}

void EchoesCacheSlab::Show(bool open) {
  _open = open;
  if (_sealed) _sealed->SetActive(!open);
  if (_broken) _broken->SetActive(open);
  // The fallen block is hidden as well, both at the break and when a broken slab is restored.
  if (_roller && open) _roller->Object().SetActive(false);
}

void EchoesCacheSlab::Describe(Fields& f) {
  DungeonPuzzle::Describe(f);
  f("guid", _guid, Fill::Required);
  f("roller", _roller);
  f("chest", _chest);
  f("sealed", _sealed);
  f("broken", _broken);
  f("size", _size);
  f("breakSfx", _breakSfx);
}
