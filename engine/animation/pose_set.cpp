#include "engine/animation/pose_set.hpp"

#include "engine/animation/animation_clip.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(PoseSet);

namespace {
float Eased(KeyEase ease, float t) {
  switch (ease) {
    case KeyEase::Gently: return t * t * (3 - 2 * t);
    case KeyEase::Faster: return t * t * (0.6f + 0.4f * t);
    case KeyEase::Slower: return 1 - (1 - t) * (1 - t) * (0.6f + 0.4f * (1 - t));
    case KeyEase::Evenly: break;
  }
  return t;
}
}  // namespace

void PoseKeyText::Describe(Fields& f) {
  f("at", At);
  f("when", When);
  f("ease", Ease);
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
}
void PoseText::Describe(Fields& f) {
  f("from", From);
  f("stride", Stride);
  f("swing", Swing);
  f("keys", Keys);
}
void PoseSet::Describe(Fields& f) {
  f("isBeast", IsBeast);
  f("rest", RestText);
  f("poses", Texts);
}

BodyPose PoseKeyText::Over(BodyPose pose) const {
  auto set = [](auto& to, auto& given) {
    if (given) to = *given;
  };
  set(pose.Hips, Hips);
  set(pose.Turn, Turn);
  set(pose.Back, Back);
  set(pose.Head, Head);
  set(pose.Tail, Tail);
  set(pose.Limbs[0].At, LeftHand);
  set(pose.Limbs[0].Aim, LeftAim);
  set(pose.Limbs[1].At, RightHand);
  set(pose.Limbs[1].Aim, RightAim);
  set(pose.Limbs[2].At, LeftFoot);
  set(pose.Limbs[2].Aim, LeftHeel);
  set(pose.Limbs[3].At, RightFoot);
  set(pose.Limbs[3].Aim, RightHeel);
  set(pose.Limbs[0].Bend, LeftElbow);
  set(pose.Limbs[1].Bend, RightElbow);
  set(pose.Loose, Loose);
  set(pose.Jaw, Jaw);
  return pose;
}

void PoseSet::Validate(Checker& check) const {
  for (auto& [id, pose] : Texts.All)
    check.Expect(!pose.From || Has(pose.From),
                 fmt::format("has no pose \"{}\", on which \"{}\" builds", pose.From.Text(), id.Text()));
}

void PoseSet::OnLoaded() {
  Rest = RestText.Over({});
  _byName.clear();
  auto startOf = [&](this auto& self, const PoseText& text, int depth) -> BodyPose {
    const PoseText* below = depth < 8 ? Texts.Find(text.From) : nullptr;
    const BodyPose before = below ? self(*below, depth + 1) : Rest;
    return text.Keys.empty() ? before : text.Keys[0].Over(before);
  };
  for (auto& [id, text] : Texts.All) {
    Move move{text.Stride, text.Swing, {}};
    BodyPose pose = startOf(text, 0);
    const float count = float(text.Keys.size());
    for (size_t i = 0; i < text.Keys.size(); ++i) {
      auto& key = text.Keys[i];
      if (i > 0) pose = key.Over(pose);
      move.Keys.push_back({key.At.value_or(float(i) / std::max(count - 1, 1.f)), key.Ease, key.When, pose});
    }
    if (move.Keys.empty()) move.Keys.push_back({0, KeyEase::Evenly, {}, pose});
    _byName.emplace(id, std::move(move));
  }
}

// Each event that a key waits for pulls that key to its moment. When it comes again, the body goes back to the key
// before it: so one swing serves a clip with three blows.
void PoseSet::KeepTime(const AnimationClip& clip) const {
  auto& timing = clip.Timing;
  timing = {.Of = this};
  auto found = _byName.find(clip.Pose);
  if (found == _byName.end()) return;
  const Move& move = found->second;
  timing.Move = &move;
  Vec2 last;
  for (auto& event : clip.Events) {
    std::string_view text = event.Text ? event.Text.Text() : event.Function.Text();
    auto key = std::ranges::find_if(move.Keys, [&](const Key& key) {
      return std::ranges::any_of(key.When, [&](auto& pattern) { return FitsPattern(text, pattern); });
    });
    const float at = event.Time / clip.Length;
    if (key == move.Keys.end() || key == move.Keys.begin() || at <= last.X || at >= 1) continue;
    if (key->At <= last.Y) timing.Times.push_back({(last.X + at) / 2, (key - 1)->At});
    timing.Times.push_back(last = {at, key->At});
  }
  timing.Times.insert(timing.Times.begin(), Vec2{0, 0});
  timing.Times.push_back({1, 1});
}

BodyPose PoseSet::At(const Move& move, float time) {
  auto after = std::ranges::find_if(move.Keys, [&](const Key& key) { return key.At > time; });
  if (after == move.Keys.begin()) return after->Pose;
  const Key& before = *(after - 1);
  if (after == move.Keys.end()) return before.Pose;
  return Mix(before.Pose, after->Pose, Eased(after->Ease, (time - before.At) / (after->At - before.At)));
}

BodyPose PoseSet::At(const AnimationClip& clip, float normalizedTime, const Gait& gait) const {
  if (clip.Timing.Of != Ref<const PoseSet>(this)) KeepTime(clip);
  if (!clip.Timing.Move) return Rest;
  const Move& move = *static_cast<const Move*>(clip.Timing.Move);
  const float time = clip.Loops ? Repeat(normalizedTime, 1) : Clamp01(normalizedTime);
  auto& times = clip.Timing.Times;
  size_t next = 1;
  while (next + 1 < times.size() && times[next].X <= time) ++next;
  const Vec2 from = times[next - 1], to = times[next];
  BodyPose pose = At(move, LerpUnclamped(from.Y, to.Y, (time - from.X) / (to.X - from.X)));
  if (clip.IsMirrored) pose = Mirrored(pose);
  if (move.Stride > 0) AddSteps(pose, gait, {move.Stride, move.Swing, IsBeast}, normalizedTime, clip.Length);
  return pose;
}
