// Where copies stand on the land: at places, along a line, or strewn over a region. Plain values, for any thread.
#pragma once
#include <optional>
#include <span>

#include "engine/land/landform.hpp"

class DataReader;
class DataWriter;
class JsonNode;

// A place that is kept free for what stands or happens there.
struct LandSpot {
  std::string Name;
  Vec2 At;
  float Turn = 0;  // degrees from north to east; 180 faces the camera
  float Room = 2;  // strewn things keep so many metres away
  void Describe(Fields& f);
};

// In files [x, z], [x, z, turn], [x, z, turn, size], a list of such, or the name of a spot.
struct Stands {
  struct One {
    Vec2 At;
    std::optional<float> Turn, Size;
  };
  std::vector<One> Places;
  std::string SpotName;
};
void ReadValue(Stands& to, const JsonNode& from, DataReader& reader);
void WriteValue(const Stands& from, DataWriter& writer);

// Each piece of the line is filled evenly. The x axis of the copies runs along it.
struct PlacedRow {
  std::vector<Vec2> Line;
  float Every = 4;    // metres
  bool Fits = false;  // the copies are so long, and are stretched to leave no gap; else they stand on the corners too
  void Describe(Fields& f);
};

// Never on ways, spots, other things or steep ground, nor where it would hide open ground from the camera.
struct Strewing {
  std::vector<Vec2> In;      // the corners of the region
  float Every = 5;           // metres between neighbours, about
  float Clumps = 0;          // the share of the region that stays free, in patches
  Vec2 Beyond{-1000, 12};    // from and to how far outside of the open ground; below 0 on it
  Vec2 Depth{-1000, -0.2f};  // likewise under water
  float Steepest = 40;       // degrees
  void Describe(Fields& f);
};

struct ThingSize {  // of a template
  float Radius = 0.5f, Height = 1;
};

struct PlacedCopy {
  int Kind = 0;  // which of the templates
  Vec3 Position;
  float Turn = 0;
  Vec3 Scale = Vec3::One;
};

struct TakenGround {
  Vec2 At;
  float Radius;
};

struct Placement {
  Stands At;
  std::optional<PlacedRow> Along;
  std::optional<Strewing> Strewn;
  std::optional<float> Turn;   // else any, for what has sizes to choose from
  Vec2 Size{1, 1};             // from and to
  std::optional<float> Level;  // a height of its own, for what stands over water or a gorge

  // The same on every machine. What is placed joins `taken`, which later strewings keep clear of.
  std::vector<PlacedCopy> On(const Landform& land, std::span<const ThingSize> kinds,
                             std::vector<TakenGround>& taken) const;
  void Describe(Fields& f);
};
