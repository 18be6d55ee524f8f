// The parry, and the riposte that follows it. Events in both characters' animations decide when the victim is hurt.
#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/items/equipment/i_equipment.hpp"

namespace {
constexpr Name DeathDelayKey = "fatal-hit-delay", NoneState = "None";
constexpr int UpperBody = 1;
constexpr float PairedFade = 0.1f, VictimExitOffset = 0.5f;
constexpr double PlacementSeconds = 0.25, BloodSeconds = 10;

constexpr AnimationData Forced(Name state) {
  return {.Animation = state, .LockLayer = true, .CrossFade = PairedFade, .IgnoreLocked = true};
}

// While it exists, the two characters pass through each other.
class Embrace {
 public:
  Embrace(const CharacterBase& a, const CharacterBase& b)
      : _a(a.Find<CharacterController>()), _b(b.Find<CharacterController>()) {
    Ignore(true);
  }
  Embrace(const Embrace&) = delete;
  ~Embrace() { Ignore(false); }

 private:
  void Ignore(bool ignore) const {
    if (_a && _b) Physics::IgnorePair(*_a, *_b, ignore);
  }
  Ref<CharacterController> _a, _b;
};
}  // namespace

// One riposte. Either character may be destroyed during any wait, and the attacker's animation may outlast the rest.
class CharacterBase::Riposte : public Shared {
 public:
  Riposte(CharacterBase& attacker, CharacterBase& victim, bool lethal, float stabHealthShare, PairedAttack pair)
      : _attacker(&attacker),
        _victim(&victim),
        _pair(std::move(pair)),
        _stabHealthShare(stabHealthShare),
        _lethal(lethal) {
    if (IsUninterruptible()) return;
    _incoming = Make<IncomingRiposte>();
    _incoming->Attacker = &attacker;
  }

  Task<> Run() {
    const Embrace embrace(*_attacker, *_victim);
    Finally cleanUp{[this] { CleanUp(); }};
    const auto attack = StartAttacker();
    if (!attack->EntranceSuccess()) co_return;
    const auto suffering = StartVictim();
    if (!suffering->EntranceSuccess()) co_return;
    HoldVictim(*suffering);

    co_await suffering->WaitForExit();
    if (IsParried()) co_return;
    Fall();
    if (_lethal) Execute();
    if (_victim) co_await DieOrGetUp();
    if (_victim) _victim->_animator->Animator().SetInteger("unlock-blend", 1);
    LetDie();
    if (_lethal) co_await attack->WaitForExit();
  }

 private:
  bool IsUninterruptible() const { return _lethal || _pair.Uninterruptible; }
  bool IsParried() const { return _incoming && _incoming->IsParried; }
  bool DiesInDeathState() const { return !_lethal && _pair.DeathState && _victim && !_victim->_health->IsAlive(); }
  int VictimsHealth() const { return _victim->_health->Value(); }

  Ptr<ITransitionResult> StartAttacker() {
    _attacker->_animator->IgnoreSpeedScalers.Activate(_key);
    auto attack = _attacker->_animator->Play(Forced(_pair.AttackerState));
    if (!attack->EntranceSuccess()) return attack;
    _isExecuting = _lethal;
    attack->SubscribeForEvent(FinisherStage::HitEvent, this, &Riposte::OnHit);
    WatchAttacker(this, attack).Detach();
    _attacker->PetrifiedChanged.Add(this, &Riposte::OnFrozenOrPetrified);
    _attacker->FrozenChanged.Add(this, &Riposte::OnFrozenOrPetrified);
    return attack;
  }

  Ptr<ITransitionResult> StartVictim() {
    _victim->_animator->IgnoreSpeedScalers.Activate(_key);
    AnimationData data = Forced(_pair.VictimState);
    data.ExitFixedTimeOffset = VictimExitOffset;
    data.TransitionToSelf = true;
    data.Uninterruptible = IsUninterruptible();
    auto suffering = _victim->_animator->Play(data);
    if (suffering->EntranceSuccess()) return suffering;
    if (IsUninterruptible())
      _attacker->_animator->Interrupt(0);
    else
      _attacker->_animator->SetLocked(false);
    return suffering;
  }

  void HoldVictim(ITransitionResult& suffering) {
    _victim->FinisherHold.Activate(_key);
    _victim->DeathDelayer.Activate(DeathDelayKey);
    _delaysDeath = true;
    if (_victim->IsEnemy() && HasUpperBodyNone(&_victim->_animator->Animator()))
      _victim->_animator->Play({.Animation = NoneState, .CrossFade = PairedFade, .IgnoreLocked = true}, UpperBody);
    if (_incoming) _victim->RiposteIncoming.RaiseGuarded(*_incoming);
    suffering.SubscribeForEvent(FinisherStage::FallEvent, this, &Riposte::Fall);
    suffering.SubscribeForEvent("dead", this, &Riposte::OnDead);

    Transform &attacker = _attacker->Tf(), &victim = _victim->Tf();
    const Vec3 way = victim.Position() - attacker.Position(), level = Flat(way);
    auto smooth = [](const Tween& part) { return part.Ease(Ease::InOutSine); };
    Sequence(&victim)
        .Append(smooth(Tweens::Move(victim, attacker.Position() + Normalized(way) * _pair.Distance, PlacementSeconds)))
        .Join(smooth(Tweens::Turn(victim, Quat::Look(_pair.FromBehind ? level : -level), PlacementSeconds)))
        .Join(smooth(Tweens::Turn(attacker, Quat::Look(level), PlacementSeconds)))
        .In(Phase::LateUpdate);
  }

  Task<> DieOrGetUp() {
    if (_victim->_health->IsAlive()) {
      AnimationData getUp = Forced(_pair.GetupState);
      getUp.ExitFixedTimeOffset = VictimExitOffset;
      co_await _victim->_animator->Play(getUp)->WaitForEvent("unlock");
    } else if (DiesInDeathState()) {
      AnimationData death = Forced(_pair.DeathState);
      death.Uninterruptible = true;
      co_await _victim->_animator->Play(death)->WaitForExit();
    }
  }

  void CleanUp() {
    if (_incoming) _incoming->IsOver = true;
    Guarded([this] { Fall(); });
    if (_isExecuting) Guarded([this] { Execute(); });
    LetDie();
    ReleaseSpeed(_attacker);
    ReleaseSpeed(_victim);
    if (_victim) _victim->FinisherHold.TryDeactivate(_key);
    if (_attacker) {
      _attacker->PetrifiedChanged.Remove(this);
      _attacker->FrozenChanged.Remove(this);
    }
  }

  static Task<> WatchAttacker(Ptr<Riposte> run, Ptr<ITransitionResult> attack) {
    const bool finished = co_await attack->WaitForExit();
    run->ReleaseSpeed(run->_attacker);
    if (finished) co_return;
    run->CancelReceiver();
    if (run->_lethal) run->Execute();
  }

  void OnFrozenOrPetrified(CharacterBase& attacker) {
    if (!attacker.IsFrozenOrPetrified()) return;
    CancelReceiver();
    ReleaseSpeed(_attacker);
  }

  void OnHit(const AnimationEvent& event) {
    if (IsParried() || !_victim) return;
    if (_incoming) _incoming->HasStruck = true;
    SoundManager::PlaySfx("AudioEffect-parry-hit", _attacker->Tf().Position()).Detach();
    const FinisherStage stage = FinisherStage::Of(event, _hits++);
    _awaitsFall = stage.AwaitsFall();

    if (!_lethal) {
      if (_pair.Strike)
        _pair.Strike(stage);
      else
        Strike(_attacker->_riposteDamage);
    } else if (!stage.IsLast()) {
      Stab(stage);
    } else if (stage.Kicks) {  // the victim dies when it falls
      Pierce(VictimsHealth() - 1);
    } else {
      Kill();
    }
    if (_victim)
      Effects::Play(_victim->_riposteBloodSplashPrefab, {_victim->Tf().Position(), _victim->Tf().Rotation()},
                    BloodSeconds);
  }

  void Fall() {
    if (std::exchange(_awaitsFall, false)) {
      if (_lethal)
        Kill();
      else
        _pair.Finish();
    }
  }

  void OnDead() {
    Fall();
    if (_lethal)
      Execute();
    else if (!DiesInDeathState())
      LetDie();
  }

  void Strike(int damage) {
    Tags data{DamageType::Pierce, FatalAttackTag{}};
    if (_lethal) data.Add(LethalHitTag{});
    auto hit = _attacker->DealPairedHit(*_victim, damage, _pair, std::move(data));
    if (hit && _attacker && _victim) _attacker->RiposteLanded.RaiseGuarded(*_victim, *hit);
  }

  void Stab(FinisherStage stage) {
    if (_stabHealthShare > 0) Pierce(FinisherStage::StabDamage(VictimsHealth(), _stabHealthShare));
    if (stage.Index <= 0) _attacker->RiposteStabbed.RaiseGuarded(*_victim);
  }

  void Pierce(int damage) {
    if (damage > 0)
      _attacker->DealPairedHit(*_victim, damage, _pair, {DamageType::Pierce, FatalAttackTag{}, FixedDamageTag{damage}});
  }

  void Kill() {
    if (_attacker && _victim && !std::exchange(_hasKilled, true)) Strike(std::max(VictimsHealth(), 1));
  }

  void Execute() {
    LetDie();
    Kill();
  }

  void LetDie() {
    if (std::exchange(_delaysDeath, false) && _victim) _victim->DeathDelayer.TryDeactivate(DeathDelayKey);
  }

  void CancelReceiver() {
    auto animator = _victim ? _victim->_animator : nullptr;
    if (animator && animator->GetCurrentAnimation().Text().starts_with("OneHand_Base_Fatal_Hit_"))
      animator->SetLocked(false);
  }

  void ReleaseSpeed(Ref<CharacterBase> character) const {
    if (character && character->_animator) character->_animator->IgnoreSpeedScalers.TryDeactivate(_key);
  }

  const Ref<CharacterBase> _attacker, _victim;
  const PairedAttack _pair;
  const SourceKey _key{this};  // a run releases only its own FinisherHold, even if runs overlap
  const float _stabHealthShare;
  const bool _lethal;
  Ptr<IncomingRiposte> _incoming;  // null if it can't be parried
  int _hits = 0;
  bool _isExecuting = false, _awaitsFall = false, _hasKilled = false, _delaysDeath = false;
};

Task<> CharacterBase::InitiateRiposte(CharacterBase& target, bool lethal, float stabHealthShare, PairedAttack pair) {
  if (IsFrozenOrPetrified()) co_return;
  const auto run = Make<Riposte>(*this, target, lethal, stabHealthShare, std::move(pair));
  co_await run->Run();
}

Task<> CharacterBase::Parry(CharacterBase& target) {
  if (IsFrozenOrPetrified() || AreAttacksBlocked()) co_return;
  {
    const Embrace embrace(*this, target);
    const IEquipmentSlot* rightArm = target._equipment ? target._equipment->ActiveRightArmSlot() : nullptr;
    const bool struckWithRight = rightArm && rightArm->Instance().As<MeleeWeapon>();
    const auto parried = target._animator->Play(Forced(struckWithRight ? Name("ParriedRight") : Name("ParriedLeft")));
    if (!parried->EntranceSuccess()) co_return;

    _animator->Play(Forced("Parry"));
    if (_animator->Animator().LayerCount() > UpperBody) _animator->Play(Forced(NoneState), UpperBody);
    SoundManager::PlaySfx("AudioEffect-parry", Tf().Position()).Detach();
    if (!co_await parried->WaitForEvent("parried")) co_return;
  }
  if (Alive() && target.Alive()) co_await InitiateRiposte(target);
}

Ptr<DamageValidationEventArgs> CharacterBase::DealPairedHit(CharacterBase& target, int damage, const PairedAttack& pair,
                                                            Tags data) {
  if (pair.Weapon) data.Add(StrikingWeaponTag{pair.Weapon, pair.OtherWeapon});
  return target._health->TakeDamage(damage, {&Object(), &Object()}, std::move(data));
}

bool CharacterBase::HasUpperBodyNone(const ::Animator* animator) {
  return animator && animator->LayerCount() > UpperBody && animator->HasState(UpperBody, NoneState);
}
