// Nets and webs around the legs of enemies that a power has caught.
#pragma once
#include "game/enemies/framework/ai.hpp"
#include "game/mechanics/effects/effect_pool.hpp"

class ILegWebLook {
 public:
  virtual ~ILegWebLook() = default;
  virtual Ptr<::Template> Template() const = 0;
  virtual ::Color Color() const = 0;
  virtual Vec3 SizeOf(const AI& enemy) const = 0;
  virtual float ScaleAt(float age) const = 0;        // seconds since the web appeared
  virtual float OpacityAt(float fadeAge) const = 0;  // seconds since it began to fade; returning 0 removes it
};

// A web as wide as the body and as high as its knees. Use it as a field of the power's asset, or derive another look
// from it.
class LegWebLook : public ILegWebLook {
 public:
  LegWebLook() = default;
  LegWebLook(::Color color, float fadeTime) : _color(color), _fadeTime(fadeTime) {}

  float ScaleIn() const { return _scaleIn; }
  float FadeTime() const { return _fadeTime; }
  Ptr<::Template> Template() const override { return _template; }
  ::Color Color() const override { return _color; }
  Vec3 SizeOf(const AI& enemy) const override { return SizeOf(enemy, _kneeShare, _kneeLift, _radiusScale, _minRadius); }
  float ScaleAt(float age) const override { return ScaleAt(age, _scaleIn); }
  float OpacityAt(float fadeAge) const override { return OpacityAt(fadeAge, _fadeTime); }

  static Vec3 SizeOf(const AI& enemy, float kneeShare, float kneeLift, float radiusScale, float minRadius);
  static float KneeHeightOf(const AI& enemy, float kneeShare, float kneeLift);
  static float ScaleAt(float age, float scaleIn);
  static float OpacityAt(float fadeAge, float fadeTime);

  void Describe(Fields& f);

 private:
  Ptr<::Template> _template;
  ::Color _color;
  float _scaleIn = 0.15f, _fadeTime = 0.4f;
  // The web reaches `_kneeLift` metres above the knees or, on a body without knees, up to `_kneeShare` of its height.
  float _kneeShare = 0.3f, _kneeLift = 0.05f;
  float _radiusScale = 2, _minRadius = 0.5f;
};

// All webs of one power. The power's tracker has to call Tick() in every frame, and LateTick() after all enemies have
// moved.
class LegWebs {
 public:
  explicit LegWebs(const ILegWebLook& style) : _style(style), _pool(style.Template()) {}  // `style` must outlive it

  EffectPool& Pool() { return _pool; }
  int Count() const { return _looks.Count(); }
  int FadingCount() const { return int(_fading.size()); }
  Ref<SceneObject> Of(Ref<AI> enemy) const;

  void Show(Ref<AI> enemy);
  void Fade(Ref<AI> enemy);  // the web stays where it is
  void Tick() { _pool.Tick(); }
  void LateTick();
  void Dispose();

 private:
  struct Look {
    Ref<SceneObject> Web;
    double BornAt = 0, FadesAt = Infinity;
    Vec3 Size;
  };
  void Follow(const AI& enemy, const Look& look);
  void Paint(const Look& look, float opacity);

  const ILegWebLook& _style;
  EffectPool _pool;
  Table<Ref<AI>, Look> _looks;
  std::vector<Look> _fading;
  Table<Ref<SceneObject>, std::vector<Ref<Renderer>>> _renderers;  // of each web
  PropertySet _block;
};
