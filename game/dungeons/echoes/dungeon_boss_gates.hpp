// Gates in front of a boss, which let the hero through and close behind him.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"

class AutoControlledGates;
class GenericPlayerTrigger;

class DungeonBossGates : public Component, public IDungeonEndTrial {
 public:
  void StartSolved() override;  // the gates stay open from then on

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void Open();
  Task<> CloseSoon();

  Ref<AutoControlledGates> _gates;
  Ref<GenericPlayerTrigger> _openGatesTrigger;
  bool _staysOpen = false;

  double _leftAt = 0;  // when the hero last left the trigger
};
