// A shadow of the hero, left standing where he was. Enemies can attack it, but it takes no damage.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/math/pose.hpp"
#include "game/animation/hero_mesh_copy.hpp"
#include "game/mechanics/effects/ghost_paint.hpp"

class Player;

struct ShadowLook {
  float BodyRadius = 0.3f, BodyHeight = 1.4f;
  std::string SkippedRenderer = "direction";
  Ptr<::Material> Material;  // null: it can't be seen
  Color Body{0.012f, 0.01f, 0.02f, 0.9f}, Rim{0.42f, 0.4f, 0.5f, 1}, Emission{0.01f, 0.008f, 0.02f, 1};
  float FadeIn = 0.12f, FadeOut = 0.2f;
  Ptr<Template> Feathers;  // fall from it while it stands

  float OpacityAt(double now, double shownAt, double until) const;
  void Describe(Fields& f);
};

class EidolonShadow {
 public:
  EidolonShadow(Player& hero, const ShadowLook& look) : _hero(hero), _look(look) {}
  EidolonShadow(const EidolonShadow&) = delete;
  ~EidolonShadow();

  void Stand(const Pose& at, double seconds);  // shows a copy of the hero's present pose
  void Fade();                                 // in every frame
  void Hide();

  bool Stands() const { return _stands; }
  bool IsOver() const { return Time::Now() >= _until; }
  bool Is(const SceneObject& other) const { return _object.Get() == &other; }
  Ref<SceneObject> Object() const { return _object; }
  Vec3 Spot() const { return _spot; }

 private:
  void Create();

  Player& _hero;
  const ShadowLook& _look;
  Ref<SceneObject> _object;
  std::unique_ptr<HeroMeshCopy> _copy;
  GhostPaint _paint;
  Vec3 _spot;
  double _shownAt = 0, _until = 0;
  bool _stands = false;
};
