// While the hero crouches, an arrow on the ground points at each nearby enemy that doesn't know of him.
#pragma once
#include <vector>

#include "engine/math/color.hpp"
#include "engine/math/quaternion.hpp"
#include "engine/scene/component.hpp"
#include "engine/scene/layers.hpp"

class AI;
class Player;
class PlayerCrouch;
class SpriteRenderer;

class PlayerCrouchArrows : public Component {
 public:
  // The horizontal direction from one to the other; zero if they are at the same place.
  static Vec3 FlatDirection(Vec3 from, Vec3 to);
  static float Faded(float alpha, bool shown, float deltaTime, float fadeTime);
  // Lays the arrow flat on a slope, with its tip towards `direction`. `tipAngle` is the direction of the tip in the
  // picture, in degrees: 90 is up.
  static Quat Pose(Vec3 normal, Vec3 direction, float tipAngle);

  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct Arrow {  // reused for another enemy once it has faded out
    Ref<SpriteRenderer> Renderer;
    Ref<AI> Enemy;
    float Alpha = 0;
    bool IsShown = false;
  };
  Arrow& ArrowOf(Ref<AI> enemy);
  void Show(Arrow& arrow) const;
  static void Hide(Arrow& arrow);
  void Place(Transform& arrow, Vec3 direction) const;

  Ref<Player> _player;
  Ref<PlayerCrouch> _crouch;
  Ref<SpriteRenderer> _arrow;
  float _tipAngle = 0;
  Color _color{0.75f, 1, 0.9f, 0.9f};
  float _radius = 1.35f, _scale = 0.8f, _fadeTime = 0.15f;
  float _lift = 0.05f, _probeAbove = 1, _probeBelow = 1.5f;

  std::vector<Arrow> _arrows;
  LayerMask _groundLayers;
};
