// The whole land as a function of the position. It is immutable and refers to no asset, so any thread may use it.
#pragma once
#include <array>
#include <unordered_map>

#include "engine/land/ground_cover.hpp"
#include "engine/land/land_shape.hpp"
#include "engine/render/terrain.hpp"

// The covers at one place. Each layer lies over those before it, and is visible where its weight is above a half.
class CoverStack {
 public:
  struct Layer {
    int Cover = 0;  // index in the land's list of covers
    float Weight = 1;
  };
  std::span<const Layer> Layers() const { return {_layers, size_t(_count)}; }
  float WeightOf(int cover) const;
  int Shown() const;

  void Lay(int cover, float weight);  // shows the cover: those that lie over it lose this share of their weight
  void Mix(int cover, float weight);  // adds the cover in its place in the order, so that those over it may hide it

 private:
  static constexpr int Most = 8;
  Layer _layers[Most];
  int _count = 1;
};

struct LandSample {
  float Height = 0;
  float Beyond = 0;  // metres outside of the open ground, below 0 on it; at most Landform::Reach
  CoverStack Covers;
  int Water = -1;  // index of the water's shape at this place, or -1; the place is still dry if the ground is higher
};

class Landform {
 public:
  static constexpr float Reach = 16;     // metres beyond open ground up to which distances are known
  static constexpr float Border = 0.5f;  // the unseen wall stands this far beyond open ground

  Landform(Terrain relief, std::vector<GroundCover> covers, std::vector<LandShape> shapes);

  // Returns a sample without the covers of patches, shore and steep ground. AddNature adds these: it needs the normal
  // to find steep ground.
  LandSample At(Vec2 at) const;
  void AddNature(LandSample& sample, Vec2 at, Vec3 normal) const;
  LandSample Whole(Vec2 at) const;  // At followed by AddNature; takes three times as long as At

  // The height of the ground as it is drawn and walked on: flat triangles between whole metres.
  float Height(Vec2 at) const;
  // Whether a cell's diagonal starts at its south-west corner.
  static bool SplitsFromCorner(int x, int z) { return (x + z) % 2 != 0; }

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
  std::vector<Followers> _followers;  // of each cover: indices of the covers that it brings, or -1
  std::vector<LandShape> _shapes;
  std::vector<int> _coverOfShape;
  std::vector<Rect> _influence;  // of each shape
  std::unordered_map<int64_t, std::vector<int>> _bins;
};
