// What somebody without a story says, and in which voice.
#pragma once
#include "game/npcs/crowd/npc_small_talk.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

class NpcGreeting;
class NpcInteractableBase;

class SmallTalker {
 public:
  // `seed` determines the person's name. The voice and lines also depend on those that neighbours have got already.
  // Returns false if the person stays silent: there are no lines, or the object or one above it has an
  // NpcSmallTalkMute.
  bool Setup(NpcInteractableBase& npc, Ptr<NpcSmallTalk> smallTalk, Ref<NpcGreeting> greeting, int32_t seed);

  const LocString& PersonName() const { return _name; }
  DialogueEntry NextLine() { return NpcSmallTalk::Line(_lines, _voice, _lastLine); }
  DialogueOverlay::Options Voice() const { return {.Pitch = _pitch}; }

 private:
  LocString _name;
  Name _voice, _lastLine;
  float _pitch = 1;
  NpcSmallTalk::Keys _lines;
};
