// What makes an object seen. Kinds: mesh, skinned, line, trail, sprite, particles; code may ask for all of them by this
// base class.
#pragma once
#include <optional>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/render/material.hpp"
#include "engine/scene/scene_object.hpp"

class Camera;
class SceneItems;

enum class ShadowCasting : uint8_t { Off, On, Only };  // only: it isn't seen itself

class Renderer : public Component {
 public:
  ShadowCasting Shadows = ShadowCasting::On;
  bool ReceivesShadows = true, LightProbes = true, ReflectionProbes = true, OcclusionCulled = true;
  uint32_t RenderingLayers = 1;  // which passes draw it again, apart from the object's layer
  int SortingOrder = 0;          // of transparent things, before their distance
  int LightmapIndex = -1;        // from 0 on for scenery that never moves
  bool IsKeptOut = false;        // of all pictures, whatever others make of "enabled" meanwhile

  // One for each sub-mesh.
  const MaterialList& Materials() const { return _materials; }
  void SetMaterials(MaterialList materials) { _materials = std::move(materials); }
  void SetMaterial(Ptr<Material> material) { _materials = {std::move(material)}; }

  // Shows a mesh in this material whatever its own are, which may still be changed meanwhile. The last cover is seen.
  void Cover(Ptr<Material> material) { _covers.push_back(std::move(material)); }
  void Uncover(const Ptr<Material>& material) { std::erase(_covers, material); }
  const Material* Covering() const { return _covers.empty() ? nullptr : _covers.back().Get(); }

  // Values over those of the materials, for the whole renderer or one slot of it. They are copied.
  void Override(const PropertySet& values, int slot = -1);
  void ClearOverride(int slot = -1);
  const PropertySet* Overrides(int slot = -1) const;  // none if nothing is set there

  virtual Bounds LocalBounds() const = 0;
  virtual Bounds WorldBounds() const;

  // Whether an enabled camera has it in its view. Without any camera everything counts as seen.
  bool IsVisible() const;

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

  // On an overlay of the interface, whose units are pixels: it is drawn there in its order, and no camera sees it.
  static inline bool (*LiesOnOverlay)(const Transform& place) = nullptr;
  static const std::vector<Renderer*>& OnOverlays();

  // Adds what is to be drawn for this camera.
  virtual void Collect(SceneItems& items) = 0;

 protected:
  // For classes whose shape changes without their place: when it did, or if it may in every frame.
  void BoundsChanged() { _boundsVersion += 2; }
  void AlwaysFindBounds() { _boundsVersion = 0; }
  const PropertySet* OverridesFor(int slot) const;  // of the slot together with those of the whole renderer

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
  uint32_t _listed = ~0u, _boundsVersion = 1;  // 0: to be found each time
  bool _isOnOverlay = false;
};
