// The picture of a finger that drags the graphics tiles a little and back, to show the player that they scroll.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "game/core/observable_property.hpp"

class UiGroup;
class UiRect;

class GraphicsScrollHint : public Component {
 public:
  static constexpr int Showings = 2, PlayerScrolledHimself = 3;
  static constexpr std::string_view Address = "GraphicsScrollHint";

  static ObservableProperty<int>& Counter();  // how often the hint was shown, or PlayerScrolledHimself
  static bool ShowingsLeft() { return Counter() < Showings; }
  static void NoteScrolledByPlayer() { Counter() = PlayerScrolledHimself; }
  static void Count() { Counter() += 1; }

  float DelaySeconds() const { return _delaySeconds; }
  bool IsShown() const { return _isShown; }
  void Play(const UiRect& viewport, UiRect& content, float tileHeight);  // once; any press ends it early
  void Hide();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Tween Fade(float to);
  void Finish();

  Ref<UiGroup> _canvasGroup;
  Ref<UiRect> _touch;
  float _delaySeconds = 1, _fadeSeconds = 0.25f, _dragSeconds = 0.5f, _dragShareOfTile = 0.5f;

  bool _isShown = false;
  Tween _play;
  Subscription _anyPress;
};
