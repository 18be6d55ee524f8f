// Plans a dungeon from the arguments in a file and prints the plan, to compare it with those of other machines and
// programs. The file holds the arguments of DayPlanBuilder::Build as JSON. In the file and in the plan, members have
// the same names as in the code. A member that is missing or null keeps its default; 64-bit numbers are printed as
// strings.
#include "engine/data/data_reader.hpp"
#include "game/dungeons/logic/plan/day_plan_builder.hpp"
#include "tools/baking/record.hpp"

namespace {
struct Room : BlockMetadata {
  void Describe(Fields& f) {
    BlockMetadata::Describe(f);
    f("name", Name);  // in the game, name and beastDen come from the room's template
    f("beastDen", BeastDen);
  }
};

struct Arguments {
  std::string DungeonGuid;
  DungeonDate Date;
  std::vector<GenerationRules> Stages;
  std::vector<Room> Catalog;
  PredictionSettings Prediction;
};

// The struct T together with the names of its members. MEMBERS defines it.
template <class T> struct Named;
#define MEMBERS(Type, ...)                                  \
  template <> struct Named<Type> : Type {                   \
    static constexpr std::string_view Names = #__VA_ARGS__; \
    auto Values() { return std::tie(__VA_ARGS__); }         \
  }
MEMBERS(Arguments, DungeonGuid, Date, Stages, Catalog, Prediction);
MEMBERS(GenerationRules, Stage, StartBlocks, WalkThroughBlocks, DeadEndBlocks, EndBlocks, ExitBlocks, SpecialRooms,
        PathLength, MinBlocks, MaxBlocks, Keys, Fragments, AttemptCap, OverlapToleranceMm, NoStacking,
        MaxDeadEndRepeats, SpreadWalkThroughs);
MEMBERS(SpecialRoomRule, Blocks, Chance);
MEMBERS(PredictionSettings, WalkSpeedMetresPerSecond, ExitStairsMetres, SecondsPerSlot, ParRoundToSeconds,
        SpeedClearMinSeconds, SpeedClearMaxSeconds, ChallengeBudgetSeconds);
MEMBERS(StageKey, Floor, Stage);
MEMBERS(Int3, X, Y, Z);

MEMBERS(DayPlan, DungeonGuid, Date, RootSeed, Floors);
MEMBERS(FloorPlan, Floor, FloorSeed, Stages);
MEMBERS(StagePlan, Key, StageSeed, PreviousRooms, Arrival, Generation, Prediction, Keys, Fragments, Relics, Shrines,
        Inscriptions, LoreLines);
MEMBERS(LayoutResult, Layout, Failure, Attempts);
MEMBERS(Layout, Stage, StageSeed, Blocks, StartIndex, EndIndex, ExitIndex, Attempts, Hash);
MEMBERS(PlacedBlock, Index, Block, Offset, ParentIndex, ParentConnector, EntryConnector, TreeAddress, Depth, Guid, Role,
        IsOnMainPath, Children);
MEMBERS(PredictedStage, Layout, Facts, Blocks, SlotSet);
MEMBERS(StageFacts, Stage, EndChallenge, ExitBlockGuid, LowestPointMm, Blocks, DeadEnds, Slots, MaxSlotsInOneBlock,
        LootChests, TrappedCoffins, PickupBlocks, ShrineSlots, InscriptionSlots, Urns, Turrets, TrapDevicesNearEnemies,
        TrapPlates, TrapPlatesOnPath, DamagingTrapsOnPath, Vault, VaultGuards, SecretRoom, ParSeconds,
        RepeatableElementSources, OneShotElementSources);
MEMBERS(PredictedBlock, LayoutIndex, BlockGuid, PrefabGuid, Role, ActiveSlotGuids, LootChestGuids, Coffins,
        ActiveTrapDevices, ActiveSpears, ActivePlates);
MEMBERS(PredictedCoffin, ChestGuid, Trapped, Element);
MEMBERS(KeySpot, BlockIndex, BlockGuid, SpotKey);

template <class T>
concept HasNames = requires {
  Named<T>::Names;
};

template <HasNames T> void VisitMembers(Named<T>& record, auto&& visit) {
  std::string_view names = record.Names;
  auto next = [&] {
    const std::string_view name = names.substr(0, names.find(','));
    names.remove_prefix(std::min(names.size(), name.size() + 2));
    return name;
  };
  std::apply([&](auto&... value) { (visit(next(), value), ...); }, record.Values());
}

class ArgumentsReader {
 public:
  explicit ArgumentsReader(std::string source) : _reader(std::move(source)) {}
  const std::vector<std::string>& Problems() const { return _reader.Problems; }

  template <HasNames T> void Read(T& to, const JsonNode& from) {
    if (!Has(from, JsonKind::Object, "an object")) return;
    Named<T> record{to};
    VisitMembers(record, [&](std::string_view name, auto& value) {
      const DataReader::Step step(_reader, name);
      Read(value, from[name]);
    });
    to = std::move(record);
  }
  template <HasNames T> void Read(std::vector<T>& to, const JsonNode& from) {
    if (!Has(from, JsonKind::List, "a list")) return;
    _reader.ReadItems(from, [&](size_t, const JsonNode& item) {
      // A null isn't added as an empty item: even an empty special room would draw a random number.
      if (!item.IsNull()) Read(to.emplace_back(), item);
    });
  }
  void Read(std::map<std::string, int>& to, const JsonNode& from) {
    if (!Has(from, JsonKind::Object, "an object")) return;
    from.Members([&](std::string_view name, const JsonNode& value) {
      const DataReader::Step step(_reader, name);
      Read(to[std::string(name)], value);
    });
  }
  void Read(DungeonDate& to, const JsonNode& from) {
    if (!from || from.IsNull()) return;
    DateTime date;
    _reader.Read(date, from);
    to = DungeonDate::FromDateTime(date);
  }
  void Read(auto& to, const JsonNode& from) { Read(&to, from, OpsFor<std::remove_reference_t<decltype(to)>>::Value); }

 private:
  bool Has(const JsonNode& from, JsonKind kind, std::string_view what) {  // reports other kinds, except null
    if (from && !from.IsNull() && from.Kind() != kind) _reader.Expected(what);
    return from.Kind() == kind;
  }

  // Reads a value by the game's field tables. Names begin with a small letter there, and with a capital in the file.
  void Read(void* to, const JsonNode& from, const ValueOps& type) {
    if (!from || from.IsNull()) return;
    if (&type == &TypeOf<Int3>()) {  // a list in the game's files, an object here
      Read(*static_cast<Int3*>(to), from);
    } else if (type.Kind == ValueKind::Record) {
      if (!Has(from, JsonKind::Object, "an object")) return;
      for (const FieldTable::Field& field : type.FieldsOf(to).All) {
        std::string name(field.Name);
        name[0] = char(std::toupper(name[0]));
        const DataReader::Step step(_reader, name);
        Read(field.In(to), from[name], *field.Ops);
      }
    } else if (type.Kind == ValueKind::List) {
      type.Renew(to, from.Count());
      const ValueOps::Span items = type.Items(to);
      _reader.ReadItems(from, [&](size_t index, const JsonNode& item) {
        Read(items.First + index * type.Element->Size, item, *type.Element);
      });
    } else {
      _reader.Read(to, from, type);
    }
  }

  DataReader _reader;
};

struct PlanPrinter {
  template <HasNames T> static Record Of(const T& value) {
    Named<T> named{value};
    Record record;
    VisitMembers(named, [&](std::string_view name, const auto& member) { record[name] = Of(member); });
    if constexpr (std::same_as<T, StagePlan>)
      record["LayoutHash"] = Of(value.Layout() ? LayoutHash::Of(*value.Layout()) : uint64_t());
    return record;
  }
  template <std::ranges::range T> static Record Of(const T& items) {
    Record::List list;
    for (const auto& item : items) list.push_back(Of(item));
    return list;
  }
  template <class T> static Record Of(const std::optional<T>& value) { return value ? Of(*value) : Record::Of("null"); }
  template <class T> static Record Of(const std::shared_ptr<T>& value) {
    return value ? Of(*value) : Record::Of("null");
  }
  template <class E>
  requires std::is_enum_v<E>
  static Record Of(E value) { return EnumName(value); }

  static Record Of(const BlockMetadata* block) { return block ? block->PrefabGuid : ""; }
  static Record Of(const Guid& guid) { return guid.ToString(); }
  static Record Of(const DungeonDate& date) { return date.ToString(); }
  static Record Of(const std::string& text) { return text; }
  static Record Of(uint64_t number) { return std::to_string(number); }
  static Record Of(int number) { return number; }
  static Record Of(bool yes) { return yes; }
};
}  // namespace

int main(int count, char** arguments) try {
  const bool asksForHelp = count == 2 && arguments[1] == std::string_view("--help");
  if (asksForHelp || count != 2) {
    fmt::print(asksForHelp ? stdout : stderr, "usage: dungeon_plan FILE\n");
    return asksForHelp ? 0 : 2;
  }
  ArgumentsReader reader(arguments[1]);
  Arguments given;
  reader.Read(given, JsonDocument::Load(arguments[1]).Root());
  for (const std::string& problem : reader.Problems()) fmt::print(stderr, "{}\n", problem);
  if (!reader.Problems().empty()) return 1;

  BlockCatalog catalog;  // must outlive the plan, which points to it
  for (Room& room : given.Catalog) catalog.Add(std::move(room));
  const DayPlan plan = DayPlanBuilder::Build(given.DungeonGuid, given.Date, given.Stages, catalog, given.Prediction);
  fmt::print("{}\n", PlanPrinter::Of(plan).Print(0, {.Width = 120, .EndsOnOwnLine = true}));
  if (std::fflush(stdout)) throw std::runtime_error("the plan can't be written");
} catch (const std::exception& error) {
  fmt::print(stderr, "{}: {}\n", arguments[1], error.what());
  return 1;
}
