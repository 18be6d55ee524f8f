/*
 * Gathers what the map painters need as plain values: the triangles of each distinct model once,
 * and the placed things that point to them by index. The first pass starts one placement job for
 * each square and numbers the models on the way. The second pass awaits the jobs in the order of
 * the squares and swaps their local kinds for those numbers, so every number has been given out
 * before it is looked up.
 */
#include "game/ui/windows/map/drawing/map_survey.hpp"

#include "engine/core/table.hpp"
#include "engine/core/workers.hpp"
#include "engine/land/land.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace {
MapSurvey::Model ModelOf(const Template& thing) {
  MapSurvey::Model model;
  for (auto renderer : thing.Root().FindAllBelow<MeshRenderer>()) {
    if (!renderer->Shape()) continue;
    const Mesh& mesh = *renderer->Shape();
    // Comparing first + 2 keeps an empty mesh out of the loop, where size() - 2 would wrap around.
    for (size_t first = 0; first + 2 < mesh.Indices.size(); first += 3) {
      MapSurvey::Face& face = model.Faces.emplace_back();
      // The first corner's colour stands for the whole triangle.
      if (!mesh.Colors.empty()) face.Paint = Color(mesh.Colors[mesh.Indices[first]]);
      for (size_t i = 0; i < 3; ++i) {
        const Vec3 corner = renderer->Tf().ToWorld(mesh.Positions[mesh.Indices[first + i]]);
        face.Corners[i] = corner;
        model.Radius = std::max(model.Radius, Length(Flat(corner)));
        model.Height = std::max(model.Height, corner.Y);
      }
    }
  }
  return model;
}
}  // namespace

// Collects the models of a few squares in each frame, while workers place the things of earlier squares.
Task<std::shared_ptr<const MapSurvey>> MapSurvey::Of(Ptr<Land> land) {
  constexpr size_t SquaresPerFrame = 6;
  const auto survey = std::make_shared<MapSurvey>();
  survey->Ground = land->Form();
  Table<const Template*, int> modelNumbers;
  std::vector<Task<std::vector<std::vector<PlacedCopy>>>> placing;

  for (auto& square : land->Squares()) {
    placing.push_back(Workers::Run([plan = square->Plan(), ground = survey->Ground] { return plan.On(*ground); }));
    for (const Scenery& scenery : square->Scenery)
      for (auto& kind : scenery.Of) {
        if (modelNumbers.Has(kind.Get())) continue;
        // The size before the push is the index of the new model: the first gets 0.
        modelNumbers[kind.Get()] = int(survey->Models.size());
        survey->Models.push_back(ModelOf(*kind));
      }
    if (placing.size() % SquaresPerFrame == 0) co_await Wait::NextFrame(land.Get());
  }

  for (size_t i = 0; i < placing.size(); ++i) {
    const std::vector<std::vector<PlacedCopy>> groups = co_await placing[i];
    for (size_t group = 0; group < groups.size(); ++group)
      for (PlacedCopy thing : groups[group]) {
        // A worker's kind counts within its scenery's Of, so square and group are both needed to
        // find the template.
        thing.Kind = modelNumbers[land->Squares()[i]->Scenery[group].Of[size_t(thing.Kind)].Get()];
        survey->Things.push_back(thing);
      }
  }
  // PaintMapThings draws in this order, so southern things cover those behind them.
  std::ranges::stable_sort(survey->Things, std::greater(), [](const PlacedCopy& thing) { return thing.Position.Z; });
  co_return survey;
}
