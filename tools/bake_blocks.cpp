// Makes the rooms of dungeons from their plans, content/dungeons/plans/**.plan:
//   bake_blocks CONTENT            writes content/dungeons/baked
//   bake_blocks --check CONTENT    only says whether anything would change
//   bake_blocks --layout CONTENT SETTINGS [SEED [FLOOR STAGE]]    prints how a stage would be laid out
#include <fmt/format.h>

#include <map>

#include "engine/app/game_run.hpp"
#include "engine/assets/assets.hpp"
#include "engine/core/strict.hpp"
#include "engine/platform/files.hpp"
#include "tools/baking/block_measurer.hpp"
#include "tools/baking/room_meshes.hpp"
#include "tools/baking/room_scene.hpp"
#include "tools/baking/room_template.hpp"
#include "tools/baking/stage_printer.hpp"

namespace {
// Works in two passes, because templates are measured on scenes that are opened as content. The
// first pass collects meshes and scenes in _baked and writes them; then the content is opened
// again and the second pass does the same with the templates. Problems gather in _problems over
// both passes, and a single one keeps further files from being written.
class Baking {
 public:
  Baking(std::filesystem::path content, bool checks) : _content(std::move(content)), _checks(checks) {}

  int Run() {
    Open();
    const BlockPlans plans(_content / "dungeons/plans");
    _problems = plans.Problems;
    for (const BlockPlan& plan : plans.Rooms) Guarded(plan, [&] { BakeScenes(plan, plans); });
    // Has to come before Write, which empties _baked: that map tells here which files are to stay.
    if (_problems.empty()) RemoveOthers();
    Write();
    // A check writes nothing, so with stale scenes on disk the templates would be measured on the
    // old rooms. The result is already 1 then, and the second pass is left out.
    if (_problems.empty() && !(_checks && _changes)) {
      Open();  // opens the content again, now with the new scenes
      for (const BlockPlan& plan : plans.Rooms) Guarded(plan, [&] { BakeTemplates(plan, plans); });
      Write();
    }
    EndRun();
    for (auto& problem : _problems) fmt::print("{}\n", problem);
    fmt::print("{} rooms, {} files {}, {} problems\n", plans.Rooms.size(), _changes, _checks ? "are stale" : "written",
               _problems.size());
    // More problems than the plans had by themselves means that baking added some.
    if (_problems.size() > plans.Problems.size())
      fmt::print("A fault in another file may be the cause: content_check lists those.\n");
    return _problems.empty() && !(_checks && _changes) ? 0 : 1;
  }

 private:
  // Ignores most problems: content may name blocks that are still to be baked. The content check reports what stays
  // wrong. But without the templates of a file that can't be read, pieces of rooms would lose their GUIDs.
  void Open() {
    // Run opens the same folder twice, and the assets of the first time include the scenes from
    // before this bake.
    Assets::DropAll();
    for (const std::string& problem : Assets::Open(_content)) {
      const bool isUnreadable = problem.contains(" is no JSON ") || problem.ends_with(" ends too early");
      // A broken file in dungeons/baked doesn't stop the tool, or a damaged result would keep it
      // from being baked anew.
      if (isUnreadable && !problem.starts_with("dungeons/baked/")) throw std::runtime_error(problem);
    }
  }
  // An exception ends the work on this room only, and the loop goes on to report faults of the
  // other rooms. Files that the room had already put in _baked aren't written, since Write sees
  // the new problem.
  template <class F> void Guarded(const BlockPlan& plan, F bake) try { bake(); } catch (const std::exception& error) {
    _problems.push_back(fmt::format("{}: {} {}", plan.File, plan.Name, error.what()));
  }

  void BakeScenes(const BlockPlan& plan, const BlockPlans& plans) {
    const BakedRoom room(plan, ThemeOf(plan, plans));
    Put(plan.Name + ".meshes.json", RoomMeshes(room).All());
    for (int turn = 0; turn < plan.Turns; ++turn) {
      const std::string scene = plan.CopyName(turn) + ".scene.json", water = plan.CopyName(turn) + ".water.json";
      Put(scene, RoomScene(room).For(turn, TextOf(scene), _problems));
      if (!plan.Water.empty()) Put(water, RoomScene(room).WaterFor(turn, TextOf(water), _problems));
    }
  }
  void BakeTemplates(const BlockPlan& plan, const BlockPlans& plans) {
    const BakedRoom room(plan, ThemeOf(plan, plans));
    const RoomTemplate baker(room);
    Record::List templates;
    for (int turn = 0; turn < plan.Turns; ++turn) {
      BlockMetadata block = baker.MetadataFor(turn);
      // Measured before ChangedFields compares the block, so that what the measuring sets gets
      // into the template too.
      BlockMeasurer::Measure(BakedRoom::SceneOf(plan.CopyName(turn)), block, _problems);
      templates.push_back(baker.For(turn, ChangedFields(block)));
    }
    // One file holds the templates of all turns as a list, whereas each turn has a scene file of
    // its own.
    Put(plan.Name + ".json", templates);
  }
  static const BlockTheme& ThemeOf(const BlockPlan& plan, const BlockPlans& plans) {
    auto theme = plans.Themes.find(plan.Theme);
    if (theme == plans.Themes.end()) throw std::runtime_error(fmt::format("has the unknown theme \"{}\"", plan.Theme));
    return theme->second;
  }
  static Record ChangedFields(const BlockMetadata& block) {
    // The version in the usual block is set to 0, so a block with any other version keeps that
    // field even when it is the default one.
    Record all = Record::Of(WriteJson(block)), usual = Record::Of(WriteJson(BlockMetadata{.MetadataVersion = 0}));
    // Values are compared as printed text; a field that equals its default is left out of the
    // template.
    std::erase_if(all.All(), [&](auto& one) { return one.second.Print() == usual[one.first].Print(); });
    return all;
  }

  std::string TextOf(const std::string& name) const {
    // A missing file reads as an empty text. Put ends each text with a line break, so a new file
    // always differs and counts as a change.
    return Files::Read(_content / "dungeons/baked" / name).value_or("");
  }
  void Put(const std::string& name, const Record& record) { _baked[name] = record.Print() + "\n"; }
  // Writes nothing if there are problems: a room without one of its templates would lose the GUIDs of its pieces.
  void Write() {
    // The exchange empties _baked, so the second Write sees only the templates.
    for (auto& [name, text] : std::exchange(_baked, {})) {
      if (!_problems.empty() || TextOf(name) == text) continue;
      ++_changes;
      if (_checks)
        fmt::print("{} is stale: bake_blocks writes it anew\n", name);
      else
        Files::WriteAtomically(_content / "dungeons/baked" / name, text);
    }
  }
  void RemoveOthers() {
    for (auto& entry : std::filesystem::directory_iterator(_content / "dungeons/baked")) {
      const std::string name = entry.path().filename().string();
      const auto stem = name.substr(0, name.find('.'));
      // The templates aren't baked yet at this point. For a room "crypt", crypt.json stays because
      // crypt.meshes.json is in _baked; a file of a room without a plan has neither and goes.
      if (_baked.contains(name) || _baked.contains(stem + ".meshes.json")) continue;
      ++_changes;
      if (!_checks) Files::Remove(entry.path());
    }
  }

  std::filesystem::path _content;
  bool _checks;
  std::map<std::string, std::string> _baked;  // texts to write, by file name
  std::vector<std::string> _problems;
  int _changes = 0;
};
}  // namespace

int main(int count, char** arguments) try {
  std::vector<std::string> words(arguments + 1, arguments + count);
  Log::SetLevel(LogLevel::Errors);
  const bool prints = !words.empty() && words[0] == "--layout", checks = !words.empty() && words[0] == "--check";
  if (prints || checks) words.erase(words.begin());
  const bool asksForHelp = words == std::vector<std::string>{"--help"};
  // --layout needs CONTENT and SETTINGS at least; baking and checking take CONTENT alone. Wrong
  // usage and exceptions give 2, which keeps them apart from the 1 for problems or stale files.
  if (asksForHelp || words.empty() || (!prints && words.size() > 1) || (prints && words.size() < 2)) {
    fmt::print(
        asksForHelp ? stdout : stderr,
        "usage: bake_blocks [--check] CONTENT\n       bake_blocks --layout CONTENT SETTINGS [SEED [FLOOR STAGE]]\n");
    return asksForHelp ? 0 : 2;
  }
  if (prints) return StagePrinter::Print(words);
  // Made for a check as well, since RemoveOthers goes through this folder and the iterator throws
  // if it is missing.
  std::filesystem::create_directories(std::filesystem::path(words[0]) / "dungeons/baked");
  return Baking(words[0], checks).Run();
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 2;
}
