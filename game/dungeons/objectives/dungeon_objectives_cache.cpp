/*
 * Stores picked objectives in the device's preferences as JSON and turns them back into picks.
 * Every load goes through Read, which drops entries of another format, and ReadOf, which also
 * drops those of another date. TryLoadUnverified then compares the game version and TryLoad the
 * content hash. Save starts from ReadOf too, so floors already stored for the same date and hash
 * survive, while an outdated entry is replaced as a whole.
 */
#include "game/dungeons/objectives/dungeon_objectives_cache.hpp"

#include "engine/core/application.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/services/facade.hpp"

namespace DungeonObjectivesCache {
namespace {
// An empty pick becomes a default Pick, whose empty Id is what ToPicked recognises. Enumerators
// are saved by value, so renumbering one changes the meaning of stored entries and needs a new
// FormatVersion.
Pick ToPick(const PickedObjective& pick) {
  if (!pick) return {};
  return {.Id = pick.Id,
          .Slot = int(pick.Slot),
          .Kind = int(pick.Kind),
          .Group = pick.Group,
          .Target = pick.Target,
          .Second = pick.Second,
          .Element = int(pick.Element),
          .CanFail = pick.CanFail,
          .WinsAt = int(pick.WinsAt),
          .IsFallback = pick.IsFallback};
}

PickedObjective ToPicked(const Pick& pick) {
  if (pick.Id.empty()) return {};
  return {.Id = pick.Id,
          .Slot = ObjectiveSlot(pick.Slot),
          .Kind = ObjectiveKind(pick.Kind),
          .Group = pick.Group,
          .Target = pick.Target,
          .Second = pick.Second,
          .Element = DungeonElement(pick.Element),
          .CanFail = pick.CanFail,
          .WinsAt = WinMoment(pick.WinsAt),
          .IsFallback = pick.IsFallback};
}

// The members are filled by position, so their order here must follow the declaration of Stage.
Stage ToStage(const StageObjectives& objectives) {
  return {objectives.Stage.Floor, objectives.Stage.Stage, ToPick(objectives.Clear), ToPick(objectives.Exploration),
          ToPick(objectives.Trial)};
}

StageObjectives ToObjectives(const Stage& stage) {
  return {{stage.Floor, stage.Number}, ToPicked(stage.Clear), ToPicked(stage.Exploration), ToPicked(stage.Trial)};
}

std::optional<Entry> ReadOf(std::string_view dungeon, DungeonDate date) {
  auto entry = Read(dungeon);
  return entry && entry->Date == date.Key() ? entry : std::nullopt;
}
}  // namespace

std::string KeyOf(std::string_view dungeon) { return std::string(Prefix) + std::string(dungeon); }

std::optional<Entry> Read(std::string_view dungeon) {
  if (dungeon.empty()) return std::nullopt;
  std::optional<Entry> entry;
  // The entry is assigned only after the text has been parsed, so it stays empty if reading or
  // parsing throws.
  Guarded([&] {
    const std::string text = Facade::Host->Prefs.GetText(KeyOf(dungeon));
    if (!text.empty()) entry = ReadJson<Entry>(text);
  });
  return entry && entry->Version == FormatVersion ? entry : std::nullopt;
}

std::optional<FloorObjectives> Entry::TryGetFloor(int floor) const {
  const auto found = std::ranges::find(Floors, floor, &Floor::Number);
  // A floor stored without stages counts as missing, so callers never get an empty list from here.
  if (found == Floors.end() || found->Stages.empty()) return std::nullopt;
  FloorObjectives objectives;
  std::ranges::transform(found->Stages, std::back_inserter(objectives), &ToObjectives);
  return objectives;
}

std::optional<Unverified> TryLoadUnverified(std::string_view dungeon, DungeonDate date, int floor) {
  const auto entry = ReadOf(dungeon, date);
  // The caller has no hash to compare yet, so the game version stands in for it. The stored hash
  // is returned with the picks for a later check.
  if (!entry || entry->AppVersion != Application::Version) return std::nullopt;
  auto objectives = entry->TryGetFloor(floor);
  return objectives ? std::optional(Unverified{*std::move(objectives), entry->Hash}) : std::nullopt;
}

std::optional<std::string> TryPeek(std::string_view dungeon, DungeonDate date, int floor) {
  auto known = TryLoadUnverified(dungeon, date, floor);
  return known ? std::optional(std::move(known->Hash)) : std::nullopt;
}

// The game version isn't compared here: with an equal hash, picks stored by another version are
// still good.
std::optional<FloorObjectives> TryLoad(std::string_view dungeon, DungeonDate date, std::string_view hash, int floor) {
  const auto entry = ReadOf(dungeon, date);
  return entry && entry->Hash == hash ? entry->TryGetFloor(floor) : std::nullopt;
}

void Save(std::string_view dungeon, DungeonDate date, std::string_view hash, int floor,
          std::span<const StageObjectives> objectives) {
  if (dungeon.empty() || hash.empty()) return;
  auto entry = ReadOf(dungeon, date);
  // Another hash drops all stored floors. If floors 1 and 2 are stored under "a", saving floor 3
  // under "a" leaves three floors, but saving it under "b" leaves only floor 3.
  if (!entry || entry->Hash != hash)
    entry = {.Version = FormatVersion,
             .AppVersion = std::string(Application::Version),
             .Date = date.Key(),
             .Hash = std::string(hash)};

  // Removing the old record first keeps one per floor. TryGetFloor takes the first match and would
  // otherwise return the outdated one.
  std::erase_if(entry->Floors, [&](const Floor& stored) { return stored.Number == floor; });
  Floor& added = entry->Floors.emplace_back(floor);
  std::ranges::transform(objectives, std::back_inserter(added.Stages), &ToStage);
  Guarded([&] {
    Facade::Host->Prefs.Set(KeyOf(dungeon), WriteJson(*entry));
    Facade::Host->Prefs.Save();
  });
}

void Clear(std::string_view dungeon) { Facade::Host->Prefs.Delete(KeyOf(dungeon)); }

// These names are the keys in the stored JSON, so renaming one needs a new FormatVersion.
void Pick::Describe(Fields& f) {
  f("Id", Id);
  f("Slot", Slot);
  f("Kind", Kind);
  f("Group", Group);
  f("Target", Target);
  f("Second", Second);
  f("Element", Element);
  f("CanFail", CanFail);
  f("WinsAt", WinsAt);
  f("IsFallback", IsFallback);
}

void Stage::Describe(Fields& f) {
  f("Floor", Floor);
  f("Number", Number);
  f("Clear", Clear);
  f("Exploration", Exploration);
  f("Trial", Trial);
}

void Floor::Describe(Fields& f) {
  f("Number", Number);
  f("Stages", Stages);
}

void Entry::Describe(Fields& f) {
  f("Version", Version);
  f("AppVersion", AppVersion);
  f("Date", Date);
  f("Hash", Hash);
  f("Floors", Floors);
}
}  // namespace DungeonObjectivesCache
