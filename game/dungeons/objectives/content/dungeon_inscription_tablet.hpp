// An old inscription. Objectives count those that the hero has read.
#pragma once
#include "game/dungeons/tablets/dungeon_tablet_reading.hpp"

class DungeonInscriptionTablet : public DungeonTabletReading {
 public:
  void Bind(int loreLine, Callback<void()> onRead);  // until then the tablet can't be read
  int LoreLine() const { return _loreLine; }
  void Describe(Fields& f) override;

 private:
  bool CanRead() const override { return _bound && !_cooling; }
  LocString Text() override;
  void OnRead() override;
  Task<> CoolDown();

  float _cooldown = 2;  // seconds until it can be read again
  Ref<SceneObject> _readFx;

  Callback<void()> _onRead;
  int _loreLine = 0;
  bool _bound = false, _cooling = false;
};
