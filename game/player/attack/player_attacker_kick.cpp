// The kick: a short lunge that hurts little, breaks guards and sends loose things flying.
#include "engine/physics/character_controller.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/deadly_edge.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
constexpr Name KickState = "Armed-Attack-Kick-L1";
constexpr float LungeSpeed = 8, LungeSeconds = 0.2f;
constexpr float PushImpulse = 250;
constexpr float LeastPrice = 10, PriceShareOfPool = 0.1f;
}  // namespace

// Lives as long as the kick's state.
class PlayerAttacker::RunningKick : public Shared {
 public:
  RunningKick(PlayerAttacker& attacker, int price, bool isExhausted)
      : _attacker(&attacker), _price(price), _isExhausted(isExhausted) {}

  static Task<> Follow(Ptr<RunningKick> kick, Ptr<ITransitionResult> transition) {
    transition->SubscribeForEvent("dash", kick.Get(), &RunningKick::Lunge);
    transition->SubscribeForEvent("Hit", kick.Get(), &RunningKick::Strike);
    co_await transition->WaitForExit();
  }

 private:
  Task<> Lunge() {
    const Ref<Player> hero = _attacker->_player;
    const float speed = LungeSpeed * (_isExhausted ? hero->Exhaustion().KickDashScale() : 1);
    for (float left = LungeSeconds; left > 0 && !_hasStruck && hero;) {
      const float step = std::min(float(Time::Delta()), left);
      left -= step;
      const Vec3 way = hero->Tf().Forward() * (speed * step);
      if (!LeadsToDeath(hero->Mover(), way)) hero->Mover().Mover().Move(way);
      co_await Wait::NextFrame(this);
    }
  }

  void Strike() {
    PlayerAttacker& attacker = *_attacker;
    _hasStruck = true;
    attacker.Spend(_price, _isExhausted);
    attacker._kickHitTargets.clear();

    const auto tag = Make<KickAttackTag>(attacker.Tf().Forward());
    auto land = [&](MeleeAttacker::Colliders found) {
      const bool hasHit = attacker.DealKickDamage(found, *tag);
      if (hasHit) SoundManager::PlaySfx2D(attacker._kickImpactSfx).Detach();
      PushLooseBodies(found, tag->Forward);
      return hasHit;
    };
    const LayerMask reached = attacker._targetLayers | Layers::Mask({"draggable"});  // which blades don't hit
    attacker._kickAttacker->HitColliders({.HitDelegate = land, .TargetLayers = reached, .CustomData = tag});
    attacker.KickSwung.RaiseLogged(*tag);
  }

  static void PushLooseBodies(MeleeAttacker::Colliders colliders, Vec3 direction) {
    std::vector<Ref<RigidBody>> pushed;
    for (Ref<Collider> collider : colliders)
      if (auto body = collider ? collider->Body() : nullptr; body && !body->IsKinematic() && AddUnique(pushed, body))
        body->AddForce(direction * PushImpulse, ForceMode::Impulse);
  }

  const Ref<PlayerAttacker> _attacker;
  const int _price;
  const bool _isExhausted;
  bool _hasStruck = false;
};

void PlayerAttacker::Kick() {
  if (!MasteryTargeting::CanAct(*_player) || !_player->Mover().IsEffectivelyGrounded()) return;
  PlayerExhaustion& exhaustion = _player->Exhaustion();
  const int price = KickStaminaPrice();
  const bool isExhausted = exhaustion.IsExhaustedFor(price), isLastHit = exhaustion.IsLastUseFor(price);

  const auto transition =
      Animator().Play({.Animation = KickState, .LockLayer = true, .CrossFade = CrossFade, .IgnoreLocked = true});
  if (!transition->EntranceSuccess()) return;
  BeginBlow(transition);
  if (isExhausted) {
    exhaustion.Exhaust();
    exhaustion.PlayKick(*transition);
  } else if (isLastHit) {
    exhaustion.PlayLastHit(*transition);
  }
  FaceTargetOrPointer();
  RunningKick::Follow(Make<RunningKick>(*this, price, isExhausted), transition).Detach();

  if (!isExhausted) SoundManager::PlaySfx2D(_kickVoiceSfx).Detach();
  for (const IEquipmentSlot* slot : _player->Equipment().ArmourSlots())
    if (auto armour = slot->Data().As<ArmourData>())
      SoundManager::PlaySfx(armour->AdditionalRollSound(), Tf().Position()).Detach();
}

int PlayerAttacker::KickStaminaPrice() const {
  const float price = std::max(LeastPrice, PriceShareOfPool * float(_player->Stamina().MaxValue()));
  return CeilToInt(_player->Stats().StaminaPrice(StaminaAction::Kick, price));
}

bool PlayerAttacker::DealKickDamage(std::span<const Ref<Collider>> colliders, KickAttackTag& kick) {
  auto report = [&](const DamageTakenEventArgs& hit) {
    if (hit.Owner.Get() == &Object() && hit.CustomData().Get<KickAttackTag>() == &kick &&
        AddUnique(_kickHitTargets, hit.Sender))
      KickLanded.RaiseLogged({hit, &kick});
  };
  const Subscription watch = KickLanded.IsEmpty() ? nullptr : Health::S_DamageTaken.Subscribe(this, report);
  return _kickAttacker->DefaultHitDelegate(colliders);
}
