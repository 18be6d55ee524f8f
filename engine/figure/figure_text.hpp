// How files write a figure: one list of named bones that carry the parts. engine/figure/README.md explains it.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/data/members.hpp"
#include "engine/render/mesh_part.hpp"

// A point of a sheet, or the middle of a ring of a tube: ["Bone", x, y, z, width, depth, "paint"]. Only the place is
// needed. Bone and paint hold for the points after it too; a ring without a depth is round.
struct PartPoint {
  std::string Bone, Paint;
  Vec3 At;
  Vec2 Size;
};

struct PartText {
  MeshPart Body{.Bevel = 0, .Sides = 6, .Shade = 0.2f};  // its form counts if the part has no points
  std::vector<PartPoint> Through;                        // a tube
  std::optional<Vec3> Axis;                              // to which all its rings stand square; else they follow it
  std::vector<float> Thick;                              // a tube along the whole leg or chain that carries it
  float Depth = 1;                                       // of that tube, against its width
  std::vector<PartPoint> Sheet;                          // seen from both sides: a fan from the first point,
  int Across = 0;                                        // or a grid with so many points in a row
  std::string Over, Under, Bands;  // paints of the faces that look up and down, and of every other piece of a tube

  bool Mirror = false;  // it is there on the left as well
  int Repeat = 1;
  Vec3 Step, Fan;   // from each copy to the next: a shift, and a turn about the bone
  float Taper = 1;  // the size of the last copy

  std::string Label;  // by which blend shapes and figures that extend this one know it
  std::string Skin;   // the object that shows it, if not the root
  void Describe(Fields& f);
};

// In the name of a bone "*" stands for "Left" and "Right", and "#" for 1, 2, 3...
struct BoneText {
  std::string Id, On;
  Vec3 At;  // in the bone that it is on; of a pair, on the right
  Quat Turn;
  int Repeat = 0;  // how far "#" counts; 0: as for the bone that it is on
  Vec3 Step, Fan;  // from each of them to the next: a shift, and a turn on the spot

  std::vector<Vec3> Leg;  // from here to "<name>Knee", and from there to "<name>Foot"
  int Chain = 0;          // so many links, "<name>1" and so on, and then "<name>Tip"
  Vec3 Link;

  float Mass = 0;  // above 0 it is a body of the ragdoll; of legs and chains, each piece is
  float Swing = 40;
  std::vector<PartText> Parts;
  std::vector<PartText> More;  // only while it is read: added to the parts of the figure that this one extends
  void Describe(Fields& f);
};

struct BonesText {  // a bone that is there already keeps what the text doesn't say; null takes it away
  std::vector<BoneText> All;
};

struct BlendShapeText {
  std::vector<std::string> Parts;  // by their labels, or all that a bone of this name carries
  Vec3 Scale = Vec3::One, Shift;
  void Describe(Fields& f);
};

struct FigureText {
  BonesText Bones;
  Members<std::string> Paints;  // the figure's own names for colours
  Members<BlendShapeText> Shapes;
  std::vector<std::string> Materials;  // of its renderers
  std::string RagdollLayer;            // without one there is no ragdoll
  bool KeelsOver = false;              // dead, only its left legs reach the ground
  void Describe(Fields& f);
};

void ReadValue(PartPoint& to, const JsonNode& from, DataReader& reader);
void WriteValue(const PartPoint& from, DataWriter& writer);
void ReadValue(BonesText& to, const JsonNode& from, DataReader& reader);
void WriteValue(const BonesText& from, DataWriter& writer);
