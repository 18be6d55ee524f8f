#include "game/npcs/crowd/npc_small_talk.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/transform.hpp"
#include "game/core/random_picks.hpp"
#include "game/npcs/conversation.hpp"

REGISTER_TYPE(NpcSmallTalk);
REGISTER_TYPE(NpcSmallTalkMute);

namespace {
struct ClaimedKey {
  Ref<Transform> Owner;
  Name Key;
};
std::vector<ClaimedKey> claims;  // of all NpcSmallTalk assets

int ClaimsNear(Name key, Vec3 place, float radius) {
  return int(std::ranges::count_if(claims, [&](const ClaimedKey& claim) {
    return claim.Key == key && Distance(claim.Owner->Position(), place) < radius;
  }));
}
}  // namespace

START_UP(ResetStatics, [] { claims.clear(); });

void NpcSmallTalk::Describe(Fields& f) {
  f("role", _role);
  f("names", _names);
  f("voices", _voices);
  f("talkLines", _talkLines);
  f("greetingLines", _greetingLines);
  f("linesPerNpc", _linesPerNpc);
  f("pitchVariation", _pitchVariation);
  f("distinctRadius", _distinctRadius);
}

void NpcSmallTalk::Validate(Checker& check) const {
  for (const Keys* lines : {&_talkLines, &_greetingLines})
    for (const Name line : *lines)
      check.Expect(bool(Localisation::Text("NPC Talks", line)),
                   "has the line \"" + std::string(line.Text()) + "\", which \"NPC Talks\" hasn't");
}

NpcSmallTalk::Keys NpcSmallTalk::Claim(std::span<const Name> keys, int count, RandomStream& random,
                                       Transform& owner) const {
  struct Candidate {
    Name Key;
    int Drawn, Neighbours;
  };
  std::erase_if(claims, [](const ClaimedKey& claim) { return !claim.Owner; });
  std::vector<Candidate> candidates;
  for (const Name key : keys)
    candidates.push_back({key, random.Next(), ClaimsNear(key, owner.Position(), _distinctRadius)});
  std::ranges::stable_sort(candidates, {}, &Candidate::Drawn);
  std::ranges::stable_sort(candidates, {}, &Candidate::Neighbours);

  Keys taken;
  for (const Candidate& candidate : candidates | std::views::take(count)) {
    taken.push_back(candidate.Key);
    claims.push_back({&owner, candidate.Key});
  }
  return taken;
}

DialogueEntry NpcSmallTalk::Entry(Name line, Name voice) {
  if (!line) return {};
  const std::string clip = std::string(line.Text()) + "-" + std::string(voice.Text());
  return {LocString("NPC Talks", line), {LocString("NPC Voices", Name(clip))}};
}

DialogueEntry NpcSmallTalk::Line(const Keys& lines, Name voice, Name& lastLine) {
  return Entry(GetRandomNotPrevious(lines, lastLine), voice);
}
