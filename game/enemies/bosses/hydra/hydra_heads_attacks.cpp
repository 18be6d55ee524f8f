#include <algorithm>

#include "engine/core/random.hpp"
#include "game/enemies/bosses/hydra/hydra_head_states.hpp"
#include "game/enemies/bosses/hydra/hydra_states.hpp"

namespace {
constexpr float SweepHeight = 1;  // metres that both ends of a sweep are above its middle
}

std::vector<Ref<HydraHead>> HydraAi::State_HeadsAttack::ShuffledHeads() const {
  std::vector<Ref<HydraHead>> heads;
  for (auto head : Hydra()._heads)
    if (head->Health().IsAlive()) heads.push_back(head);
  for (size_t left = heads.size(); left > 1; --left)
    std::swap(heads[left - 1], heads[size_t(Random::Int(0, int(left)))]);
  return heads;
}

// The direction of the target, limited so that the sector of this attack stays inside the full sector.
float HydraAi::State_HeadsAttack::AimAngle() const {
  const float most = (_settings.FullSectorAngle - _settings.AttackTargetSectorAngle) / 2;
  const float angle = SignedAngle(Flat(Hydra()._origin->Forward()), DirectionToTarget(), Vec3::Up);
  return std::clamp(angle, -most, most);
}

Vec3 HydraAi::State_HeadsAttack::PointAt(float angle, float distance) const {
  const Transform& origin = *Hydra()._origin;
  return origin.Position() + Quat::Euler(0, angle, 0) * origin.Forward() * distance;
}

auto HydraAi::State_HeadsAttack::Fan() const -> std::vector<Attacker> {
  if (!HasValidTarget()) return {};
  std::vector<Ref<HydraHead>> heads = ShuffledHeads();
  if (heads.empty()) return {};
  heads.resize(size_t(std::clamp(_settings.MaxAttackers.GetRandomInt(), 1, int(heads.size()))));

  const float sector = _settings.AttackTargetSectorAngle / float(heads.size());
  float angle = AimAngle() - _settings.AttackTargetSectorAngle / 2;
  std::vector<Attacker> attackers;
  for (auto head : heads) {
    const float stray = Random::Float(-sector, sector) / 3;
    attackers.push_back({head, PointAt(angle + stray, _settings.AttackRange.GetRandom())});
    angle += sector;
  }
  return attackers;
}

bool HydraAi::State_HeadsAttack::AreHeadsBusy() const {
  return std::ranges::any_of(Hydra()._heads, &HydraHead::IsBusy);
}

void HydraAi::State_BiteAttack::BeginVolley() {
  const std::vector<Attacker> attackers = Fan();
  if (attackers.empty()) {
    Machine().GoTo(ToIdle());
    return;
  }
  for (auto& [head, target] : attackers) {
    auto* bite = head->StateMachine().GetState<HydraHead::State_HeadBiteAttack>();
    bite->WithTargetPosition(target);
    if (_burstLength > 1) bite->WithFastExit();
    head->StateMachine().GoTo(bite);
  }
  --_burstLength;
}

StateBase* HydraAi::State_BiteAttack::Update() {
  if (AreHeadsBusy()) return this;
  if (_burstLength < 1) return ToIdle();
  BeginVolley();
  return Machine().CurrentState();
}

void HydraAi::State_HeadSwingAttack::Enter(StateBase*) {
  const std::vector<Ref<HydraHead>> heads = ShuffledHeads();
  if (heads.empty() || !HasValidTarget()) {
    Machine().GoTo(ToIdle());
    return;
  }
  const float aim = AimAngle(), half = _settings.AttackTargetSectorAngle / 2, radius = _settings.AttackRange.MaxValue;
  const Vec3 start = PointAt(aim - half, radius) + Vec3::Up * SweepHeight;
  const Vec3 end = PointAt(aim + half, radius) + Vec3::Up * SweepHeight;
  auto* sweep = heads[0]->StateMachine().GetState<HydraHead::State_SwingHeadAttack>();
  sweep->WithTargetPosition(_burstLength, start, PointAt(aim, radius), end);
  heads[0]->StateMachine().GoTo(sweep);
}

StateBase* HydraAi::State_HeadSwingAttack::Update() {
  if (AreHeadsBusy()) return this;
  return ToIdle();
}

bool HydraAi::State_ShootAttack::IsValid() {
  return HasValidTarget() && IsInRange() && _timer.IsFired(_currentCooldown) && Machine().CurrentState() != this;
}

void HydraAi::State_ShootAttack::Enter(StateBase*) {
  const std::vector<Attacker> attackers = Fan();
  if (attackers.empty()) {
    Machine().GoTo(ToIdle());
    return;
  }
  for (auto& [head, target] : attackers) {
    auto* shot = head->StateMachine().GetState<HydraHead::State_HeadShootAttack>();
    shot->WithTargetPosition(target);
    head->StateMachine().GoTo(shot);
  }
}

StateBase* HydraAi::State_ShootAttack::Update() {
  if (AreHeadsBusy()) return this;
  return ToIdle();
}
