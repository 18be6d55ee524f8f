// Components that choose and turn the picture of a loading indicator.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class Sprite;
class UiImage;

// Shows one of its pictures, the same one for some minutes.
class RandomImage : public Component {
 public:
  Ptr<Sprite> PictureAt(int minuteOfHour) const;

  void OnEnabled() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiImage> _image;
  int _eachMinutes = 5;
  std::vector<Ptr<Sprite>> _sprites;
};

// Turns its object clockwise, even while the game is paused.
class UISpinner : public Component {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override { f("degreesPerSecond", _degreesPerSecond); }

 private:
  float _degreesPerSecond = 240;
};
