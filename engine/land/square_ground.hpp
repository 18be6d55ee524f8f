// Shows a square of the land in its scene: ground, water, plants, borders and scenery, all as children of its object.
#pragma once
#include "engine/land/land.hpp"
#include "engine/render/material.hpp"

class ShoreFoam;
struct GroundPiece;

// Everything is made while the scene loads, before the scene wakes. The component's object must stand at the origin.
class SquareGround : public Component {
 public:
  static Task<> Prepare(Scene& scene);
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Task<> Build();
  void Add(GroundPiece piece);

  Ptr<LandSquare> _square;
  Ptr<Material> _soil, _covers, _plants;
  Ptr<Template> _floor;  // for covers that name no surface
  Ptr<Template> _wilds, _border;
  Ref<ShoreFoam> _foam;  // in a template that is copied for the foam
};
