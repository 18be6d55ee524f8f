// A field of grass that is drawn in one call. Tall grass can hide the hero (PlayerHidingSpot).
#pragma once
#include "engine/render/rendering.hpp"
#include "engine/scene/scene_object.hpp"

class CachedBounds;

struct CachedGrassData {
  Vec3 Position;  // in the world
  ::Color Color;
  void Describe(Fields& f);
};

class GrassArea : public Component {
 public:
  // All areas of tall grass, even disabled ones. References to destroyed areas are null, and stay in the list until the
  // next scene is loaded.
  static const std::vector<Ref<GrassArea>>& TallAreas();
  static void RegisterTall(GrassArea& area);
  static void RegisterTallAreas(Scene& scene, bool alone);

  bool IsTallGrass() const { return _tallGrass; }
  bool Hides(Vec3 position, float plantReach) const;
  const std::vector<Vec3>& Plants() const;

  // Fills a round patch within the bounds with blades that stand on the land, _density on a square metre.
  void Sow(Color from, Color to);

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void Render(Camera& camera);
  void CreateMatrices();

  Ptr<Material> _grassMaterial;
  Ptr<Mesh> _grassMesh;
  Vec2 _columnsAndRows{2, 2};  // of the pictures of blades in the texture
  Vec3 _grassScale = Vec3::One;
  Ref<CachedBounds> _bounds;
  Ref<Transform> _instancesContainer;  // its children are the plants of an area without blades
  bool _tallGrass = false;
  std::vector<CachedGrassData> _grassPositions;
  float _density = 4;  // blades on a square metre
  int _seed = 0;

  Ptr<Render::Instances> _blades;
  Bounds _seen;  // around all blades
  mutable std::optional<std::vector<Vec3>> _plants;
};
