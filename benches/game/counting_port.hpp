// Counts what a graphics card would be asked for, shadows and interface included, and keeps the most for each place.
#pragma once
#include <fmt/format.h>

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
  }
  void Draw(const CameraView& view) override {
    _calls.World += view.Instanced.size();
    for (auto& many : view.Instanced) _indices += many.Shape->Indices.size() * many.Places.size();
    Count(view, view.Visible, false);
    for (auto& shadow : view.Shadows) Count(view, shadow.Casters, true);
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
    }
    most.Triangles = std::max(most.Triangles, _indices / 3);
  }

  void Report(benchmark::State& state, Limits limits = {}) const {  // as much as an ordinary phone draws in 16 ms
    constexpr size_t MostCalls = 200, MostTriangles = 300'000;
    for (auto& [place, most] : _most) {
      limits.Add(fmt::format("\n  {}: triangles", place), double(most.Triangles), MostTriangles);
      limits.Add(fmt::format("calls ({} world, {} shadows, {} interface, at {:.0f} {:.0f})", most.Calls.World,
                             most.Calls.Shadows, most.Calls.Interface, most.CallsAt.X, most.CallsAt.Z),
                 double(most.Calls.All()), MostCalls);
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
  };

  void Count(const CameraView& view, std::span<const uint32_t> order, bool isShadow) {
    const DrawItem* first = nullptr;
    for (uint32_t index : order) {
      const DrawItem& item = view.Items[index];
      if (isShadow && !item.Shape) continue;
      _indices += isShadow ? item.RoughCount : item.IndexCount;
      if (first && SharesCall(*first, item, isShadow)) continue;
      ++(isShadow ? _calls.Shadows : _calls.World);
      first = &item;
    }
  }

  std::map<std::string, Most> _most;
  CallCounts _calls;
  CanvasCalls _canvasCalls;
  size_t _indices = 0;
};
