#include "engine/figure/figure_bones.hpp"

#include <fmt/format.h>

namespace {
Pose OnTheLeft(const Pose& right) {
  const auto& [at, turn] = right;
  return {{-at.X, at.Y, at.Z}, {turn.X, -turn.Y, -turn.Z, turn.W}};
}

int CountOf(const BoneText& bone, const BonesText& all) {
  if (!bone.Id.contains('#')) return 1;
  if (bone.Repeat > 0) return bone.Repeat;
  for (const BoneText& above : all.All) {
    if (above.Chain > 0 && bone.On == above.Id + "#") return above.Chain;
    const bool isOnIt = bone.On == above.Id || bone.On == above.Id + "Knee" || bone.On == above.Id + "Foot";
    if (isOnIt && above.Repeat > 0) return above.Repeat;
  }
  return 1;
}
}  // namespace

std::string BoneCopy::NameFor(std::string_view pattern) const {
  std::string name;
  for (char letter : pattern) {
    if (letter == '*')
      name += IsLeft ? "Left" : "Right";
    else if (letter == '#')
      name += std::to_string(Number);
    else
      name += letter;
  }
  return name;
}

int FigureBone::PieceCount() const { return Text->Leg.size() == 2 ? 2 : std::max(Text->Chain, 1); }

// A figure that extends another may put an old bone on a new one, so a bone may stand before its parent in the text.
FigureBones::FigureBones(const BonesText& text, DataReader& reader) {
  std::vector<const BoneText*> waiting;
  for (const BoneText& bone : text.All) {
    waiting.push_back(&bone);
    if (!bone.Leg.empty() && bone.Leg.size() != 2)
      reader.Problem(fmt::format("has the leg \"{}\", which needs the ways to its knee and its foot", bone.Id));
  }
  while (std::erase_if(waiting, [&](const BoneText* bone) { return TryAdd(*bone, text); }) > 0) {}
  for (const BoneText* bone : waiting)
    reader.Problem(fmt::format("has \"{}\" on \"{}\", which isn't there", bone->Id, bone->On));
}

int FigureBones::Find(std::string_view id) const {
  const auto found = std::ranges::find(All, id, &FigureBone::Id);
  return found == All.end() ? -1 : int(found - All.begin());
}

bool FigureBones::TryAdd(const BoneText& text, const BonesText& all) {
  std::vector<BoneCopy> copies;
  for (int number = 1; number <= CountOf(text, all); ++number) {
    if (text.Id.contains('*')) copies.push_back({true, number});
    copies.push_back({false, number});
  }
  for (BoneCopy copy : copies)
    if (!text.On.empty() && Find(copy.NameFor(text.On)) < 0) return false;
  for (BoneCopy copy : copies) Add(text, copy);
  return true;
}

void FigureBones::Add(const BoneText& text, BoneCopy copy) {
  const float steps = float(copy.Number - 1);
  const Pose local{text.At + text.Step * steps, Quat::Euler(text.Fan * steps) * text.Turn};
  AddPiece(text, copy, text.Chain > 0 ? "1" : "", Find(copy.NameFor(text.On)), local, 0);
  auto next = [&](const std::string& suffix, Vec3 way) {
    AddPiece(text, copy, suffix, int(All.size()) - 1, way, All.back().Piece + 1);
  };
  if (text.Leg.size() == 2) {
    next("Knee", text.Leg[0]);
    next("Foot", text.Leg[1]);
    return;
  }
  for (int link = 2; link <= text.Chain; ++link) next(std::to_string(link), text.Link);
  if (text.Chain > 0) next("Tip", text.Link);
}

void FigureBones::AddPiece(const BoneText& text, BoneCopy copy, const std::string& suffix, int parent, Pose local,
                           int piece) {
  if (copy.IsLeft) local = OnTheLeft(local);
  const Pose rest = parent < 0 ? local : All[size_t(parent)].Rest * local;
  All.push_back({copy.NameFor(text.Id) + suffix, parent, local, rest, &text, copy, piece});
}
