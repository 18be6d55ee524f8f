/*
 * Compares the slot's content each frame with the one handled last. For a new thing, Mirror builds
 * copies of its visible meshes under a flipped root and disables the real renderers and colliders.
 * Once the hero's position meets the reveal rule, Reveal has Clear undo all this, then lets the
 * thing grow to its full size. Clear also runs when the content changes or the component is
 * disabled.
 */
#include "game/dungeons/echoes/props/echoes_reflection.hpp"

#include "engine/physics/collider.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/scene.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_reflection_rules.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_slot.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(EchoesReflection);

void EchoesReflection::OnCreated() { _glint->SetActive(false); }

void EchoesReflection::OnFrame() {
  if (_slot->Content != _content) {
    // Runs before `_content` changes, so that a thing that has left the slot gets its parts back.
    Clear();
    _content = _slot->Content;
    _isRevealed = false;
    if (_content) Mirror(*_content);
  }
  const auto hero = Facade::Player;
  if (_content && !_isRevealed && hero && EchoesReflectionRules::Reveals(hero->Tf().Position(), _slot->Tf().Position()))
    Reveal();
}

void EchoesReflection::Mirror(SceneObject& content) {
  constexpr bool AlsoInactive = true;
  const Vec3 surface{0, _water->Position().Y + _lift, 0};
  const Vec3 shift = _anchor ? Flat(_anchor->Position() - _slot->Tf().Position()) : Vec3();
  _reflection = &Object().InScene()->Create("[reflection]", &Tf());
  _reflection->Tf().SetPose(surface + shift, {});
  // The negative y flips the copies at the surface: under an unscaled parent, a point 2 above it
  // appears 0.7 below it with a squash of 0.35.
  _reflection->Tf().SetLocalScale({1, -_squash, 1});

  for (const auto& renderer : content.FindAllBelow<Renderer>(AlsoInactive)) {
    // Has to be asked before Hide disables the renderer. One that was off already gets no copy,
    // and other kinds of renderer are hidden without one.
    if (renderer->Enabled() && renderer.As<MeshRenderer>()) AddReflectionOf(renderer->Object(), surface);
    Hide(*renderer);
  }
  for (const auto& collider : content.FindAllBelow<Collider>(AlsoInactive)) Hide(*collider);  // can't be picked up yet
  _glint->SetActive(true);
}

void EchoesReflection::Hide(Component& part) {
  // Parts that were off already stay out of `_hidden`, or Clear would switch them on.
  if (!part.Enabled()) return;
  part.SetEnabled(false);
  _hidden.push_back(&part);
}

void EchoesReflection::AddReflectionOf(const SceneObject& part, Vec3 surface) {
  SceneObject& copy = Object().InScene()->Create(part.Name, &_reflection->Tf());
  // `surface` has no x or z, so the part's world x and z become local ones, and the root's own
  // position adds the shift.
  copy.Tf().SetLocalPose(part.Tf().Position() - surface, part.Tf().Rotation());
  copy.Tf().SetLocalScale(part.Tf().Scale());

  const auto original = part.Find<MeshRenderer>();
  auto& renderer = copy.Add<MeshRenderer>();
  renderer.SetShape(original->Shape());
  renderer.SetMaterials(_ghost ? MaterialList(original->Materials().size(), _ghost) : original->Materials());
  renderer.Shadows = ShadowCasting::Off;
  renderer.ReceivesShadows = false;
}

void EchoesReflection::Reveal() {
  constexpr float StartScale = 0.2f;
  _isRevealed = true;
  Clear();
  Transform& thing = _content->Tf();
  // Read before the thing shrinks, because the tween has to end at this scale.
  const Vec3 scale = thing.LocalScale();
  thing.SetLocalScale(scale * StartScale);
  Tweens::Scale(thing, scale, _fadeSeconds).Ease(Ease::OutBack);
  SoundManager::PlaySfx(_slot->Tf().Position(), _revealSfx);
}

void EchoesReflection::Clear() {
  for (const auto& part : _hidden)
    if (part) part->SetEnabled(true);
  _hidden.clear();
  if (const auto reflection = std::exchange(_reflection, nullptr)) reflection->Destroy();
  if (_glint) _glint->SetActive(false);
}

void EchoesReflection::Describe(Fields& f) {
  f("slot", _slot, Fill::Required);
  f("water", _water, Fill::Self);
  f("anchor", _anchor);
  f("squash", _squash);
  f("lift", _lift);
  f("ghost", _ghost);
  f("glint", _glint, Fill::Required);
  f("revealSfx", _revealSfx);
  f("fadeSeconds", _fadeSeconds);
}
