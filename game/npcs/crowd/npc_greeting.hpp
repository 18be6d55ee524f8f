// Now and then somebody says a word to the hero who walks by, and follows him with his eyes.
#pragma once
#include <vector>

#include "engine/math/quaternion.hpp"
#include "engine/scene/component.hpp"
#include "game/npcs/crowd/npc_small_talk.hpp"

class DialogueToken;
class ICharacter;
class NpcInteractableBase;
class Player;

// There is one chance of a greeting each time that the hero comes near after he was far away.
class NpcGreeting : public Component {
 public:
  // Called by SmallTalker, once it has chosen the voice of the person.
  void Setup(NpcInteractableBase& npc, Ptr<NpcSmallTalk> smallTalk, Name voice, float pitch, RandomStream& random);

  bool IsOnScreen() const;  // whether the dialogue box still has the greeting

  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> GreetLoop();
  Task<> GreetAsync();
  bool CanGreet(const Player& player, Vec3 toPlayer) const;
  void FindBones();
  bool IsPoseKept() const;
  void LookAt(Vec3 target);

  float _distance = 6, _rearmDistance = 12, _chance = 0.35f, _viewAngle = 220;
  float _cooldown = 180, _globalCooldown = 25;
  float _hideDelay = 2;  // after the line has been said
  float _checkInterval = 0.5f;
  float _lookMaxAngle = 70, _lookTurnSpeed = 3, _lookSpineShare = 0.4f, _lookNeckShare = 0.4f;

  Ref<NpcInteractableBase> _npc;
  Ptr<NpcSmallTalk> _smallTalk;
  Name _voice, _lastLine;
  float _pitch = 1;
  NpcSmallTalk::Keys _lines;
  Ptr<DialogueToken> _line;
  double _nextGreetingAt = 0;
  bool _isPlayerNear = true;  // the chance is used up until the hero has been far away

  struct LookBone {
    Ref<Transform> Bone;
    Quat Looked;  // the rotation set by LookAt, to detect whether the bone has been posed since
  };
  std::vector<Ref<Transform>> _spine;
  Ref<Transform> _neck, _head;
  std::vector<LookBone> _lookBones;
  bool _isLooking = false;
  float _lookWeight = 0;
};
