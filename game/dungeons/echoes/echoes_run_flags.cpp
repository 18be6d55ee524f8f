#include "game/dungeons/echoes/echoes_run_flags.hpp"

#include <map>

#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/run/per_run_store.hpp"

static PerRunStore<std::map<Guid, Pose>> echoesFlags;

Guid EchoesRunFlags::Key(const PlacedDungeonBlock& placed, const Guid& guid, std::string_view purpose) {
  return BlockGuids::Scoped(placed.BlockGuid, fmt::format("{}:{}", placed.IdOf(guid).ToString(), purpose));
}

std::optional<Pose> EchoesRunFlags::Get(const Guid& key) {
  const auto found = echoesFlags->find(key);
  return found == echoesFlags->end() ? std::nullopt : std::optional(found->second);
}

void EchoesRunFlags::Set(const Guid& key, const Pose& pose) { echoesFlags->insert_or_assign(key, pose); }
void EchoesRunFlags::Remove(const Guid& key) { echoesFlags->erase(key); }
