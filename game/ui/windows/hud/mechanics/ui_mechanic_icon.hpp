// The picture of a power: its item, or one or two items of its set.
#pragma once
#include "engine/scene/component.hpp"
#include "game/mechanics/indicators/mechanic_icon.hpp"

class UiImage;

class UIMechanicIcon : public Component {
 public:
  Task<> Show(MechanicIcon icon);  // each picture appears once it is loaded; none without an item
  void Describe(Fields& f) override;

 private:
  Task<> ShowOn(Ref<UiImage> image, Ref<const ItemData> item);

  Ref<UiImage> _image, _overlay;  // the second lies over the first
};
