// Numbers and words that pop up over whoever is hit.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class HealthBase;
class Template;
class UILocalizedLabel;

// Hit points and energy shields show their numbers by themselves. The default colour is red.
class DamagePopup : public Component {
 public:
  static void Spawn(Vec3 position, float damage, std::optional<Color> color = {});
  static void Spawn(Vec3 position, LocString word, std::optional<Color> color = {});
  // Words over the same target are stacked in rows. If all rows are taken, the oldest word is removed.
  static void SpawnWord(Ref<HealthBase> target, LocString word, std::optional<Color> color = {});

  static Vec3 NumberPointOf(const HealthBase& target);
  static Vec3 WordPointOf(const HealthBase& target, int stacked, float lift, float stackStep);

  Event<> Released;  // the popup has finished or was removed

  void OnLateFrame() override { FollowWorldPosition(); }
  void Describe(Fields& f) override;

 private:
  class Board;
  enum class Motion { Rises, Stays };
  float WordOnScreen() const;
  void Play(Vec3 position, Color color, float popScale, float stayDuration, Motion motion);
  void GiveWay(int shown);  // ends the popup early, unless it has been reused since
  void Release();
  void FollowWorldPosition();
  void StandAboveOthers();
  Rect PlaceAtRest() const;

  Ref<UILocalizedLabel> _label;
  Ptr<Template> _canvas;
  float _numberPopScale = 2.2f, _wordPopScale = 1.4f, _popHoldDuration = 0.05f;
  float _shrinkScale = 0.65f, _shrinkDuration = 0.1f, _settleDuration = 0.08f;
  float _rise = 0.5f, _spread = 0.4f;
  float _numberStayDuration = 0.5f, _wordStayDuration = 1.1f, _fadeDuration = 0.08f;
  float _wordLift = 1.3f, _wordStackStep = 0.45f;

  Tween _sequence;
  Vec3 _worldPosition;
  float _top = 0;   // the height at which the popup stops rising
  Vec2 _size;       // in pixels
  float _lift = 0;  // how far it is moved up, in pixels
  int _shown = 0;
};
