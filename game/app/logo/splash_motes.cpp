#include "game/app/logo/splash_motes.hpp"

#include "engine/core/random.hpp"
#include "engine/scene/clone.hpp"
#include "game/app/logo/splash_math.hpp"

static Vec2 PlaceOf(const UiRect& what, const UiRect& in) {
  const Vec3 local = in.ToLocal(what.Position());
  return {local.X, local.Y};
}

void SplashMotes::Describe(Fields& f) {
  f("moteTemplate", _moteTemplate, Fill::Required);
  f("embersRoot", _embersRoot, Fill::Required);
  f("dustRoot", _dustRoot, Fill::Required);
  f("embersPerSecond", _embersPerSecond);
  f("dustCount", _dustCount);
}

void SplashMotes::Mote::Show(Vec2 position, float radius, float alpha) const {
  Graphic->Area().SetLocalPosition({position.X, position.Y, 0});
  Graphic->Area().SetSizeDelta({2 * radius, 2 * radius});
  Splash::SetAlpha(*Graphic, alpha);
}

Ref<UiImage> SplashMotes::Spawn(UiRect& parent) {
  if (_pool.empty()) _pool.push_back(&Clone(*_moteTemplate, Place::Under(parent)));
  Ref<UiImage> mote = _pool.back();
  _pool.pop_back();
  mote->Tf().SetParent(&parent, Keep::Local);
  mote->Object().SetActive(true);
  return mote;
}

void SplashMotes::Begin() {
  _moteTemplate->Object().SetActive(false);
  for (int i = 0; i < _dustCount; ++i)
    _dust.push_back({.Graphic = Spawn(*_dustRoot),
                     .Speed = Random::Float(0.02f, 0.07f),
                     .Phase = Random::Float(0, 2 * Pi),
                     .Age = Random::Float(0, 6),  // dust never dies: this is the phase of its twinkling
                     .Size = Random::Float(1, 2.2f),
                     .Radius = Random::Float(40, 430.08f)});
}

void SplashMotes::SpawnEmbers(const UiRect& flame, float seconds, float unit) {
  for (_emberDebt += _embersPerSecond * seconds; _emberDebt > 1; _emberDebt -= 1) {
    const Vec2 offset{Random::Float(-12, 12) * unit, flame.Size().Y / 1.2f * Random::Float(0.4f, 0.9f)};
    _embers.push_back({.Graphic = Spawn(*_embersRoot),
                       .Origin = PlaceOf(flame, *_embersRoot) + offset,
                       .Speed = Random::Float(40, 70),
                       .Phase = Random::Float(0, 6),
                       .Life = Random::Float(2.2f, 3.8f),
                       .Size = Random::Float(3, 7)});
  }
}

void SplashMotes::MoveEmbers(float seconds, float unit) {
  for (Mote& ember : _embers) {
    ember.Age += seconds;
    if (ember.Age >= ember.Life) {
      ember.Graphic->Object().SetActive(false);
      _pool.push_back(ember.Graphic);
      continue;
    }
    const float spent = ember.Age / ember.Life;
    const Vec2 way{14 * spent * std::sin(2.1f * ember.Age + ember.Phase) - 18 * spent, ember.Age * ember.Speed};
    ember.Show(ember.Origin + way * unit, (1 - 0.5f * spent) * ember.Size * unit,
               0.9f * std::sin(Pi * std::min(1.f, 1.3f * spent)));
  }
  std::erase_if(_embers, [](const Mote& ember) { return ember.Age >= ember.Life; });
}

void SplashMotes::MoveDust(const UiRect& flame, float time, float unit, float flicker) {
  const Vec2 centre = PlaceOf(flame, *_dustRoot);
  for (const Mote& speck : _dust) {
    const float angle = speck.Phase + speck.Speed * time;
    speck.Show(centre + Vec2{std::cos(angle), 0.6f * std::sin(-0.7f * angle)} * (speck.Radius * unit),
               speck.Size * unit, (0.12f + 0.1f * std::sin(1.3f * time + speck.Age)) * flicker);
  }
}
