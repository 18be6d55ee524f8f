#include "game/npcs/crowd/small_talker.hpp"

#include "game/npcs/crowd/npc_greeting.hpp"
#include "game/npcs/npc_interactable_base.hpp"

bool SmallTalker::Setup(NpcInteractableBase& npc, Ptr<NpcSmallTalk> smallTalk, Ref<NpcGreeting> greeting,
                        int32_t seed) {
  if (!smallTalk || !smallTalk->CanTalk() || npc.FindAbove<NpcSmallTalkMute>()) return false;
  RandomStream random(seed);
  _name = smallTalk->PickName(random);
  _voice = smallTalk->PickVoice(random, npc.Tf());
  _pitch = smallTalk->PickPitch(random);
  _lines = smallTalk->PickTalkLines(random, npc.Tf());
  if (greeting) greeting->Setup(npc, smallTalk, _voice, _pitch, random);
  return true;
}
