// The whole land as a function of the place. It never changes and refers to no asset, so any thread may ask it.
#pragma once
#include <array>
#include <unordered_map>

#include "engine/land/ground_cover.hpp"
#include "engine/land/land_shape.hpp"
#include "engine/render/terrain.hpp"

// The covers at one place. Each lies over those before it, and shows where its weight is above a half.
class CoverStack {
 public:
  struct Layer {
    int Cover = 0;  // its number in the land's list
    float Weight = 1;
  };
  std::span<const Layer> Layers() const { return {_layers, size_t(_count)}; }
  float WeightOf(int cover) const;
  int Shown() const;

  void Lay(int cover, float weight);  // over all that is there
  void Mix(int cover, float weight);  // in its place among the others

 private:
  static constexpr int Most = 8;
  Layer _layers[Most];
  int _count = 1;
};

struct LandSample {
  float Height = 0;
  float Beyond = 0;  // metres outside of the open ground, below 0 on it; at most Landform::Reach
  CoverStack Covers;
  int Water = -1;  // the number of the shape of water that is over this place, if the ground is low enough
};

class Landform {
 public:
  static constexpr float Reach = 16;     // how far from open ground anybody looks
  static constexpr float Border = 0.5f;  // so far beyond it stands the unseen wall

  Landform(Terrain relief, std::vector<GroundCover> covers, std::vector<LandShape> shapes);

  // Without what depends on the slope, which only the neighbours tell: see AddNature.
  LandSample At(Vec2 at) const;
  void AddNature(LandSample& sample, Vec2 at, Vec3 normal) const;
  LandSample Whole(Vec2 at) const;  // both; three times the work

  // Of the ground as it is drawn and walked on: flat triangles between whole metres.
  float Height(Vec2 at) const;
  static bool SplitsFromCorner(int x, int z) { return (x + z) % 2 != 0; }  // which diagonal a cell has

  Color PaintOf(int cover, Vec2 at) const;
  float SeaLevel() const { return _relief.SeaLevel; }
  float WaterDepth(const LandSample& sample) const;  // 0 or less where it is dry

  const std::vector<GroundCover>& Covers() const { return _covers; }
  const std::vector<LandShape>& Shapes() const { return _shapes; }
  int CoverNamed(std::string_view name) const;  // -1 if there is none

 private:
  struct Followers {
    int Patches, Shore, Steep;
  };
  static int64_t BinOf(int x, int z) { return int64_t(x) << 32 | uint32_t(z); }
  void PutIntoBins(int shape);

  Terrain _relief;
  std::vector<GroundCover> _covers;
  std::vector<Followers> _followers;  // of each cover
  std::vector<LandShape> _shapes;
  std::vector<int> _coverOfShape;
  std::vector<Rect> _influence;  // of each shape
  std::unordered_map<int64_t, std::vector<int>> _bins;
};
