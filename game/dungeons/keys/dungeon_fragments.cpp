/*
 * Puts a held shard into a socket, then announces the change.
 */
#include "game/dungeons/keys/dungeon_fragments.hpp"

bool DungeonFragments::TryPlace(const std::string& socket) {
  // The insertion must come last, because it fills the socket as it tests it.
  if (!CurrentStage::Plan() || Held() < 1 || !_placed->insert(socket).second) return false;
  Changed.RaiseGuarded();
  return true;
}
