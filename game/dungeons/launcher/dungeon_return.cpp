#include "game/dungeons/launcher/dungeon_return.hpp"

#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static Progress& HeroProgress() { return Facade::Storage->CurrentCharacterStorage().Progress; }

std::optional<DungeonReturnPoint> DungeonReturn::TryGetThisLaunch() {
  const DungeonReturnPointCache& stored = HeroProgress().DungeonReturn;
  if (HeroProgress().LastDungeonEntrance.IsValid && stored.IsValid)
    return DungeonReturnPoint{stored.Dungeon, stored.Position->X, stored.Position->Y, stored.Position->Z, stored.Yaw};
  Clear();
  return std::nullopt;
}

void DungeonReturn::Clear() {
  HeroProgress().LastDungeonEntrance.RestoreToDefaultValues();
  HeroProgress().DungeonReturn.RestoreToDefaultValues();
}
