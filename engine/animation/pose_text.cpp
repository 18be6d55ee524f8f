#include "engine/animation/pose_text.hpp"

namespace {
using NameEntries = std::vector<PoseNames::Entry>;

// Replaces "*", "Left" or "Right" in a name ("*Wing", "LeftWing") by `side`; returns other names as they are.
std::string WithSide(std::string_view name, std::string_view side) {
  for (std::string_view word : {"*", "Left", "Right"})
    if (const size_t at = name.find(word); at != name.npos) return std::string(name).replace(at, word.size(), side);
  return std::string(name);
}

void AddName(NameEntries& entries, std::string_view name) {
  const std::string left = WithSide(name, "Left"), right = WithSide(name, "Right");
  if (std::ranges::count(entries, left, &PoseNames::Entry::Pattern) > 0) return;
  if (left != right) entries.push_back({left, PoseNames::Side::Left});
  entries.push_back({right, left != right ? PoseNames::Side::Right : PoseNames::Side::Middle});
}

// Calls set(value, text) for each value that one of the texts names.
template <class Text, class Values, class Set>
void SetNamed(const Members<Text>& texts, const NameEntries& entries, Values& values, Set set) {
  for (const auto& [name, text] : texts.All)
    for (size_t i = 0; i < std::min(entries.size(), values.size()); ++i) {
      const std::string& pattern = entries[i].Pattern;
      if (name.Text() == pattern || name.Text() == WithSide(pattern, "*")) set(values[i], text);
    }
}

template <class T> void SetIfGiven(T& to, const std::optional<T>& given) {
  if (given) to = *given;
}
}  // namespace

void BoneKeyText::Given::Describe(Fields& f) {
  f("turn", Turn);
  f("shift", Shift);
  f("scale", Scale);
  f("beat", Beat);
}

void ReadValue(BoneKeyText& to, const JsonNode& from, DataReader& reader) {
  if (from.Kind() == JsonKind::List)
    reader.Read(to.Values.Turn, from);
  else
    reader.Read(to.Values, from);
}
void WriteValue(const BoneKeyText& from, DataWriter& writer) { writer.Write(from.Values); }

void ChainKeyText::Describe(Fields& f) {
  f("rear", Rear);
  f("curl", Curl);
  f("arch", Arch);
  f("sway", Sway);
  f("wave", Wave);
}

void PoseKeyText::Describe(Fields& f) {
  f("at", At);
  f("when", When);
  f("ease", Ease);
  f("like", Like);
  f("hips", Hips);
  f("turn", Turn);
  f("back", Back);
  f("head", Head);
  f("tail", Tail);
  f("leftHand", LeftHand);
  f("rightHand", RightHand);
  f("leftAim", LeftAim);
  f("rightAim", RightAim);
  f("leftFoot", LeftFoot);
  f("rightFoot", RightFoot);
  f("leftHeel", LeftHeel);
  f("rightHeel", RightHeel);
  f("leftElbow", LeftElbow);
  f("rightElbow", RightElbow);
  f("loose", Loose);
  f("jaw", Jaw);
  f("bones", Bones);
  f("feet", Feet);
  f("chains", Chains);
}

void PoseText::Describe(Fields& f) {
  f("from", From);
  f("stride", Stride);
  f("swing", Swing);
  f("keys", Keys);
}

void PoseKeyText::AddNames(PoseNames& names) const {
  for (const auto& bone : Bones.All) AddName(names.Bones, bone.Id.Text());
  for (const auto& foot : Feet.All) AddName(names.Bones, foot.Id.Text());
  for (const auto& chain : Chains.All) AddName(names.Chains, chain.Id.Text());
}

BodyPose PoseKeyText::Over(BodyPose pose, const PoseNames& names) const {
  SetIfGiven(pose.Hips, Hips);
  SetIfGiven(pose.Turn, Turn);
  SetIfGiven(pose.Back, Back);
  SetIfGiven(pose.Head, Head);
  SetIfGiven(pose.Tail, Tail);
  SetIfGiven(pose.Limbs[0].At, LeftHand);
  SetIfGiven(pose.Limbs[0].Aim, LeftAim);
  SetIfGiven(pose.Limbs[0].Bend, LeftElbow);
  SetIfGiven(pose.Limbs[1].At, RightHand);
  SetIfGiven(pose.Limbs[1].Aim, RightAim);
  SetIfGiven(pose.Limbs[1].Bend, RightElbow);
  SetIfGiven(pose.Limbs[2].At, LeftFoot);
  SetIfGiven(pose.Limbs[2].Aim, LeftHeel);
  SetIfGiven(pose.Limbs[3].At, RightFoot);
  SetIfGiven(pose.Limbs[3].Aim, RightHeel);
  SetIfGiven(pose.Loose, Loose);
  SetIfGiven(pose.Jaw, Jaw);
  SetNamed(Bones, names.Bones, pose.Bones, [](BonePose& bone, const BoneKeyText& text) {
    SetIfGiven(bone.Turn, text.Values.Turn);
    SetIfGiven(bone.Shift, text.Values.Shift);
    SetIfGiven(bone.Beat, text.Values.Beat);
    if (text.Values.Scale) bone.Grow = *text.Values.Scale - Vec3::One;
  });
  SetNamed(Feet, names.Bones, pose.Bones, [](BonePose& leg, Vec3 foot) { leg.Shift = foot; });
  SetNamed(Chains, names.Chains, pose.Chains, [](ChainPose& chain, const ChainKeyText& text) {
    SetIfGiven(chain.Rear, text.Rear);
    SetIfGiven(chain.Curl, text.Curl);
    SetIfGiven(chain.Arch, text.Arch);
    SetIfGiven(chain.Sway, text.Sway);
    SetIfGiven(chain.Wave, text.Wave);
  });
  return pose;
}
