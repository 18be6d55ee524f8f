// The sheet of light that a blade leaves behind while it strikes.
#pragma once
#include <optional>
#include <vector>

#include "engine/render/renderer.hpp"

// A Weapon starts and stops the trail on its own object. For a trail elsewhere, call EmitFor.
class SwingTrail : public Renderer {
 public:
  static constexpr int FrameOrder = 1;  // after the model has followed the hand

  void EmitFor(float seconds) { _emitUntil = Time::Now() + seconds; }
  void StopEmitting() { _emitUntil = -1; }  // the light that is already there fades out
  bool IsEmitting() const { return Time::Now() <= _emitUntil; }
  Ref<Transform> Base() const { return _base; }
  Ref<Transform> Tip() const { return _tip; }

  // Searches the trail from its newest end. Returns the first vertex, in world space, for which `wanted` returns true.
  std::optional<Vec3> FindVertex(FunctionRef<bool(Vec3)> wanted) const;

  void OnLateFrame() override;
  void OnDisabled() override;
  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  struct Edge {  // where the blade was
    Vec3 Base, Tip;
    double Time;
  };
  void AddEdgesTo(const Edge& now);

  Ref<Transform> _base, _tip;
  Color _color{1, 1, 1, 0.5f};
  float _seconds = 0.16f;  // how long each piece stays

  double _emitUntil = -1;
  std::vector<Edge> _edges;  // the oldest first
};
