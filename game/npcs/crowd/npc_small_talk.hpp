// Names, voices and lines for people without a story. Each one draws his own. Neighbours get different voices and lines
// if there are enough.
#pragma once
#include <span>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/core/random.hpp"
#include "engine/localisation/loc_string.hpp"

class Transform;
struct DialogueEntry;

// The Pick functions draw their numbers from `random`, so the order of the calls matters for who somebody is.
class NpcSmallTalk : public Asset {
 public:
  using Keys = std::vector<Name>;

  const LocString& Role() const { return _role; }
  bool CanTalk() const { return !_names.empty() && !_voices.empty() && !_talkLines.empty(); }
  bool CanGreet() const { return !_voices.empty() && !_greetingLines.empty(); }

  LocString PickName(RandomStream& random) const { return _names[size_t(random.Int(int(_names.size())))]; }
  Name PickVoice(RandomStream& random, Transform& owner) const { return Claim(_voices, 1, random, owner).front(); }
  float PickPitch(RandomStream& random) const { return float(1 + _pitchVariation * (2 * random.Real() - 1)); }
  Keys PickTalkLines(RandomStream& random, Transform& owner) const {
    return Claim(_talkLines, _linesPerNpc, random, owner);
  }
  Keys PickGreetingLines(RandomStream& random, Transform& owner) const {
    return Claim(_greetingLines, _linesPerNpc, random, owner);
  }

  // Up to `count` keys, first those that nobody nearby has.
  Keys Claim(std::span<const Name> keys, int count, RandomStream& random, Transform& owner) const;

  static DialogueEntry Entry(Name line, Name voice);
  static DialogueEntry Line(const Keys& lines, Name voice, Name& lastLine);  // another line than `lastLine`

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  LocString _role;
  std::vector<LocString> _names;
  Keys _voices, _talkLines, _greetingLines;
  int _linesPerNpc = 2;
  float _pitchVariation = 0.03f, _distinctRadius = 12;
};

// People of the crowd on this object, or below it, have nothing to say.
class NpcSmallTalkMute : public Component {};
