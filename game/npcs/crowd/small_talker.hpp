// What somebody without a story says, and in which voice.
#pragma once
#include "game/npcs/crowd/npc_small_talk.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

class NpcGreeting;
class NpcInteractableBase;

class SmallTalker {
 public:
  // The same seed makes the same person. He stays silent, which gives false, if he has nothing to say or isn't allowed
  // to.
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
