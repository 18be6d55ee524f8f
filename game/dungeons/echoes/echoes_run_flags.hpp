// Remembers until the end of the run where fallen, slid or rolled things of the quarry lie, since their room may be
// unloaded meanwhile.
//
//   _key = EchoesRunFlags::Key(placed, _guid, "roller");           // in Initialize
//   if (const auto pose = EchoesRunFlags::Get(_key)) Tf().SetPose(pose->Position, pose->Rotation);
#pragma once
#include <optional>
#include <string_view>

#include "engine/math/pose.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

namespace EchoesRunFlags {
Guid Key(const PlacedDungeonBlock& placed, const Guid& guid, std::string_view purpose);

std::optional<Pose> Get(const Guid& key);
void Set(const Guid& key, const Pose& pose);
void Remove(const Guid& key);
}  // namespace EchoesRunFlags
