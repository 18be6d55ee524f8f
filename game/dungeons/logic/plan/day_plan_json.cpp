/*
 * Reads the arguments of a day plan from a JSON file, builds the plan and prints it as JSON. The
 * Members functions list the fields of each record by name; Reader and Writer both call them with
 * a visitor, so one list can serve both directions. Each finds the right overload for a member by
 * its type and goes down through nested records and lists. Errors are thrown as exceptions that
 * say where in the file the value is, and RunDungeonPlan turns them into a message and an exit
 * code.
 */
#include "game/dungeons/logic/plan/day_plan_json.hpp"

#include <simdjson.h>

#include "engine/core/enum_names.hpp"
#include "game/dungeons/logic/plan/day_plan_builder.hpp"

namespace {
// The root object of the input file. Its members go to DayPlanBuilder::Build, with Catalog first
// turned into a BlockCatalog. What the file leaves out keeps its default value.
struct PlanArguments {
  std::string DungeonGuid;
  DungeonDate Date;
  std::vector<GenerationRules> Stages;
  std::vector<BlockMetadata> Catalog;
  PredictionSettings Prediction;
};

// The members of each record, in their order. The visitor is the reader or the writer.

template <class T, class Record>
concept Is = std::same_as<std::remove_const_t<T>, Record>;

// Takes const and non-const keys alike, since a StageKey is both read from the file and written
// with the plan. Records that go only one way have a plain overload: a mutable reference for those
// that are read, a const one for those that are written.
void Members(Is<StageKey> auto& key, auto&& visit) {
  visit("Floor", key.Floor);
  visit("Stage", key.Stage);
}
void Members(Is<Int3> auto& point, auto&& visit) {
  visit("X", point.X);
  visit("Y", point.Y);
  visit("Z", point.Z);
}

// The order of these lines doesn't matter for reading, as Reader looks up each member by name. For
// written records it is the order in the output.
void Members(PlanArguments& arguments, auto&& visit) {
  visit("DungeonGuid", arguments.DungeonGuid);
  visit("Date", arguments.Date);
  visit("Stages", arguments.Stages);
  visit("Catalog", arguments.Catalog);
  visit("Prediction", arguments.Prediction);
}
void Members(SpecialRoomRule& rule, auto&& visit) {
  visit("Blocks", rule.Blocks);
  visit("Chance", rule.Chance);
}
// The names are the keys in the file. Renaming one here makes Reader pass over the old key without
// an error, and the field keeps its default.
void Members(GenerationRules& rules, auto&& visit) {
  visit("Stage", rules.Stage);
  visit("StartBlocks", rules.StartBlocks);
  visit("WalkThroughBlocks", rules.WalkThroughBlocks);
  visit("DeadEndBlocks", rules.DeadEndBlocks);
  visit("EndBlocks", rules.EndBlocks);
  visit("ExitBlocks", rules.ExitBlocks);
  visit("SpecialRooms", rules.SpecialRooms);
  visit("PathLength", rules.PathLength);
  visit("MinBlocks", rules.MinBlocks);
  visit("MaxBlocks", rules.MaxBlocks);
  visit("Keys", rules.Keys);
  visit("Fragments", rules.Fragments);
  visit("AttemptCap", rules.AttemptCap);
  visit("OverlapToleranceMm", rules.OverlapToleranceMm);
  visit("NoStacking", rules.NoStacking);
  visit("MaxDeadEndRepeats", rules.MaxDeadEndRepeats);
  visit("SpreadWalkThroughs", rules.SpreadWalkThroughs);
}
void Members(PredictionSettings& settings, auto&& visit) {
  visit("WalkSpeedMetresPerSecond", settings.WalkSpeedMetresPerSecond);
  visit("ExitStairsMetres", settings.ExitStairsMetres);
  visit("SecondsPerSlot", settings.SecondsPerSlot);
  visit("ParRoundToSeconds", settings.ParRoundToSeconds);
  visit("SpeedClearMinSeconds", settings.SpeedClearMinSeconds);
  visit("SpeedClearMaxSeconds", settings.SpeedClearMaxSeconds);
  visit("ChallengeBudgetSeconds", settings.ChallengeBudgetSeconds);
}
void Members(MapDoorMeta& door, auto&& visit) {
  visit("Kind", door.Kind);
  visit("Position", door.Position);
}
void Members(LayoutConnector& connector, auto&& visit) {
  visit("Position", connector.Position);
  visit("Facing", connector.Facing);
  visit("Flags", connector.Flags);
  visit("HierarchyIndex", connector.HierarchyIndex);
  visit("SerializedIndex", connector.SerializedIndex);
}
void Members(LayoutBox& box, auto&& visit) {
  visit("Min", box.Min);
  visit("Max", box.Max);
}
void Members(KeepLink& link, auto&& visit) {
  visit("Guid", link.Guid);
  visit("Probability", link.Probability);
}
void Members(SpawnerSlotMeta& slot, auto&& visit) {
  visit("Guid", slot.Guid);
  visit("SlotType", slot.SlotType);
  visit("FixedGroup", slot.FixedGroup);
  visit("KeepChain", slot.KeepChain);
  visit("LocalPosition", slot.LocalPosition);
}
void Members(RandomPrefabOptionMeta& option, auto&& visit) {
  visit("Name", option.Name);
  visit("IsLootChest", option.IsLootChest);
  visit("TrapProbability", option.TrapProbability);
  visit("ExplosionElements", option.ExplosionElements);
  visit("Urns", option.Urns);
}
void Members(RandomPrefabSlotMeta& slot, auto&& visit) {
  visit("Guid", slot.Guid);
  visit("KeepChain", slot.KeepChain);
  visit("Probability", slot.Probability);
  visit("Options", slot.Options);
}
void Members(ChestMeta& chest, auto&& visit) {
  visit("Guid", chest.Guid);
  visit("Kind", chest.Kind);
  visit("KeepChain", chest.KeepChain);
  visit("HasGuardian", chest.HasGuardian);
  visit("HasLocks", chest.HasLocks);
  visit("WoodenChance", chest.WoodenChance);
  visit("SilverChance", chest.SilverChance);
  visit("LocalPosition", chest.LocalPosition);
  visit("PickupPosition", chest.PickupPosition);
}
void Members(TrapMeta& trap, auto&& visit) {
  visit("Guid", trap.Guid);
  visit("Kind", trap.Kind);
  visit("RandomizerGuid", trap.RandomizerGuid);
  visit("RandomizerProbability", trap.RandomizerProbability);
  visit("HarpyChance", trap.HarpyChance);
  visit("KeepChain", trap.KeepChain);
  visit("Element", trap.Element);
  visit("Elements", trap.Elements);
  visit("Damages", trap.Damages);
  visit("Repeatable", trap.Repeatable);
  visit("HitsEnemies", trap.HitsEnemies);
  visit("PlateCount", trap.PlateCount);
  visit("IsEndChallenge", trap.IsEndChallenge);
}
void Members(DestructibleMeta& destructible, auto&& visit) {
  visit("Kind", destructible.Kind);
  visit("KeepChain", destructible.KeepChain);
}
void Members(ObjectiveSlotMeta& slot, auto&& visit) {
  visit("Guid", slot.Guid);
  visit("KeepChain", slot.KeepChain);
  visit("LocalPosition", slot.LocalPosition);
}
// A new field of the metadata that should come from the file needs a line here. Without it the
// value in the file is ignored silently, because Reader never looks at keys that aren't listed.
void Members(BlockMetadata& block, auto&& visit) {
  visit("MetadataVersion", block.MetadataVersion);
  visit("PrefabGuid", block.PrefabGuid);
  visit("SceneGuid", block.SceneGuid);
  visit("SceneHash", block.SceneHash);
  visit("Name", block.Name);
  visit("Family", block.Family);
  visit("Role", block.Role);
  visit("Passage", block.Passage);
  visit("IsCap", block.IsCap);
  visit("BeastDen", block.BeastDen);
  visit("EndChallenge", block.EndChallenge);
  visit("ChallengeBudgetSeconds", block.ChallengeBudgetSeconds);
  visit("HasBlockScene", block.HasBlockScene);
  visit("NullInitializables", block.NullInitializables);
  visit("HasNavMesh", block.HasNavMesh);
  visit("KillVolumes", block.KillVolumes);
  visit("HasExitDoor", block.HasExitDoor);
  visit("ExitDoorPosition", block.ExitDoorPosition);
  visit("Doors", block.Doors);
  visit("Connectors", block.Connectors);
  visit("Boxes", block.Boxes);
  visit("SpacerBoxes", block.SpacerBoxes);
  visit("ConnectorDistances", block.ConnectorDistances);
  visit("Spawners", block.Spawners);
  visit("RandomPrefabs", block.RandomPrefabs);
  visit("Chests", block.Chests);
  visit("Traps", block.Traps);
  visit("Destructibles", block.Destructibles);
  visit("PickupSlots", block.PickupSlots);
  visit("ShrineSlots", block.ShrineSlots);
  visit("InscriptionSlots", block.InscriptionSlots);
}

// Names the block by its prefab GUID instead of writing out all its metadata, so the output has to
// be read together with the catalogue.
void Members(const PlacedBlock& placed, auto&& visit) {
  visit("Index", placed.Index);
  visit("Block", placed.PrefabGuid());
  visit("Offset", placed.Offset);
  visit("ParentIndex", placed.ParentIndex);
  visit("ParentConnector", placed.ParentConnector);
  visit("EntryConnector", placed.EntryConnector);
  visit("TreeAddress", placed.TreeAddress);
  visit("Depth", placed.Depth);
  visit("Guid", placed.Guid);
  visit("Role", placed.Role);
  visit("IsOnMainPath", placed.IsOnMainPath);
  visit("Children", placed.Children);
}
void Members(const Layout& layout, auto&& visit) {
  visit("Stage", layout.Stage);
  visit("StageSeed", layout.StageSeed);
  visit("Blocks", layout.Blocks);
  visit("StartIndex", layout.StartIndex);
  visit("EndIndex", layout.EndIndex);
  visit("ExitIndex", layout.ExitIndex);
  visit("Attempts", layout.Attempts);
  visit("Hash", layout.Hash);
}
void Members(const LayoutResult& result, auto&& visit) {
  visit("Layout", result.Layout);
  visit("Failure", result.Failure);
  visit("Attempts", result.Attempts);
}
void Members(const StageFacts& facts, auto&& visit) {
  visit("Stage", facts.Stage);
  visit("EndChallenge", facts.EndChallenge);
  visit("ExitBlockGuid", facts.ExitBlockGuid);
  visit("LowestPointMm", facts.LowestPointMm);
  visit("Blocks", facts.Blocks);
  visit("DeadEnds", facts.DeadEnds);
  visit("Slots", facts.Slots);
  visit("MaxSlotsInOneBlock", facts.MaxSlotsInOneBlock);
  visit("LootChests", facts.LootChests);
  visit("TrappedCoffins", facts.TrappedCoffins);
  visit("PickupBlocks", facts.PickupBlocks);
  visit("ShrineSlots", facts.ShrineSlots);
  visit("InscriptionSlots", facts.InscriptionSlots);
  visit("Urns", facts.Urns);
  visit("Turrets", facts.Turrets);
  visit("TrapDevicesNearEnemies", facts.TrapDevicesNearEnemies);
  visit("TrapPlates", facts.TrapPlates);
  visit("TrapPlatesOnPath", facts.TrapPlatesOnPath);
  visit("DamagingTrapsOnPath", facts.DamagingTrapsOnPath);
  visit("Vault", facts.Vault);
  visit("VaultGuards", facts.VaultGuards);
  visit("SecretRoom", facts.SecretRoom);
  visit("ParSeconds", facts.ParSeconds);
  visit("RepeatableElementSources", facts.RepeatableElementSources);
  visit("OneShotElementSources", facts.OneShotElementSources);
}
void Members(const PredictedCoffin& coffin, auto&& visit) {
  visit("ChestGuid", coffin.ChestGuid);
  visit("Trapped", coffin.Trapped);
  visit("Element", coffin.Element);
}
void Members(const PredictedBlock& block, auto&& visit) {
  visit("LayoutIndex", block.LayoutIndex);
  visit("BlockGuid", block.BlockGuid);
  visit("PrefabGuid", block.PrefabGuid);
  visit("Role", block.Role);
  visit("ActiveSlotGuids", block.ActiveSlotGuids);
  visit("LootChestGuids", block.LootChestGuids);
  visit("Coffins", block.Coffins);
  visit("ActiveTrapDevices", block.ActiveTrapDevices);
  visit("ActiveSpears", block.ActiveSpears);
  visit("ActivePlates", block.ActivePlates);
}
void Members(const PredictedStage& stage, auto&& visit) {
  visit("Layout", stage.Layout);
  visit("Facts", stage.Facts);
  visit("Blocks", stage.Blocks);
  visit("SlotSet", stage.SlotSet);
}
void Members(const KeySpot& spot, auto&& visit) {
  visit("BlockIndex", spot.BlockIndex);
  visit("BlockGuid", spot.BlockGuid);
  visit("SpotKey", spot.SpotKey);
}
void Members(const StagePlan& stage, auto&& visit) {
  visit("Key", stage.Key);
  visit("StageSeed", stage.StageSeed);
  visit("PreviousRooms", stage.PreviousRooms);
  visit("Arrival", stage.Arrival);
  visit("Generation", stage.Generation);
  visit("Prediction", stage.Prediction);
  visit("Keys", stage.Keys);
  visit("Fragments", stage.Fragments);
  visit("Relics", stage.Relics);
  visit("Shrines", stage.Shrines);
  visit("Inscriptions", stage.Inscriptions);
  visit("LoreLines", stage.LoreLines);
  // Computed from the layout while writing, not stored in the plan. A stage without a layout gets
  // 0, so the member is there in any case.
  visit("LayoutHash", stage.Layout() ? LayoutHash::Of(*stage.Layout()) : 0);
}
void Members(const FloorPlan& floor, auto&& visit) {
  visit("Floor", floor.Floor);
  visit("FloorSeed", floor.FloorSeed);
  visit("Stages", floor.Stages);
}
void Members(const DayPlan& plan, auto&& visit) {
  visit("DungeonGuid", plan.DungeonGuid);
  visit("Date", plan.Date);
  visit("RootSeed", plan.RootSeed);
  visit("Floors", plan.Floors);
}

// Fills records from parsed JSON. The Read overloads call each other through ReadAt, which keeps
// `_path` in step with the nesting. A missing member and a null both leave the value as it was,
// while a value of the wrong type ends the reading with an exception.
class Reader {
 public:
  using Json = simdjson::dom::element;

  template <class Record> void Read(const Json& json, Record& record) {
    auto object = Get<simdjson::dom::object>(json, "an object");
    Members(record, [&](std::string_view name, auto& member) {
      // The step may be a view of the temporary string, which lives until ReadAt returns. Only the
      // first name goes without a dot.
      if (Json value; !object.at_key(name).get(value))
        ReadAt(_path.empty() ? name : "." + std::string(name), value, member);
    });
  }

  template <class Item> void Read(const Json& json, std::vector<Item>& items) {
    size_t index = 0;
    for (const Json& value : Get<simdjson::dom::array>(json, "a list")) {
      // Counts skipped items as well, so that the number in a message is the item's position in
      // the file.
      const std::string step = fmt::format("[{}]", index++);
      if (std::same_as<Item, SpecialRoomRule> && value.is_null()) continue;  // even an empty rule would draw a number
      // The item is added before its value is read, so a null in the list leaves a default item
      // and the later ones keep their places.
      ReadAt(step, value, items.emplace_back());
    }
  }

  void Read(const Json& json, std::map<std::string, int>& numbers) {
    // The entry is created even if its value is null, and then holds 0 unless it was there before.
    for (auto [name, value] : Get<simdjson::dom::object>(json, "an object"))
      ReadAt("." + std::string(name), value, numbers[std::string(name)]);
  }

  template <class E>
  requires std::is_enum_v<E>
  void Read(const Json& json, E& value) { value = Named<E>(Get<std::string_view>(json, "a name")); }

  void Read(const Json& json, bool& value) { value = Get<bool>(json, "true or false"); }
  void Read(const Json& json, double& value) { value = Get<double>(json, "a number"); }
  void Read(const Json& json, float& value) { value = float(Get<double>(json, "a number")); }
  void Read(const Json& json, std::string& value) { value = Get<std::string_view>(json, "a text"); }

  void Read(const Json& json, int& value) {
    auto number = Get<int64_t>(json, "a whole number");
    // Narrows first and compares afterwards: 3000000000 becomes -1294967296, which differs from
    // the number read and is refused. A number with a fraction has already failed in Get.
    value = int(number);
    if (value != number) Refuse("a whole number of 32 bits");
  }

  void Read(const Json& json, DungeonDate& date) {
    auto text = Get<std::string_view>(json, "a date");
    int key = 0;
    // Collects the digits into one number, so "2025-03-05" gives 20250305. The limit stops it
    // after eight digits, before a long text could overflow the int.
    for (char c : text)
      if (c >= '0' && c <= '9' && key < 10'000'000) key = key * 10 + (c - '0');
    date = DungeonDate::FromKey(key);
    // Other characters were skipped above, so the date is turned back into text and compared. This
    // refuses texts that have the right digits in another form, such as "2025/03/05".
    if (!date.IsValid() || date.ToString() != text) Refuse("a date like 2025-03-05");
  }

 private:
  // Adds one step to the path for as long as the value is being read, then cuts it back to its old
  // length. The floor of the third stage is at "Stages[2].Stage.Floor". If Read throws, the path
  // isn't restored, so a Reader shouldn't be used again after an error.
  void ReadAt(std::string_view step, const Json& json, auto& value) {
    if (json.is_null()) return;
    size_t length = _path.size();
    _path += step;
    Read(json, value);
    _path.resize(length);
  }

  template <class T> T Get(const Json& json, std::string_view what) {
    T value;
    // simdjson returns an error code, which is nonzero if the type doesn't fit. Refuse doesn't
    // return, so `value` is set whenever the next line runs.
    if (json.get(value)) Refuse(what);
    return value;
  }

  // Gets the enum value from its name, so the file has names instead of numbers, and an unknown
  // name is an error rather than a default.
  template <class E> E Named(std::string_view name) {
    auto value = EnumNamed<E>(name);
    if (!value) throw std::runtime_error(fmt::format("{} has no value called \"{}\"", Place(), name));
    return *value;
  }

  [[noreturn]] void Refuse(std::string_view expected) {
    throw std::runtime_error(fmt::format("{} should be {}", Place(), expected));
  }
  // The path is empty only at the root, where the message speaks of the file as a whole.
  std::string Place() const { return _path.empty() ? "the file" : _path; }

  std::string _path;  // to the value being read, for messages
};

// Writes what fits on a line into one.
class Writer {
 public:
  // Builds the text from the inside out: each member is complete before Join decides whether the
  // record fits on a line. The depth is raised meanwhile, so that the members indent their own
  // lines one level further.
  template <class Record> std::string Write(const Record& record) {
    std::vector<std::string> members;
    ++_depth;
    Members(record, [&](std::string_view name, const auto& member) {
      members.push_back(fmt::format("\"{}\": {}", name, Write(member)));
    });
    --_depth;
    return Join('{', members, '}');
  }

  // Strings are ranges of characters too, so the constraint leaves them to the overloads for text.
  template <std::ranges::input_range Items>
  requires(!std::convertible_to<const Items&, std::string_view>) std::string Write(const Items& items) {
    std::vector<std::string> values;
    ++_depth;
    for (const auto& item : items) values.push_back(Write(item));
    --_depth;
    return Join('[', values, ']');
  }

  // An empty optional or pointer is written as null, so the member still shows up in the output,
  // as with the layout of a stage that failed.
  template <class T> std::string Write(const std::optional<T>& value) { return value ? Write(*value) : "null"; }
  template <class T> std::string Write(const std::shared_ptr<T>& value) { return value ? Write(*value) : "null"; }
  template <class E>
  requires std::is_enum_v<E> std::string Write(const E& value) { return Write(EnumName(value)); }

  std::string Write(const bool& value) { return value ? "true" : "false"; }
  std::string Write(const int& value) { return std::to_string(value); }
  // Quoted because many JSON readers keep numbers as doubles, which hold whole numbers exactly
  // only up to 2^53. A 64-bit seed or hash could come out rounded.
  std::string Write(const uint64_t& value) { return fmt::format("\"{}\"", value); }
  std::string Write(const Guid& guid) { return Write(guid.ToString()); }
  std::string Write(const DungeonDate& date) { return Write(date.ToString()); }
  std::string Write(const std::string& text) { return Write(std::string_view(text)); }
  std::string Write(const std::string_view& text) {
    std::string quoted = "\"";
    for (char c : text) {
      if (uint8_t(c) < ' ') {
        quoted += fmt::format("\\u{:04x}", c);
        continue;
      }
      if (c == '"' || c == '\\') quoted += '\\';
      quoted += c;
    }
    return quoted + '"';
  }

 private:
  std::string Join(char open, const std::vector<std::string>& parts, char close) const {
    std::string line = fmt::format("{}{}{}", open, fmt::join(parts, ", "), close);
    // The indent counts towards the 120 characters. A part that already has line breaks forces its
    // parent onto several lines as well.
    if (line.size() + 2 * _depth <= 120 && !line.contains('\n')) return line;
    // The caller has lowered `_depth` again, so this is the indent of the parts, one level below
    // the brackets. At depth 1 the parts get four spaces and the closing bracket gets two.
    std::string indent(2 * _depth + 2, ' ');
    return fmt::format("{}\n{}{}\n{}{}", open, indent, fmt::join(parts, ",\n" + indent), indent.substr(2), close);
  }

  size_t _depth = 0;
};
}  // namespace

// Prints the plan to stdout and returns 0, or prints one line to stderr and returns 1. The try
// block spans the whole function, so errors from parsing, reading, building and printing all end
// up in the same handler.
int RunDungeonPlan(const std::filesystem::path& file) try {
  // The parser owns the parsed document, and `json` only refers to it, so the parser has to live
  // until the reading is done.
  simdjson::dom::parser parser;
  simdjson::dom::element json;
  if (auto error = parser.load(file.string()).get(json)) throw std::runtime_error(simdjson::error_message(error));
  PlanArguments arguments;
  Reader().Read(json, arguments);

  // Has to outlive the plan, whose layouts point to the catalogue's blocks and are still followed
  // while writing.
  BlockCatalog catalog;
  for (BlockMetadata& block : arguments.Catalog) catalog.Add(std::move(block));
  DayPlan plan =
      DayPlanBuilder::Build(arguments.DungeonGuid, arguments.Date, arguments.Stages, catalog, arguments.Prediction);
  // The text is complete before any of it is printed, so an error while building or writing the
  // plan leaves stdout empty.
  fmt::print("{}\n", Writer().Write(plan));
  // Output is buffered, so a full disk or a closed pipe may only show up when it is flushed.
  // Without this check the function could return 0 for a plan that was cut short.
  if (std::fflush(stdout)) throw std::runtime_error("the plan could not be written");
  return 0;
} catch (const std::exception& error) {
  std::string_view reason = error.what();  // some end with a full stop
  // Removes the full stops at the end, as the message below adds its own. If nothing else is in
  // the text, npos + 1 wraps to 0 and the reason is empty.
  reason = reason.substr(0, reason.find_last_not_of('.') + 1);
  fmt::print(stderr, "Cannot plan the dungeon of {}: {}.\n", file.string(), reason);
  return 1;
}
