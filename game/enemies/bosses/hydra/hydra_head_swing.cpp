#include "engine/math/smooth_path.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/enemies/bosses/hydra/hydra_head_states.hpp"
#include "game/enemies/controller/tools/attack_marks.hpp"
#include "game/props/cached_bounds.hpp"

namespace {
constexpr float SweepingNeckHeight = 5;
constexpr double WakeLasts = 3;  // seconds, after the first pass
}  // namespace

auto HydraHead::State_SwingHeadAttack::WithTargetPosition(int passes, Vec3 start, Vec3 target, Vec3 end)
    -> State_SwingHeadAttack& {
  _burstLength = passes;
  _start = start;
  _target = target;
  _end = end;
  return *this;
}

void HydraHead::State_SwingHeadAttack::Enter(StateBase*) {
  const CancelToken attack = Hydra().BeginAttack();
  Hydra().Cry();
  Sweep(attack).Detach();
}

Task<> HydraHead::State_SwingHeadAttack::Sweep(CancelToken attack) {
  bool& isSweeping = Hydra()._isSweeping;  // Hydra() would throw once the head is destroyed
  isSweeping = true;
  Finally over{[&] { isSweeping = false; }};
  Hydra().Glide(Neck(), NeckPoint(_start), _settings.PrepareDuration).Ease(Ease::InBack);
  co_await Hydra().Glide(Head(), _start, _settings.PrepareDuration).Ease(Ease::InBack).Done(attack);

  _settings.Landing.At(Head().Position());
  const Ref<SceneObject> wake =
      AttackMarks::Show(_settings.WaterRipples, Head().Position(), _settings.AttackDuration + WakeLasts);
  if (wake) wake->Tf().SetParent(&Head());
  SoundManager::PlaySfx(_target, _settings.WaterDragSfx);

  bool isAtEnd = false;
  for (; _burstLength > 0; --_burstLength) {
    _hit.clear();
    co_await Pass(isAtEnd ? _start : _end).Done(attack);
    isAtEnd = !isAtEnd;
  }
  if (wake) wake->Tf().SetParent(nullptr);
  _settings.Landing.At(Head().Position());

  Hydra().Glide(Neck(), CalmNeckPlace(), _settings.PrepareDuration).Ease(Ease::InBack);
  Hydra().TurnHead(Hydra()._idle.HeadMoveArea->Tf().Rotation(), _settings.PrepareDuration).Ease(Ease::InBack);
  co_await Hydra().Glide(Head(), CalmHeadPlace(), _settings.PrepareDuration).Ease(Ease::InBack).Done(attack);
  GoIdle();
}

Tween HydraHead::State_SwingHeadAttack::Pass(Vec3 to) {
  Tweens::Follow(Neck(), {NeckPoint(_target), NeckPoint(to)}, _settings.AttackDuration)
      .Ease(Ease::InOutCirc)
      .Of(&Hydra());
  auto along = [path = SmoothPath({Head().Position(), _target, to})](Vec3, float t) { return path.At(t); };
  auto move = [this](Vec3 place) {
    Head().SetPosition(place);
    FaceAndHit();
  };
  return Tweens::Make(&Hydra(), _settings.AttackDuration, [] { return Vec3(); }, along, move).Ease(Ease::InOutCirc);
}

void HydraHead::State_SwingHeadAttack::FaceAndHit() {
  const Vec3 outwards = Normalized(Head().Position() - Base()) - Vec3::Up;
  Head().SetRotation(Quat::Look(Cross(outwards, Cross(outwards, Vec3::Up)), outwards));
  Hydra()._biteAttacker->HitColliders({.Set = &_hit});
}

Vec3 HydraHead::State_SwingHeadAttack::NeckPoint(Vec3 head) const {
  return Lerp(Base(), head, 0.5f) + Vec3::Up * SweepingNeckHeight;
}

StateBase* HydraHead::State_SwingHeadAttack::Update() {
  Hydra().FadeLook(0, Hydra()._lookAtSpeed);
  return this;
}
