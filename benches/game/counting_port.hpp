// Counts what a graphics card would be asked for, shadows and interface included, and keeps the most for each place.
#pragma once
#include <fmt/format.h>

#include <map>

#include "benches/limits.hpp"
#include "engine/render/draw_runs.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/ui_mesh.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

class CountingPort : public NullPort {
 public:
  std::string Place;

  std::string DeviceName() const override { return "counting"; }
  void BeginFrame() override {
    NullPort::BeginFrame();
    _calls = _indices = 0;
  }
  void Draw(const CameraView& view) override {
    _calls += view.Instanced.size();
    for (auto& many : view.Instanced) _indices += many.Shape->Indices.size() * many.Places.size();
    Count(view, view.Visible, false);
    for (auto& shadow : view.Shadows) Count(view, shadow.Casters, true);
  }
  void Draw(const CanvasView& canvas) override {
    _calls += canvas.Batches.size();
    _indices += canvas.Indices.size();
  }
  void EndFrame() override {
    NullPort::EndFrame();
    if (Place.empty()) return;
    auto& [calls, triangles] = _most[Place];
    calls.Take(_calls);
    triangles.Take(_indices / 3);
  }

  void Report(benchmark::State& state) const {  // as much as an ordinary phone draws in 16 ms
    constexpr size_t MostCalls = 200, MostTriangles = 300'000;
    Limits limits;
    for (auto& [place, most] : _most) {
      limits.Add(fmt::format("\n  {}: calls {}", place, most.Calls.Where()), double(most.Calls.Count), MostCalls);
      limits.Add(fmt::format("triangles {}", most.Triangles.Where()), double(most.Triangles.Count), MostTriangles);
    }
    limits.Report(state);
  }

 private:
  struct Most {
    size_t Count = 0;
    Vec3 At;
    void Take(size_t count) {
      if (count > Count) *this = {count, Facade::Player ? Facade::Player->Tf().Position() : Vec3()};
    }
    std::string Where() const { return fmt::format("at ({:.0f}, {:.0f})", At.X, At.Z); }
  };
  struct Costs {
    Most Calls, Triangles;
  };

  void Count(const CameraView& view, std::span<const uint32_t> order, bool isShadow) {
    const DrawItem* first = nullptr;
    for (uint32_t index : order) {
      const DrawItem& item = view.Items[index];
      if (isShadow && !item.Shape) continue;
      _indices += isShadow ? item.RoughCount : item.IndexCount;
      if (first && SharesCall(*first, item, isShadow)) continue;
      ++_calls;
      first = &item;
    }
  }

  std::map<std::string, Costs> _most;
  size_t _calls = 0, _indices = 0;
};
