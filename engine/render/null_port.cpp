/*
 * Holds the one port through which everything is drawn and the quality settings that go with it,
 * and supplies the port that checks data instead of drawing it. A failed check throws
 * std::logic_error with a text that begins with "drawing:". Settings reach the port from both
 * directions: SetQuality passes them to the current port, and SetPort passes the stored ones to a
 * new port, so either may be called first.
 */
#include <fmt/format.h>

#include <stdexcept>
#include <unordered_map>

#include "engine/render/material.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/render_port.hpp"

namespace {
void Demand(bool right, std::string_view what) {
  if (!right) throw std::logic_error(fmt::format("drawing: {}", what));
}

// The versions of canvases that have been checked, by MirrorId, so that unchanged canvases aren't checked again.
std::unordered_map<uint64_t, uint32_t>& Checked() {
  // Never destroyed, so that it can still be used while other static objects are being destroyed
  // at exit.
  static auto& all = *new std::unordered_map<uint64_t, uint32_t>;
  return all;
}
}  // namespace

void NullPort::BeginFrame() {}
void NullPort::EndFrame() { ++Frames; }

void NullPort::Draw(const CameraView& view) {
  ++Cameras;
  // Unlike the other counters, this is no sum: it holds the number for the latest view.
  Items = int(view.Visible.size());
  for (auto& item : view.Items) {
    Demand(item.Look && item.ToWorld, "an item without material or place");
    // An item without a mesh of its own takes its indices from those that the view carries.
    size_t indices = item.Shape ? item.Shape->Indices.size() : view.Indices.size();
    // Added in 64 bits because the sum could wrap in 32: 4294967290 + 10 would become 4 and pass.
    Demand(uint64_t(item.FirstIndex) + item.IndexCount <= indices, "an item ends behind the indices");
    Demand(item.FirstBone == DrawItem::NoBones || item.FirstBone < view.Bones.size(), "an item without its bones");
  }
}

void NullPort::Draw(const CanvasView& canvas) {
  ++Canvases;
  const bool isKept = canvas.MirrorId != 0;
  // Stores the new version and compares the one before it in a single step. Canvases with MirrorId
  // 0 have no entry and are checked at each call.
  if (isKept && std::exchange(Checked()[canvas.MirrorId], canvas.BuiltAt) == canvas.BuiltAt) return;
  for (auto& batch : canvas.Batches)
    Demand(uint64_t(batch.FirstIndex) + batch.IndexCount <= canvas.Indices.size(), "a batch ends behind the indices");
  uint32_t highest = 0;
  for (uint32_t index : canvas.Indices) highest = std::max(highest, index);
  // The highest index stands for all of them: with 4 vertices, 3 passes and 4 throws. A canvas
  // without indices needs no vertices.
  Demand(canvas.Indices.empty() || highest < canvas.Vertices.size(), "an index without a vertex");
}

void NullPort::Copy(const Texture& from, Texture& to, const Material*) {
  ++Copies;
  Demand(to.IsTarget(), "a copy into what is no target");
  Demand(&from != &to, "a copy of a texture onto itself");
}

bool NullPort::WarmUp(Name shader, uint32_t) { return Shaders::Find(shader); }
void NullPort::Forget(uint64_t mirrorId) {
  Forgotten.push_back(mirrorId);
  // A canvas that comes back with this id is then checked afresh.
  Checked().erase(mirrorId);
}

std::vector<uint8_t> NullPort::Read(const Texture*) {
  throw std::runtime_error("no picture: a headless run draws only with --screenshot FILE");
}

static std::unique_ptr<RenderPort>& Current() {
  static auto& port = *new std::unique_ptr<RenderPort>(std::make_unique<NullPort>());
  return port;
}
RenderPort& Render::Port() { return *Current(); }
void Render::SetPort(std::unique_ptr<RenderPort> port) {
  // Null brings back a NullPort, so Port() can dereference the pointer without a test.
  Current() = port ? std::move(port) : std::make_unique<NullPort>();
  Port().SetQuality(Quality());
}

static RenderQuality current;
const RenderQuality& Render::Quality() { return current; }
void Render::SetQuality(const RenderQuality& quality) {
  // Copies everything first, so that fields without a range, such as SmoothEdges, are taken over
  // as they are. The lines below then replace the limited ones: a RenderScale of 0 becomes 0.2,
  // and 5 SkippedMips become 3.
  current = quality;
  current.SunShadowSize = std::clamp(quality.SunShadowSize, 16, 4096);
  current.OtherShadowSize = std::clamp(quality.OtherShadowSize, 16, 4096);
  current.ShadowDistance = std::max(quality.ShadowDistance, 1.f);
  current.SkippedMips = std::clamp(quality.SkippedMips, 0, 3);
  current.RenderScale = std::clamp(quality.RenderScale, 0.2f, 1.f);
  current.Samples = std::clamp(quality.Samples, 1, 8);
  current.FramesPerSecond = std::clamp(quality.FramesPerSecond, 1, 1000);
  Port().SetQuality(current);
}
