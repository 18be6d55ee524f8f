#include "tools/baking/stage_printer.hpp"

#include "engine/assets/assets.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_catalog.hpp"
#include "game/dungeons/logic/layout/layout_generator.hpp"
#include "game/dungeons/settings/dungeon_generation_settings.hpp"

static void Draw(const Layout& layout) {
  constexpr int cell = 2500;
  LayoutBox all{{INT_MAX, 0, INT_MAX}, {INT_MIN, 0, INT_MIN}};
  auto eachBox = [&](auto visit) {
    for (const PlacedBlock& placed : layout.Blocks)
      for (const LayoutBox& box : placed.Block->Boxes) visit(placed, box.Offset(placed.Offset));
  };
  eachBox([&](auto&, const LayoutBox& box) {
    all.Min = {std::min(all.Min.X, box.Min.X), 0, std::min(all.Min.Z, box.Min.Z)};
    all.Max = {std::max(all.Max.X, box.Max.X), 0, std::max(all.Max.Z, box.Max.Z)};
  });
  const int width = (all.Max.X - all.Min.X) / cell + 1, depth = (all.Max.Z - all.Min.Z) / cell + 1;
  std::vector<std::string> rows(size_t(depth), std::string(size_t(width), ' '));
  auto letterOf = [](int index) { return char(index < 26 ? 'A' + index : 'a' + index - 26); };
  eachBox([&](const PlacedBlock& placed, const LayoutBox& box) {
    for (int x = box.Min.X + cell / 2; x < box.Max.X; x += cell)
      for (int z = box.Min.Z + cell / 2; z < box.Max.Z; z += cell)
        rows[size_t((all.Max.Z - z) / cell)][size_t((x - all.Min.X) / cell)] = letterOf(placed.Index);
  });
  for (auto& row : rows) fmt::print("{}\n", row);
  for (const PlacedBlock& placed : layout.Blocks)
    fmt::print("{} {:<12}{}{}\n", letterOf(placed.Index), EnumName(placed.Role), placed.Block->Name,
               placed.IsOnMainPath ? " *" : "");
}

int StagePrinter::Print(const std::vector<std::string>& words) {
  for (auto& problem : Assets::Open(words[0])) fmt::print(stderr, "{}\n", problem);
  auto number = [&](size_t at) { return words.size() > at ? std::stoi(words[at]) : 1; };
  const auto settings = Assets::Load<DungeonGenerationSettings>(words[1]).Result();
  DungeonBlockCatalog catalog;
  catalog.Add(*settings);
  const auto rules = settings->ToRules({number(3), number(4)});
  const LayoutResult result = LayoutGenerator::Generate(rules, catalog, uint64_t(number(2)));
  if (result.Success())
    Draw(*result.Layout);
  else
    fmt::print("no layout: {} after {} attempts\n", EnumName(result.Failure), result.Attempts);
  Assets::DropAll();
  return result.Success() ? 0 : 1;
}
