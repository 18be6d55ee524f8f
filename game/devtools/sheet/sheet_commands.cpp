// Commands for tools/sheet.
#include "engine/assets/assets.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/sheet/sheet.hpp"

namespace {
// The type is compared with the end of each class name, so "Settings" finds every class with that
// ending, and an empty type matches every asset.
std::vector<std::string> ListAssets(std::string type) {
  std::vector<std::string> addresses;
  for (auto& entry : Assets::All())
    if (entry->Type.ends_with(type)) addresses.push_back(entry->Address);
  return addresses;
}

// Sets the options of the one sheet that all these commands share. The cells and the staged object
// stay as they are.
void Begin(int width, int height, Sheet::View view, float turn) {
  Sheet& sheet = Sheet::Get();
  sheet.CellSize = {width, height};
  sheet.Seen = view;
  sheet.Turn = turn;
}

// These commands pass their arguments on to the shared sheet, so the staged object and the cells
// carry over from one command to the next. Tasks are returned, so that the caller can wait for
// them.
Task<> Stage(std::string address) { return Sheet::Get().Stage(address); }
std::vector<std::string> States() { return Sheet::Get().States(); }
void AddStaged(std::string label) { Sheet::Get().AddStaged(label); }
Task<> AddPoses(std::string state, int count) { return Sheet::Get().AddPoses(state, count); }
void AddPlace(std::string label, float far) { Sheet::Get().AddPlace(label, far); }
Task<> AddIcon(std::string address) { return Sheet::Get().AddIcon(address); }
Task<> Save(std::string file, int columns) { return Sheet::Get().Save(file, columns); }
}  // namespace

DEBUG_COMMAND(&ListAssets, {.Description = "Print the addresses of the assets whose class ends in <type>",
                            .Options = {{"type", ""}}});
// The options stand in the order of the function's parameters, here and below.
DEBUG_COMMAND(&Begin, {.Prefix = "sheet", .Options = {{"width"}, {"height"}, {"view"}, {"turn"}}});
DEBUG_COMMAND(&Stage, {.Prefix = "sheet", .Options = {{"address"}}});
DEBUG_COMMAND(&States, {.Prefix = "sheet"});
DEBUG_COMMAND(&AddStaged, {.Prefix = "sheet", .Options = {{"label"}}});
DEBUG_COMMAND(&AddPoses, {.Prefix = "sheet", .Options = {{"state"}, {"count"}}});
DEBUG_COMMAND(&AddPlace, {.Prefix = "sheet", .Options = {{"label"}, {"far"}}});
DEBUG_COMMAND(&AddIcon, {.Prefix = "sheet", .Options = {{"address"}}});
DEBUG_COMMAND(&Save, {.Prefix = "sheet", .Options = {{"file"}, {"columns"}}});
