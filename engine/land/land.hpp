// The land of the open world as files describe it: what all of it shares, and its squares.
#pragma once
#include <memory>

#include "engine/assets/template.hpp"
#include "engine/land/placement.hpp"

// Objects that belong to the land, not to a scene, so that maps can show them without loading one.
struct Scenery {
  std::vector<Ptr<Template>> Of;  // each copy is one of them
  Placement Where;
  void Describe(Fields& f);
};

// All that is needed to place the scenery of a square, as plain values.
struct SceneryPlan {
  struct Group {
    Placement Where;
    std::vector<ThingSize> Kinds;
  };
  std::vector<Group> Groups;  // in the order of the square's scenery
  std::vector<TakenGround> Spots;

  std::vector<std::vector<PlacedCopy>> On(const Landform& land) const;  // the copies of each group
};

// A rectangle of the land, which one scene shows. Its shapes may reach into its neighbours.
class LandSquare : public Asset {
 public:
  std::string SceneName;  // also the first part of the names of its spots: "Village/anvil"
  Vec2 From, To;          // its corners, in whole metres
  std::vector<LandShape> Shapes;
  std::vector<LandSpot> Spots;
  std::vector<::Scenery> Scenery;

  Rect Area() const { return {From, To}; }
  bool IsNear(Vec2 at) const;  // whether the place is in the square, or at most 10 m beside it
  RectInt Cells() const { return {{RoundToInt(From.X), RoundToInt(From.Y)}, {RoundToInt(To.X), RoundToInt(To.Y)}}; }
  SceneryPlan Plan() const;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
};

class Land : public Asset {
 public:
  static Ptr<Land> Current();  // the asset "Land"; null if the content has no land
  static ThingSize SizeOf(const Template& model);

  const std::vector<Ptr<LandSquare>>& Squares() const { return _squares; }
  Rect Area() const;  // the rectangle around all squares
  std::shared_ptr<const Landform> Form() const;
  const LandSpot* FindSpot(std::string_view name) const;  // "Village/anvil"; null if there is none
  // Returns a square with which the scene is loaded, preferably one near the place. Null if the scene has no square.
  const LandSquare* SquareOf(const AssetInfo& scene, Vec2 at) const;

  void OnLoaded() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Terrain _relief;                   // the height of the land where no shape reaches
  std::vector<GroundCover> _covers;  // later ones lie over earlier ones; the first lies everywhere
  std::vector<LandShape> _shapes;
  std::vector<Ptr<LandSquare>> _squares;
  mutable std::shared_ptr<const Landform> _form;
};
