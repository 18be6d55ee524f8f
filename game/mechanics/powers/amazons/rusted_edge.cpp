// A power of the sagarides, a pair of axes: a shield that has caught the hero's blows often enough is knocked out of
// its bearer's hand.
#include "engine/core/random.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/clone.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/target_counter_pips.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/falling_copies.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/interactable_indicator.hpp"

namespace {
// Holds the settings and two stateless tests, ShieldOf and IsShieldHit. RustTracker keeps the
// state: OnAnyDamage counts the blows a shield has caught, KnockOut takes the shield away once the
// count is full, and ShowPips draws the count of the enemy that the hero is targeting.
class UM_AmazonSagarides_RustedEdge : public WeaponPower<class RustTracker> {
 public:
  static constexpr Name TooltipKey = "sagarides-rusted-edge", PopupTextKey = "sagarides-rusted-edge-popup";

  // With 3, the first two blows are remembered as 1 and 2, and the third takes the shield. At 1 or
  // less, the first blow is enough.
  int HitsToKnockOut = 3;
  float CopyLifetime = 20, BossCopyLifetime = 10;  // of fallen copies, which the hero can't loot
  FallingCopyThrow Toss, LootToss{.OutSpeed = 1.5f, .UpSpeed = 2, .Spin = 6};
  float LootReach = 1.2f;     // metres from the enemy at which a lootable shield is expected to land
  float GroundSearch = 0.5f;  // metres from that point within which there must be ground
  float RecoilTime = 0.55f;
  AssetRef<AudioEffect> KnockOutSfx;
  Ptr<Template> PipsTemplate;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, HitsToKnockOut)}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("hitsToKnockOut", HitsToKnockOut);
    f("copyLifetime", CopyLifetime);
    f("bossCopyLifetime", BossCopyLifetime);
    f("throw", Toss);
    f("lootThrow", LootToss);
    f("lootReach", LootReach);
    f("groundSearch", GroundSearch);
    f("recoilTime", RecoilTime);
    f("knockOutSfx", KnockOutSfx);
    f("pipsTemplate", PipsTemplate);
  }

  // Gives null for no enemy, a dead one, one without equipment and one that isn't shielded, so
  // callers can pass whatever they have found.
  static Ref<Shield> ShieldOf(Ref<AI> enemy) {
    const Ref<NpcEquipment> worn = enemy && enemy->Health()->IsAlive() ? enemy->Equipment() : nullptr;
    return worn && worn->IsShielded() ? worn->LeftArm().Model<Shield>() : nullptr;
  }
  // ValidationArgs has to be tested first, since it is dereferenced for CountsAsHit.
  static bool IsShieldHit(const DamageTakenEventArgs& hit) {
    return hit.ValidationArgs && hit.CustomData().Has<AttackBlockedWithShieldTag>() &&
           FollowUpHits::CountsAsHit(*hit.ValidationArgs);
  }
};

class RustTracker : public PairWeaponTrackerOf<UM_AmazonSagarides_RustedEdge> {
 public:
  void OnLateFrame() override { ShowPips(false); }

 private:
  // S_DamageTaken is a single static event, so OnAnyDamage has to pick out its own hits by their
  // owner. Without a template, _pips stays null and blows are counted without being shown.
  void Begin() override {
    ::Health::S_DamageTaken.Add(this, &RustTracker::OnAnyDamage);
    if (!Data().PipsTemplate) return;
    SceneObject& pips = Clone(Data().PipsTemplate->Root(), Place::Under(Tf()));
    _pips = pips.Find<TargetCounterPips>();
    Own(pips);
  }

  // Blows of all the hero's weapons count. A blow causes a hit for each kind of damage, but counts once.
  void OnAnyDamage(const DamageTakenEventArgs& hit) {
    if (hit.Owner != &Object() || !Data().IsShieldHit(hit) || !IsInHand()) return;
    const Ref<AI> enemy = EnemyClass::TryGetEnemy(&hit.Sender->Object());
    const Ref<Weapon> weapon = Weapon::Striking(hit);
    // The key joins enemy and weapon: the two axes count separately on one enemy, and one axe can
    // count on several enemies.
    if (!weapon || !Data().ShieldOf(enemy) || _counted.Contains({enemy, weapon})) return;
    _counted.Remember({enemy, weapon}, true);

    const int count = HitsOn(enemy) + 1;
    const bool holds = count < Data().HitsToKnockOut;
    if (holds) {
      _hits.Remember(enemy, count);
    } else {
      // Forgotten before the knock-out, so that an enemy who is later found with a shield starts
      // again from zero.
      _hits.Forget(enemy);
      KnockOut(*enemy);
    }
    ShowPips(holds);
  }
  int HitsOn(Ref<AI> enemy) const {
    const int* count = _hits.Recall(enemy);
    return count ? *count : 0;
  }

  // Needs an enemy for whom ShieldOf gives a shield, as OnAnyDamage has checked; neither the
  // equipment nor the shield is tested again here.
  void KnockOut(AI& enemy) {
    constexpr Name Reel = "OneHand_Base_Shield_Block_Hit_4";
    NpcEquipment& worn = *enemy.Equipment();
    const Ref<Shield> shield = Data().ShieldOf(&enemy);
    MinotaurMechanicFx::PlaySfx(Data().KnockOutSfx, enemy.Tf().Position());
    TrySay(&enemy, Data().PopupTextKey);
    // An enemy already reeling in this animation isn't made to start it again.
    if (enemy.Animator()->GetCurrentAnimation() != Reel) EnemyReactions::Recoil(&enemy, Reel, Data().RecoilTime);

    // Subtracting the enemy's right adds one metre towards its left, where the shield is. An enemy
    // 3 m away along Z whose right is (-1, 0, 0) gives (1, 0, 3). The farther the enemy, the less
    // the sideways part weighs.
    const Vec3 outward = enemy.Tf().Position() - Tf().Position() - enemy.Tf().Right();  // away, and to its shield side
    // A boss drops a copy while the real shield is kept for its death. Other enemies drop the real
    // one if it is loot, and otherwise a copy, which is made from the model before the slot is
    // emptied.
    if (EnemyClass::IsBoss(&enemy)) {
      FallingCopies::Drop(shield, Data().BossCopyLifetime, Data().Toss, outward);
      worn.KeepForDeath(worn.LeftArm());
    } else if (worn.DropsLoot() && NpcEquipment::HasLoot(worn.LeftArm())) {
      DropLoot(enemy, shield->Tf().Position(), outward).Detach();
    } else {
      FallingCopies::Drop(shield, Data().CopyLifetime, Data().Toss, outward);
      worn.LeftArm().Equip(nullptr);
    }
  }

  // The shield flies only if it lands where the hero can fetch it. Otherwise it drops at the enemy's feet.
  Task<> DropLoot(AI& enemy, Vec3 shield, Vec3 outward) {
    constexpr float Least = 1e-4f, AtItsSide = 0.5f;
    const Vec3 feet = enemy.Tf().Position();
    // An outward vector that is almost vertical has no usable level direction, and normalizing it
    // would divide by nearly zero; the enemy's forward replaces it.
    const Vec3 out = LengthSquared(Flat(outward)) > Least ? Normalized(Flat(outward)) : enemy.Tf().Forward();
    const bool flies = LandsOnGround(enemy, feet + out * Data().LootReach);
    // Spin and velocity are worked out before the wait. After it, neither the enemy nor the
    // power's settings are read, so changes to them in the meantime don't matter.
    const float spin = Data().LootToss.Spin;
    const Vec3 velocity = flies ? FallingCopies::VelocityOf(Data().LootToss, out) : Vec3::Zero;

    NpcEquipment& worn = *enemy.Equipment();
    // A flying shield starts from where it was worn, one that doesn't fly from half a metre above
    // the feet. The latter gets no velocity but still spins.
    const Ref<InteractablePickUp> dropped =
        co_await worn.DropNow(worn.LeftArm(), flies ? shield : feet + Vec3::Up * AtItsSide);
    const Ref<RigidBody> body = dropped ? dropped->Find<RigidBody>() : nullptr;
    if (!body) co_return;
    // Has to come before the velocities, as a kinematic body isn't moved by them.
    body->SetKinematic(false);
    body->SetVelocity(velocity);
    body->SetAngularVelocity(Random::OnSphere() * spin);
  }
  // Looks for navigable ground within GroundSearch of the landing point, then tests the point
  // found, not the one asked for: it must be level with the enemy's feet and in sight of them, so
  // the shield doesn't end on a ledge or behind a wall.
  bool LandsOnGround(const AI& enemy, Vec3 landing) const {
    const Vec3 feet = enemy.Tf().Position();
    const auto ground = Nav::Nearest(landing, Data().GroundSearch);
    return ground && MasteryTargeting::IsLevel(feet, *ground) &&
           MasteryTargeting::HasLineOfSight(feet, *ground, Player().Attacker().EnvironmentLayers(), &enemy.Tf(),
                                            nullptr);
  }

  // Called with true when a blow has been counted and with false in every late frame, which
  // follows changes of target and hides the pips once the count is zero.
  void ShowPips(bool flashes) {
    if (!_pips) return;
    const PlayerTargetFinder& finder = Player().TargetFinder();
    const Ref<::Health> target = finder.CurrentTarget();
    const Ref<AI> enemy = target ? target->FindAbove<AI>() : nullptr;
    const int count = Data().ShieldOf(enemy) && IsInHand() ? HitsOn(enemy) : 0;
    const Ref<InteractableIndicator> ring = count > 0 ? finder.CurrentIndicator() : nullptr;
    // Skips the redraw while ring and count are unchanged. A flash passes regardless, since it has
    // to be drawn even then.
    if (!flashes && ring == _shownOver && count == _shownCount) return;
    if (ring) {
      // Pips from this index up to the count are the new ones. Without a flash it equals the
      // count, which leaves none to flash.
      const int from = flashes ? TargetCounterPips::NewPipsFrom(ring == _shownOver, _shownCount, count) : count;
      _pips->Set(ring->Tf(), count, Data().HitsToKnockOut, from, count);
    } else {
      _pips->Hide();
    }
    _shownOver = ring;
    _shownCount = count;
  }

  PerEnemyMemory<int> _hits{this};
  SwingGuard<bool, std::pair<Ref<AI>, Ref<Weapon>>> _counted;
  Ref<TargetCounterPips> _pips;
  Ref<InteractableIndicator> _shownOver;
  int _shownCount = 0;
};
}  // namespace
REGISTER_TYPE(UM_AmazonSagarides_RustedEdge);
