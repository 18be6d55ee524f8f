// The embers that rise from the torch of the title picture, and the dust that circles it.
#pragma once
#include <vector>

#include "engine/ui/ui_image.hpp"

// `unit` is the length on the canvas of one unit of the title picture (see DungeonGateSplash).
class SplashMotes {
 public:
  void Describe(Fields& f);  // adds its fields to those of DungeonGateSplash
  void Begin();

  void SpawnEmbers(const UiRect& flame, float seconds, float unit);
  void MoveEmbers(float seconds, float unit);
  void MoveDust(const UiRect& flame, float time, float unit, float flicker);

 private:
  struct Mote {
    Ref<UiImage> Graphic;
    Vec2 Origin;
    float Speed = 0, Phase = 0, Life = 0, Age = 0, Size = 0, Radius = 0;
    void Show(Vec2 position, float radius, float alpha) const;
  };
  Ref<UiImage> Spawn(UiRect& parent);

  Ref<UiImage> _moteTemplate;
  Ref<UiRect> _embersRoot, _dustRoot;
  float _embersPerSecond = 4.5f;
  int _dustCount = 26;

  std::vector<Mote> _embers, _dust;
  std::vector<Ref<UiImage>> _pool;
  float _emberDebt = 0;
};
