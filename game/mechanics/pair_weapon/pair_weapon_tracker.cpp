#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

#include "engine/scene/clone.hpp"
#include "game/animation/character_animator.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/player_skills.hpp"

void PairWeaponTracker::Retain(PairWeaponMechanic& mechanic, ::Player& player) {
  const auto running = FindRunning<PairWeaponTracker>(player.Object(), &mechanic);
  PairWeaponTracker& tracker = running ? *running : mechanic.AddTracker(player.Object());
  if (tracker.Join(&mechanic, player)) tracker.Start();
}

void PairWeaponTracker::Release(const PairWeaponMechanic& mechanic, SceneObject& owner) {
  if (const auto running = FindRunning<PairWeaponTracker>(owner, &mechanic)) running->Leave();
}

void PairWeaponTracker::Start() {
  _memory = &PairWeaponMemory::Of(Player()).For(Mechanic());
  _stateKey = Mechanic().AssetName() + "-state";
  _countKey = Mechanic().AssetName() + "-count";
  OnEnd([this] { RemovePips(); });

  Player().Attacker().AttackPlayed.Add(this, [this](PlayerAttackStart& start) {
    _lastAttack = &start;
    _skillClip = nullptr;
    ++_attack;
    ++_group;
  });
  Player().Skills().Activated.Add(this, [this](std::string_view, PlayerSkillBase&) {
    _skillClip = Player().Animator()->LastTransition();
    ++_group;
  });
  if (IsCoolingDown()) Player().UniqueMechanics().Cooldowns.Start(&Mechanic(), *_memory);
  Guarded(this, [&] { Begin(); });
  WatchHands();
}

Name PairWeaponTracker::EnemyStateKey() {
  if (!_enemyStateKey) _enemyStateKey = Name(fmt::format("{0}#{1}", Mechanic().AssetName(), Id()));
  return _enemyStateKey;
}

bool PairWeaponTracker::IsInHand() const {
  const PlayerUniqueMechanics& mechanics = Player().UniqueMechanics();
  return Mechanic().IsWielded(Player()) || mechanics.IsSetMechanic(&Mechanic()) ||
         mechanics.IsWornArmourMechanic(Mechanic());
}

void PairWeaponTracker::StartCooldown(double seconds) {
  _memory->StartCooldown(seconds);
  Player().UniqueMechanics().Cooldowns.Start(&Mechanic(), *_memory);
}

Ptr<PlayerAttackStart> PairWeaponTracker::PlayingAttack() const {
  const bool plays = _lastAttack && _lastAttack->Transition && !_lastAttack->Transition->IsDisposed();
  return plays ? _lastAttack : nullptr;
}

bool PairWeaponTracker::IsHeavyAttackPlaying() const {
  const auto attack = PlayingAttack();
  return attack && attack->Kind == PlayerAttackKind::Heavy;
}

bool PairWeaponTracker::IsGroupPlaying() const {
  return _skillClip ? _skillClip->EntranceSuccess() && !_skillClip->IsDisposed() : bool(PlayingAttack());
}

void PairWeaponTracker::Preload(const AssetRef<Template>& effect, Callback<void(const Ptr<Template>&)> loaded) {
  if (effect.IsSet()) LoadEffect(effect, std::move(loaded)).Detach();
}

Task<> PairWeaponTracker::LoadEffect(AssetRef<Template> effect, Callback<void(const Ptr<Template>&)> loaded) {
  const Ptr<Template> made = co_await effect.Load().Wait();
  if (made && !IsEnded()) loaded(made);
}

PairWeaponTracker::Spawned PairWeaponTracker::SpawnPreloaded(Ref<Template> effect, const Pose& at, double lifetime,
                                                             float scale, Transform* parent) const {
  if (!effect) return nullptr;
  SceneObject& copy = Clone(effect->Root(), Place::At(at.Position, at.Rotation, parent),
                            [&](SceneObject& made) { made.Tf().SetLocalScale(made.Tf().LocalScale() * scale); });
  if (lifetime > 0) copy.Destroy(lifetime);
  return &copy;
}
