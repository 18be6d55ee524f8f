// The component that makes an object visible. Kinds: mesh, skinned, line, trail, sprite, particles, and some of the
// game's own; code can find all of them by this base class.
#pragma once
#include <optional>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/render/material.hpp"
#include "engine/scene/scene_object.hpp"

class Camera;
class SceneItems;

enum class ShadowCasting : uint8_t { Off, On, Only };  // Only: it casts a shadow but isn't seen itself

class Renderer : public Component {
 public:
  ShadowCasting Shadows = ShadowCasting::On;
  bool ReceivesShadows = true, LightProbes = true, ReflectionProbes = true, OcclusionCulled = true;
  uint32_t RenderingLayers = 1;  // bits by which an OverridePass selects renderers; not the object's layer
  int SortingOrder = 0;          // transparent things are sorted by it, then by distance
  int LightmapIndex = -1;        // 0 or more for scenery of dungeon rooms, which may be hidden in front of the hero
  bool IsKeptOut = false;        // hides it from all cameras, even if other code enables it meanwhile

  // One for each sub-mesh; further ones draw the last sub-mesh again.
  const MaterialList& Materials() const { return _materials; }
  void SetMaterials(MaterialList materials) { _materials = std::move(materials); }
  void SetMaterial(Ptr<Material> material) { _materials = {std::move(material)}; }

  // Draws a mesh with this material instead of its own ones, which may still be changed meanwhile. Of several covers,
  // the last one is seen.
  void Cover(Ptr<Material> material) { _covers.push_back(std::move(material)); }
  void Uncover(const Ptr<Material>& material) { std::erase(_covers, material); }
  const Material* Covering() const { return _covers.empty() ? nullptr : _covers.back().Get(); }

  // Sets values that replace those of the materials, for the whole renderer or for one slot. They are copied.
  void Override(const PropertySet& values, int slot = -1);
  void ClearOverride(int slot = -1);
  const PropertySet* Overrides(int slot = -1) const;  // null if nothing is set there

  virtual Bounds LocalBounds() const = 0;
  virtual Bounds WorldBounds() const;

  // Whether it is enabled, and an enabled camera has it in its view. Without any camera, or on an overlay canvas, it is
  // enough that it is enabled.
  bool IsVisible() const;

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

  // Whether a place lies on an overlay canvas, where a unit of world space is a pixel; engine/ui sets the function. A
  // renderer there is drawn among the canvases, by its SortingOrder, and no camera sees it.
  static inline bool (*LiesOnOverlay)(const Transform& place) = nullptr;
  static const std::vector<Renderer*>& OnOverlays();

  // Adds what is to be drawn for the current camera to `items`.
  virtual void Collect(SceneItems& items) = 0;

 protected:
  // For classes whose bounds change while the object stands still. Call BoundsChanged() after each change, or
  // AlwaysFindBounds() once if they may change in every frame.
  void BoundsChanged() { _boundsVersion += 2; }
  void AlwaysFindBounds() { _boundsVersion = 0; }
  const PropertySet* OverridesFor(int slot) const;  // the slot's values combined with those of the whole renderer

 private:
  friend class RendererList;
  friend class SceneItems;
  struct Slot {
    int Index;
    PropertySet Values, Together;
  };
  void Combine();
  MaterialList _materials, _covers;
  std::vector<Slot> _overrides;
  uint32_t _listed = ~0u, _boundsVersion = 1;  // version 0: find the bounds each time
  bool _isOnOverlay = false;
};
