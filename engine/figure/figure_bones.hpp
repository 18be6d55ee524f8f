// All bones of a figure, one by one: the pairs, repeats, legs and chains of its text are expanded.
#pragma once
#include <string>
#include <vector>

#include "engine/figure/figure_text.hpp"
#include "engine/math/pose.hpp"

// Identifies one of the copies that a BoneText makes: of a bone, a whole leg or a whole chain.
struct BoneCopy {
  bool IsLeft = false;
  int Number = 1;
  std::string NameFor(std::string_view pattern) const;  // "*Leg#" is "RightLeg1"
};

struct FigureBone {
  std::string Id;
  int Parent = -1;
  Pose Local, Rest;  // relative to its parent, and to the figure
  const BoneText* Text = nullptr;
  BoneCopy Copy;
  int Piece = 0;  // index in its leg or chain, whose bones are adjacent in All; the first one carries the parts

  int PieceCount() const;  // how many bones its leg or chain has, without the foot or tip
  bool IsBody() const { return Text->Mass > 0 && Piece < PieceCount(); }
};

class FigureBones {
 public:
  FigureBones(const BonesText& text, DataReader& reader);  // the text must outlive this object

  std::vector<FigureBone> All;          // parents before their children
  int Find(std::string_view id) const;  // -1 if there is none

 private:
  bool TryAdd(const BoneText& text, const BonesText& all);
  void Add(const BoneText& text, BoneCopy copy);
  void AddPiece(const BoneText& text, BoneCopy copy, const std::string& suffix, int parent, Pose local, int piece);
};
