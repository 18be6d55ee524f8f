/*
 * Reads themes and rooms from the plan files and checks what a room needs before it can be baked.
 * Files are read in sorted order, and each record becomes either a theme or a room, which may
 * start as a copy of an earlier room. Faults in a record are gathered in Problems, so one run can
 * report many of them; a file that can't be loaded throws instead.
 */
#include "tools/baking/block_plan.hpp"

void PlanMark::Describe(Fields& f) {
  f("template", Template);
  f("keep", Keep);
  f("turn", Turn);
  f("fromWall", FromWall);
  f("offset", Offset);
}

void PlanPiece::Describe(Fields& f) {
  f("weight", Weight);
  f("parts", Parts);
}

void BlockTheme::Describe(Fields& f) {
  // A theme gives its own name under the key by which a room refers to its theme. Read tells the
  // two apart by "name".
  f("theme", Name);
  f("wallHeight", WallHeight);
  f("innerHeight", InnerHeight);
  f("foundationHeight", FoundationHeight);
  f("levelHeight", LevelHeight);
  f("pitDepth", PitDepth);
  f("waterLevel", WaterLevel);
  f("waterDepth", WaterDepth);
  f("rock", Rock);
  f("wall", Wall);
  f("foundation", Foundation);
  f("floor", Floor);
  f("rim", Rim);
  f("material", Material);
  f("waterMaterial", WaterMaterial);
  f("air", Air);
  f("tiles", Tiles);
  f("facings", Facings);
  f("jambs", Jambs);
  f("marks", Marks);
}

// Objects and water aren't listed here, since Read keeps them as raw nodes.
void BlockPlan::Describe(Fields& f) {
  f("name", Name);
  f("theme", Theme);
  f("family", Family);
  f("role", Role);
  f("passage", Passage);
  f("challenge", Challenge);
  f("challengeBudgetSeconds", ChallengeBudgetSeconds);
  f("cap", IsCap);
  f("beastDen", IsBeastDen);
  f("turns", Turns);
  f("rows", Rows);
  f("marks", Marks);
}

// Adds the file's path to the error, which ends the reading of all plans.
static JsonDocument Load(const std::filesystem::path& file) try {
  return JsonDocument::Load(file);
} catch (const std::runtime_error& error) {
  throw std::runtime_error(fmt::format("{} {}", file.string(), error.what()));
}

// Checks that the plan has the doorways that its role needs, so that a stage can lead on.
static void CheckDoorways(const BlockPlan& plan, DataReader& reader) {
  auto has = [&](std::string_view doorways) {
    return std::ranges::any_of(plan.Rows, [&](auto& row) { return row.find_first_of(doorways) != row.npos; });
  };
  // A Start needs no entrance, and only these three roles need an exit. B serves as either.
  const bool leadsOn =
      plan.Role == BlockRole::Start || plan.Role == BlockRole::WalkThrough || plan.Role == BlockRole::End;
  if (plan.Role != BlockRole::Start && !has("EB")) reader.Problem(plan.Name + " has no entrance in its rows");
  if (leadsOn && !has("XB")) reader.Problem(plan.Name + " has no exit in its rows");
}

// Without a cell, an object would stand in the room's corner.
static void CheckCells(const BlockPlan& plan, DataReader& reader) {
  for (auto* objects : {&plan.Objects, &plan.Water})
    for (const JsonNode& object : *objects) {
      std::vector<float> cell;
      if (object["cell"]) reader.Read(cell, object["cell"]);
      // Missing numbers become -1, which turns into a huge size_t below and so fails the check. A
      // cell of [3] has column 3 but no row and is reported.
      cell.resize(2, -1);
      const auto column = size_t(std::lround(cell[0])), row = size_t(std::lround(cell[1]));
      // The row is checked first, since the column is compared with the length of that very row.
      if (row >= plan.Rows.size() || column >= plan.Rows[row].size())
        reader.Problem(fmt::format("{}: the object \"{}\" needs a \"cell\" within the rows", plan.Name,
                                   object["template"].Text().value_or("")));
    }
}

BlockPlans::BlockPlans(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.path().extension() == ".plan") files.push_back(entry.path());
  // The order of a directory listing isn't fixed, but "$extends" finds only rooms that were read
  // before.
  std::ranges::sort(files);
  for (auto& file : files) {
    const std::string name = file.lexically_relative(folder).generic_string();
    // A deque doesn't move its documents as it grows. Rooms keep nodes of them in Objects and
    // Water.
    const JsonNode root = _documents.emplace_back(Load(file)).Root();
    if (root.Kind() == JsonKind::List)
      root.Items([&](const JsonNode& record) { Read(name, record); });
    else
      Read(name, root);
  }
}

void BlockPlans::Read(const std::string& file, const JsonNode& record) {
  DataReader reader(file);
  if (auto theme = record["theme"].Text(); theme && !record["name"]) {
    // Several records may fill the same theme: a later one adds to the entry that is there.
    auto& read = Themes[std::string(*theme)];
    reader.ReadFields(&read, record, TypeOf<BlockTheme>().FieldsOf(&read));
  } else {
    BlockPlan plan;
    if (auto base = record["$extends"].Text()) {
      auto found = std::ranges::find(Rooms, *base, &BlockPlan::Name);
      if (found == Rooms.end())
        reader.Problem(fmt::format("extends \"{}\", which no file before it has", *base));
      else
        plan = *found;
    }
    plan.File = file;
    // The function takes care of the names that Describe doesn't list.
    reader.ReadFields(&plan, record, TypeOf<BlockPlan>().FieldsOf(&plan),
                      [&](std::string_view name, const JsonNode& value) {
                        auto* objects = name == "objects" ? &plan.Objects : name == "water" ? &plan.Water : nullptr;
                        if (objects) {
                          objects->clear();  // drops the objects of the room that this one extends
                          value.Items([&](const JsonNode& object) { objects->push_back(object); });
                        }
                        return objects || name == "$extends" || name == "$comment";
                      });
    // Checked after reading, so values from the extended room count too.
    if (plan.Role == BlockRole::End && (plan.Challenge == "None" || plan.ChallengeBudgetSeconds <= 0))
      reader.Problem(fmt::format("{} is an End: it needs a \"challenge\" and \"challengeBudgetSeconds\"", plan.Name));
    CheckDoorways(plan, reader);
    CheckCells(plan, reader);
    // This also catches a record that extends a room but gives no name, since it still has the
    // name of that room.
    if (auto other = std::ranges::find(Rooms, plan.Name, &BlockPlan::Name); other != Rooms.end())
      reader.Problem(fmt::format("has {}, as {} has: each room needs a name of its own", plan.Name, other->File));
    // A room with problems is kept as well, so that later rooms can still extend it.
    Rooms.push_back(std::move(plan));
  }
  Problems.insert(Problems.end(), reader.Problems.begin(), reader.Problems.end());
}
