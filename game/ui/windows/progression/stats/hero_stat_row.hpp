// One stat of the hero in a list: icon, name and value, and perhaps a second stat that goes with it.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/player/stats/explanation/hero_stat.hpp"

class Sprite;
class UILocalizedLabel;
class UiButton;
class UiGroup;
class UiImage;
class UiRect;

class HeroStatRow : public Component {
 public:
  Event<HeroStatRow&> Clicked;

  HeroStat Stat() const { return _stat; }
  HeroStat SubStat() const { return _subStat; }
  LocString Name() const;
  Ptr<Sprite> Icon() const;
  ::Color Color() const;  // of the icon; cards show the name and value of the stat in it, too
  UiRect& Area() const;

  void SetValue(std::string_view value, std::string_view subValue, bool isZero);
  void SetValue(LocString value);
  void SetState(bool highlighted, bool dimmed, bool picked);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void SetValueAlpha(float alpha);

  HeroStat _stat = HeroStat::None, _subStat = HeroStat::None;
  Ref<UiButton> _button;
  Ref<UiGroup> _canvasGroup;
  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _name, _value, _subValue;
  Ref<SceneObject> _highlight, _picked;
  float _dimmedAlpha = 0.35f, _zeroValueAlpha = 0.45f;
};

// Gives every graphic on `root` and below it this colour, and leaves each its own alpha.
void TintKeepingAlpha(SceneObject& root, Color color);
