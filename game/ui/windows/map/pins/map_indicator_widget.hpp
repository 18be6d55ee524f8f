// The widget of a pin on a map, be it the world's or a dungeon's.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"
#include "game/core/activation_stack.hpp"
#include "game/ui/kit/map_indicator.hpp"

class UiGraphic;
class UiGroup;
class UiImage;
class UiText;

class IMap {
 public:
  virtual ~IMap() = default;
  virtual Vec3 WorldToLocal(Vec3 worldPosition) const = 0;  // the widget's position in the map's content
};

// It isn't a button, so that a gamepad's focus doesn't wander from pin to pin, and a finger on a pin can still pinch
// the map.
class MapIndicator : public Component, public IPointerClick {
 public:
  ActivationStack Hider{this, &MapIndicator::Hide};  // while active, the widget is invisible and can't be clicked
  Event<MapIndicator&> Clicked;

  static bool IsAlive(Ref<IMapIndicator> indicator) { return bool(indicator); }
  void Present(Ref<IMapIndicator> mapIndicator, Ref<IMap> window);  // call it again when the pin has changed

  Ref<IMapIndicator> Indicator() const { return _mapIndicator; }
  Transform& Visual() const { return *_visual; }  // the icon and its decoration, without the area around it
  void SetScale(float scale) { _visual->SetLocalScale(Vec3::One * scale); }
  void SetSelected(bool isSelected);
  void LetClicksThrough();

  void OnFrame() override;
  void OnPointerClick(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  void Hide(bool hidden);
  void ShowArea();
  Task<> ShowIcon();

  Ref<UiGroup> _canvasGroup;
  Ref<Transform> _visual;
  Ref<UiGraphic> _button, _rangeImage;
  Ref<UiImage> _image;
  Ref<SceneObject> _range, _medallion, _selectedMark;
  Ref<UiText> _areaCount;

  Ref<IMapIndicator> _mapIndicator;
  Ref<IMap> _window;
  bool _follows = false;
  int _presentations = 0;
};
