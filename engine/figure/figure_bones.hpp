// The bones of a figure one by one: pairs, repeats, legs and chains of its text are spelled out.
#pragma once
#include <string>
#include <vector>

#include "engine/figure/figure_text.hpp"
#include "engine/math/pose.hpp"

// Which of the bones of one text is meant.
struct BoneCopy {
  bool IsLeft = false;
  int Number = 1;
  std::string NameFor(std::string_view pattern) const;  // "*Leg#" is "RightLeg1"
};

struct FigureBone {
  std::string Id;
  int Parent = -1;
  Pose Local, Rest;  // in its parent, and in the figure
  const BoneText* Text = nullptr;
  BoneCopy Copy;
  int Piece = 0;  // of a leg or chain, whose pieces follow each other in the list; the first carries the parts

  int PieceCount() const;  // of its leg or chain, without the foot or tip
  bool IsBody() const { return Text->Mass > 0 && Piece < PieceCount(); }
};

class FigureBones {
 public:
  FigureBones(const BonesText& text, DataReader& reader);  // the text must stay

  std::vector<FigureBone> All;          // parents before their children
  int Find(std::string_view id) const;  // -1 if there is none

 private:
  bool TryAdd(const BoneText& text, const BonesText& all);
  void Add(const BoneText& text, BoneCopy copy);
  void AddPiece(const BoneText& text, BoneCopy copy, const std::string& suffix, int parent, Pose local, int piece);
};
