// How files write a figure: one list of named bones that carry the parts. engine/figure/README.md explains it.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/data/members.hpp"
#include "engine/render/mesh_part.hpp"

// A point of a sheet, or the middle of a ring of a tube: ["Bone", x, y, z, width, depth, "paint"]. Only x, y and z are
// required. Bone and paint also apply to the points after it; a ring without a depth is round.
struct PartPoint {
  std::string Bone, Paint;
  Vec3 At;
  Vec2 Size;
};

struct PartText {
  MeshPart Body{.Bevel = 0, .Sides = 6, .Shade = 0.2f};  // its form is only used without Through, Thick and Sheet
  std::vector<PartPoint> Through;                        // the rings of a tube
  std::optional<Vec3> Axis;                              // all rings are perpendicular to it; by default, to the tube
  std::vector<float> Thick;                              // widths of a tube along the whole leg or chain
  float Depth = 1;                                       // of the tube of Thick, as a multiple of its width
  std::vector<PartPoint> Sheet;                          // two-sided faces: a fan around the first point,
  int Across = 0;                                        // or a grid with this many points in a row, if above 1
  std::string Over, Under, Bands;  // paints for tubes and sheets: faces that look up, look down, and every other piece

  bool Mirror = false;  // adds a mirrored copy on the other side
  int Repeat = 1;
  Vec3 Step, Fan;   // from each copy to the next: a shift, and a turn about the bone
  float Taper = 1;  // size of the last copy, relative to the first

  std::string Label;  // how blend shapes and figures that extend this one refer to it
  std::string Skin;   // name of the object that shows it; empty: the root
  void Describe(Fields& f);
};

// In the name of a bone "*" stands for "Left" and "Right", and "#" for 1, 2, 3...
struct BoneText {
  std::string Id, On;
  Vec3 At;  // relative to the bone that it is on; for a pair, the position of the right one
  Quat Turn;
  int Repeat = 0;  // how many bones "#" makes; 0: as many as the bone that it is on
  Vec3 Step, Fan;  // from each of these bones to the next: a shift, and a turn on the spot

  std::vector<Vec3> Leg;  // two offsets: to "<name>Knee", and from there to "<name>Foot"
  int Chain = 0;          // number of links: "<name>1" and so on, followed by "<name>Tip"
  Vec3 Link;

  float Mass = 0;  // above 0 the bone has a body in the ragdoll; in a leg or chain all pieces but the foot or tip do
  float Swing = 40;
  std::vector<PartText> Parts;
  std::vector<PartText> More;  // only used while reading: added to the parts that the bone already has
  void Describe(Fields& f);
};

// Reading a known bone only changes the members that are given. Null removes it and all bones whose "on" is exactly a
// removed name: if "*Hand" or "Tail" is removed, bones on "LeftHand" or "TailTip" need a null of their own.
struct BonesText {
  std::vector<BoneText> All;
};

struct BlendShapeText {
  std::vector<std::string> Parts;  // labels of parts, or names of bones: all parts that these carry
  Vec3 Scale = Vec3::One, Shift;
  void Describe(Fields& f);
};

struct FigureText {
  BonesText Bones;
  Members<std::string> Paints;  // the figure's own names for colours
  Members<BlendShapeText> Shapes;
  std::vector<std::string> Materials;  // of its renderers
  std::string RagdollLayer;            // empty: there is no ragdoll
  bool KeelsOver = false;              // when dead it tips over: the right bone of each pair gets a tiny collider
  void Describe(Fields& f);
};

void ReadValue(PartPoint& to, const JsonNode& from, DataReader& reader);
void WriteValue(const PartPoint& from, DataWriter& writer);
void ReadValue(BonesText& to, const JsonNode& from, DataReader& reader);
void WriteValue(const BonesText& from, DataWriter& writer);
