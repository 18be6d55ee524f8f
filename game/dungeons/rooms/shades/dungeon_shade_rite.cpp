/*
 * Shows and places the shades as the puzzle's state says, and reports progress as they come home.
 * Roll sets their number, Arrange activates those that are still out, and OnAttached gives each of
 * these its start spot. A shade calls ShadeHome after its leap, which records it in the puzzle
 * and, once all are home, raises Updated.
 */
#include "game/dungeons/rooms/shades/dungeon_shade_rite.hpp"

#include "engine/data/checker.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/rooms/shades/dungeon_shade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(DungeonShadeRite);

ShadeRite DungeonShadeRite::Roll(const Guid&, std::string_view, int floor) const {
  const bool isEndless = Placed().Block && DungeonEndless::IsEndless(Placed().Block->DungeonLevelStage);
  // The room can't show more shades than it has: a count of 5 with 3 shades becomes 3.
  return ShadeRite(std::min(ShadeRite::CountFor(floor, isEndless), int(_shades.size())));
}

void DungeonShadeRite::Arrange() {
  for (int i = 0; const auto& shade : _shades) {
    shade->Object().SetActive(i < Puzzle().Count() && !Puzzle().IsHome(i));
    ++i;
  }
}

void DungeonShadeRite::OnAttached() {
  const auto spots = ShadeRite::StartSpots(Placed().BlockGuid, RollKey(), int(_spots.size()), Puzzle().Count());
  // Each element of spots is an index in _spots, and its position is the shade's index. Shades
  // that are home already are not bound, so they never start to roam.
  for (int i = 0; i < int(spots.size()); ++i)
    if (!Puzzle().IsHome(i)) _shades[size_t(i)]->Bind(*this, i, _spots[size_t(spots[size_t(i)])]->Position());
}

bool DungeonShadeRite::InRoom(Vec3 point) const {
  // Without a block there are no boxes to test, so no point is ruled out.
  if (!Placed().Block) return true;
  return std::ranges::any_of(Placed().Block->Colliders(), [point](const auto& box) {
    if (!box) return false;
    const Bounds bounds = box->WorldBounds();
    // The point is given the height of the box's centre, so only X and Z decide.
    return bounds.Contains({point.X, bounds.Center().Y, point.Z});
  });
}

void DungeonShadeRite::ShadeHome(int shade) {
  // If the puzzle doesn't accept the catch, there is neither sound nor message.
  if (!Puzzle().Catch(shade)) return;
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), HomePoint()).Detach();
  const bool isOpen = Puzzle().IsSolved();
  TellHero(isOpen ? LocString("Master", "Dungeon Shades Open") : Progress("Dungeon Shades Home"));
  if (isOpen) Updated.RaiseLogged();
}

void DungeonShadeRite::Validate(Checker& check) const {
  check.Expect(!_shades.empty(), "has no shade to bring home");
  check.Expect(_spots.size() >= _shades.size(), "has fewer spots than shades, so some would never appear");
}

void DungeonShadeRite::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("home", _home, Fill::Required);
  f("shades", _shades, Fill::Child);
  f("spots", _spots);
}
