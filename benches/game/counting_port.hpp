// Counts the draw calls and triangles of each frame, shadows and interface included, and keeps the most for each place.
// With WHAT=1 in the environment it prints what the calls of these frames drew, except instanced meshes and the
// interface.
#pragma once
#include <fmt/format.h>

#include <cstdlib>
#include <map>

#include "benches/limits.hpp"
#include "engine/render/canvas_calls.hpp"
#include "engine/render/draw_runs.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/render_port.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

class CountingPort : public NullPort {
 public:
  std::string Place;

  std::string DeviceName() const override { return "counting"; }
  void BeginFrame() override {
    NullPort::BeginFrame();
    _calls = {};
    _indices = 0;
    _drawn.clear();
  }
  void Draw(const CameraView& view) override {
    _calls.World += view.Instanced.size();
    for (auto& many : view.Instanced) _indices += many.Shape->Indices.size() * many.Places.size();
    Count(view, view.Visible, "seen");
    constexpr const char* Maps[ShadowMaps]{"near", "far", "sky", "lamp"};
    for (size_t i = 0; i < ShadowMaps; ++i) Count(view, view.Shadows[i].Casters, Maps[i]);
  }
  void Draw(const CanvasView& canvas) override {
    _calls.Interface += _canvasCalls.Of(canvas).size();
    _indices += canvas.Indices.size();
  }
  void EndFrame() override {
    NullPort::EndFrame();
    if (Place.empty()) return;
    auto& most = _most[Place];
    if (_calls.All() > most.Calls.All()) {
      most.Calls = _calls;
      most.CallsAt = Facade::Player ? Facade::Player->Tf().Position() : Vec3();
      most.Drawn = Told();
    }
    most.Triangles = std::max(most.Triangles, _indices / 3);
  }

  void Report(benchmark::State& state, Limits limits = {}) const {
    // What an ordinary phone draws in 16 ms.
    constexpr size_t MostCalls = 200, MostTriangles = 300'000;
    for (auto& [place, most] : _most) {
      limits.Add(fmt::format("\n  {}: triangles", place), double(most.Triangles), MostTriangles);
      limits.Add(fmt::format("calls ({} world, {} shadows, {} interface, at {:.0f} {:.0f})", most.Calls.World,
                             most.Calls.Shadows, most.Calls.Interface, most.CallsAt.X, most.CallsAt.Z),
                 double(most.Calls.All()), MostCalls);
      if (!most.Drawn.empty()) fmt::print(stderr, "{}:\n{}\n", place, most.Drawn);
    }
    limits.Report(state);
  }

 private:
  struct CallCounts {
    size_t World = 0, Shadows = 0, Interface = 0;
    size_t All() const { return World + Shadows + Interface; }
  };
  struct Most {
    CallCounts Calls;
    Vec3 CallsAt;
    size_t Triangles = 0;
    std::string Drawn;
  };
  struct Call {
    const char* Onto;
    DrawItem Item;
    size_t Copies = 1;
  };

  std::string Told() const {
    if (!std::getenv("WHAT")) return {};
    std::string text;
    for (auto& [onto, item, copies] : _drawn)
      text += fmt::format("{}\t{}\t{}\t{} x {}\n", onto, item.Look->AssetName(),
                          item.Shape   ? item.Shape->AssetName()
                          : item.Owner ? item.Owner->Object().Path()
                                       : "stream",
                          copies, item.IndexCount / 3);
    return text;
  }

  void Count(const CameraView& view, std::span<const uint32_t> order, const char* onto) {
    const bool isShadow = onto != std::string_view("seen");
    const DrawItem* first = nullptr;
    for (uint32_t index : order) {
      const DrawItem& item = view.Items[index];
      if (isShadow && !item.Shape) continue;
      _indices += isShadow ? item.RoughCount : item.IndexCount;
      if (first && SharesCall(*first, item, isShadow)) {
        ++_drawn.back().Copies;
        continue;
      }
      ++(isShadow ? _calls.Shadows : _calls.World);
      _drawn.push_back({onto, item});
      first = &item;
    }
  }

  std::map<std::string, Most> _most;
  CallCounts _calls;
  CanvasCalls _canvasCalls;
  size_t _indices = 0;
  std::vector<Call> _drawn;
};
