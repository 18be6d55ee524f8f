/*
 * Puts a web around an enemy's legs and fades it out afterwards. Show() takes a copy from the pool
 * and measures the enemy once, and LateTick() then keeps the web on him. A web passed to Fade()
 * stays where it is and grows transparent until LateTick() releases it to the pool.
 */
#include "game/mechanics/effects/leg_webs.hpp"

#include "engine/render/renderer.hpp"
#include "game/animation/character_animator.hpp"

namespace {
constexpr Name WebColorId = "_BaseColor";
constexpr float LeastKneeHeight = 0.1f;

// Takes only the turn about the vertical axis, so that the web stays upright when the enemy leans.
Quat HeadingOf(const AI& enemy) { return Quat::Euler(0, enemy.Tf().Rotation().ToEuler().Y, 0); }

Ref<SceneObject> KneeOf(const AI& enemy) {
  const Ref<CharacterAnimator> body = enemy.Animator();
  // The lower leg begins at the knee. For a body that is not humanoid the result is null, and
  // KneeHeightOf() uses a share of the height instead.
  return body && body->Animator().IsHumanoid() ? body->Animator().Bone(HumanBone::LeftLowerLeg) : nullptr;
}

float BodyHeightOf(const AI& enemy) {
  constexpr float HeightOfMan = 1.8f;
  const Ref<CharacterController> body = enemy.Controller();
  return body ? body->Height() * std::abs(body->Tf().Scale().Y) : HeightOfMan;
}
}  // namespace

void LegWebLook::Describe(Fields& f) {
  f("template", _template);
  f("color", _color);
  f("scaleIn", _scaleIn);
  f("fadeTime", _fadeTime);
  f("kneeShare", _kneeShare);
  f("kneeLift", _kneeLift);
  f("radiusScale", _radiusScale);
  f("minRadius", _minRadius);
}

Vec3 LegWebLook::SizeOf(const AI& enemy, float kneeShare, float kneeLift, float radiusScale, float minRadius) {
  const float radius = std::max(minRadius, radiusScale * enemy.ControllerRadius());
  return {radius, KneeHeightOf(enemy, kneeShare, kneeLift), radius};
}

float LegWebLook::KneeHeightOf(const AI& enemy, float kneeShare, float kneeLift) {
  // The knee of a lying enemy can be level with his position or below it; the minimum keeps the
  // web's height above zero.
  if (const auto knee = KneeOf(enemy))
    return std::max(knee->Tf().Position().Y - enemy.Tf().Position().Y + kneeLift, LeastKneeHeight);
  // A height of 1.8 and a share of 0.3 give 0.54.
  return std::max(BodyHeightOf(enemy) * kneeShare, LeastKneeHeight);
}

float LegWebLook::ScaleAt(float age, float scaleIn) {
  // The web grows from 0.3 to 1, fast at first: halfway, `left` is 0.5 and the scale is 0.3 + 0.7
  // * 0.75 = 0.825. With a `scaleIn` of zero it has its full size at once.
  const float left = scaleIn > 0 ? 1 - Clamp01(age / scaleIn) : 0;
  return 0.3f + 0.7f * (1 - left * left);
}

float LegWebLook::OpacityAt(float fadeAge, float fadeTime) {
  // Without a fade time the web vanishes at once, and nothing is divided by zero.
  return fadeTime > 0 ? 1 - Clamp01(fadeAge / fadeTime) : 0;
}

Ref<SceneObject> LegWebs::Of(Ref<AI> enemy) const {
  const Look* look = enemy ? _looks.Find(enemy) : nullptr;
  return look ? look->Web : nullptr;
}

void LegWebs::Show(Ref<AI> enemy) {
  if (!enemy || _looks.Has(enemy)) return;
  const Ref<SceneObject> web = _pool.Play({enemy->Tf().Position(), HeadingOf(*enemy)}, {});
  if (!web) return;
  // The pool hands out the same copies again, so the renderers of each are looked up only the
  // first time.
  if (!_renderers.Has(web)) _renderers[web] = web->FindAllBelow<Renderer>(true);
  const Look look{.Web = web, .BornAt = Time::Now(), .Size = _style.SizeOf(*enemy)};
  _looks[enemy] = look;
  // A reused web still has the faint colour from the end of its last fade; this paints it afresh
  // at once.
  Follow(*enemy, look);
}

void LegWebs::Follow(const AI& enemy, const Look& look) {
  if (!look.Web) return;
  look.Web->Tf().SetPose(enemy.Tf().Position(), HeadingOf(enemy));
  look.Web->Tf().SetLocalScale(look.Size * _style.ScaleAt(float(Time::Now() - look.BornAt)));
  Paint(look, 1);
}

void LegWebs::Paint(const Look& look, float opacity) {
  Color color = _style.Color();
  color.A *= opacity;
  _block.Set(WebColorId, color);
  // Relies on Show(), which lists the renderers of a web before it stores the look.
  for (const auto renderer : *_renderers.Find(look.Web))
    if (renderer) renderer->Override(_block);
}

void LegWebs::Fade(Ref<AI> enemy) {
  const Look* shown = _looks.Find(enemy);
  if (!shown) return;
  // Copied, because the entry it points to is removed next.
  Look look = *shown;
  _looks.Remove(enemy);
  if (!look.Web) return;
  look.FadesAt = Time::Now();
  _fading.push_back(look);
}

void LegWebs::LateTick() {
  for (const auto& [enemy, look] : _looks) {
    if (enemy) {
      Follow(*enemy, look);
    } else {
      Fade(enemy);
    }
  }
  std::erase_if(_fading, [this](const Look& look) {
    const float opacity = _style.OpacityAt(float(Time::Now() - look.FadesAt));
    // A web that was destroyed or hidden ends here before its fade is over. For a destroyed one,
    // Release() does nothing.
    const bool isSeen = look.Web && look.Web->ActiveInTree() && opacity > 0;
    if (isSeen) {
      Paint(look, opacity);
    } else {
      _pool.Release(look.Web);
    }
    return !isSeen;
  });
}

void LegWebs::Dispose() {
  _pool.Dispose();
  _looks.Clear();
  _fading.clear();
  // The listed renderers belong to copies that the pool has just destroyed.
  _renderers.Clear();
}
