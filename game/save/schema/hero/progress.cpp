// Older saves have a dungeon's weekly results and daily chests in Dungeons. They are moved to DungeonMeta.
#include "game/save/schema/hero/progress.hpp"

#include <simdjson.h>

namespace {
namespace dom = simdjson::dom;

// Calls use(section) with the JSON object of the node, then clears the node.
template <class F> void Take(LoadOnlyNode& node, F use) {
  if (node.Json.empty()) return;
  dom::parser parser;
  dom::element json;
  dom::object section;
  if (!parser.parse(node.Json).get(json)) {
    if (json.get(section)) return;
    use(section);
  }
  node.Json.clear();
}

// Returns a value of the section, stored as a string, a number or a boolean, or nullopt if it is missing or invalid.
template <class T> std::optional<T> Read(dom::object section, std::string_view key) {
  dom::element json;
  if (section.at_key(key).get(json) || json.is_object() || json.is_array()) return std::nullopt;
  std::string text;
  std::string_view scalar;
  if (json.get(scalar)) scalar = text = simdjson::minify(json);
  try {
    T value{};
    FromValueText(scalar, value);
    return value;
  } catch (const std::invalid_argument&) { return std::nullopt; }
}
bool IsTrue(dom::object section, std::string_view key) { return Read<bool>(section, key).value_or(false); }

template <class T> void Copy(dom::object section, IObservableProperty<T>& property) {
  if (auto value = Read<T>(section, property.Key())) property = *value;
}

// Calls use(name, entry) for each JSON object inside the object with this key.
template <class F> void ForEachSection(dom::object section, std::string_view key, F use) {
  dom::object entries, entry;
  if (section.at_key(key).get(entries)) return;
  for (auto [name, value] : entries)
    if (!value.get(entry)) use(name, entry);
}

// Whether the name is a key like "F2S3" (with 'S' for `what`) or "F2T0" (with 'T').
bool IsFloorKey(std::string_view name, char what) {
  auto isNumber = [](std::string_view text) {
    return !text.empty() && text.find_first_not_of("0123456789") == std::string_view::npos;
  };
  const size_t middle = name.find(what);
  return middle != name.npos && name[0] == 'F' && isNumber(name.substr(1, middle - 1)) &&
         isNumber(name.substr(middle + 1));
}

void MigrateMeta(LoadOnlyNode& node, DungeonMetas& metas, std::string_view dungeonKey) {
  Take(node, [&](dom::object old) {
    const auto cycle = Read<int>(old, "CycleId");
    const DungeonMeta* known = metas.TryGetItem(dungeonKey);
    if (!IsTrue(old, "HasCycle") || !cycle || (known && known->HasCycle)) return;

    DungeonMeta& meta = metas[dungeonKey];
    meta.CycleId = *cycle;
    meta.HasCycle = true;
    ForEachSection(old, "Stages", [&](std::string_view name, dom::object oldStage) {
      if (!IsFloorKey(name, 'S')) return;
      DungeonMetaStage& stage = meta.Stages[name];
      Copy(oldStage, stage.Stars);
      stage.HasRecord = IsTrue(oldStage, "HasRecord");
      Copy(oldStage, stage.BestSeconds);
      Copy(oldStage, stage.BestStars);
    });
    ForEachSection(old, "ClaimedTiers", [&](std::string_view name, dom::object tier) {
      if (IsFloorKey(name, 'T') && IsTrue(tier, "State")) meta.ClaimedTiers[name].State = true;
    });
  });
}

void MigrateChests(LoadOnlyNode& node, DungeonMetas& metas, std::string_view dungeonKey) {
  Take(node, [&](dom::object old) {
    const int day = Read<int>(old, "Day").value_or(0);
    const DungeonMeta* known = metas.TryGetItem(dungeonKey);
    if (day == 0 || (known && known->Chests.Day != 0)) return;

    DungeonDailyChests& chests = metas[dungeonKey].Chests;
    chests.Day = day;
    ForEachSection(old, "Opened", [&](std::string_view name, dom::object chest) {
      if (auto guid = Guid::Parse(name); guid && IsTrue(chest, "State")) chests.Opened[*guid].State = true;
    });
  });
}
}  // namespace

void Progress::Upgrade() {
  for (auto& dungeon : Dungeons.Items()) {
    MigrateMeta(dungeon.LegacyMeta, DungeonMeta, dungeon.Key());
    MigrateChests(dungeon.LegacyDailyChests, DungeonMeta, dungeon.Key());
  }
}
