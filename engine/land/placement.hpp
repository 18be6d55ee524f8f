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
  float Room = 2;  // strewn things keep this many metres away
  void Describe(Fields& f);
};

// In files [x, z], [x, z, turn], [x, z, turn, size], a list of these, or the name of a spot. Only the roots of scenes
// can stand at a spot: scenery can't.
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

// Copies at equal distances on each straight piece of a line. A Turn is relative to the line: at 0, the x axis of the
// copies points along it.
struct PlacedRow {
  std::vector<Vec2> Line;
  float Every = 4;    // metres
  bool Fits = false;  // stretches copies that are Every long, to leave no gap; by default, copies stand on corners too
  void Describe(Fields& f);
};

// Strewn copies never stand on ways, steep ground or ground that is taken: by spots, and by copies that were placed
// before in the same square's scenery or by the same root of a scene. Outside of open ground, they don't stand where
// they would hide it from the camera either.
struct Strewing {
  std::vector<Vec2> In;      // the corners of the region
  float Every = 5;           // metres between neighbours, about
  float Clumps = 0;          // the higher, the more of the region stays free, in patches; 0.5: half of it
  Vec2 Beyond{-1000, 12};    // least and greatest distance from the open ground; below 0 on it
  Vec2 Depth{-1000, -0.2f};  // least and greatest depth of water; below 0 where it is dry
  float Steepest = 40;       // degrees
  void Describe(Fields& f);
};

struct ThingSize {  // of a template
  float Radius = 0.5f, Height = 1;
};

struct PlacedCopy {
  int Kind = 0;  // index into the list of templates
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
  std::optional<float> Turn;   // by default random if the sizes differ, and 0 if they don't
  Vec2 Size{1, 1};             // smallest and largest scale
  std::optional<float> Level;  // a fixed height in place of the ground's

  // Returns the same copies on every machine. Adds them to `taken`, the ground that strewn copies avoid.
  std::vector<PlacedCopy> On(const Landform& land, std::span<const ThingSize> kinds,
                             std::vector<TakenGround>& taken) const;
  void Describe(Fields& f);
};
