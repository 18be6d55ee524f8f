/*
 * Strikes enemies that haven't hurt the hero a second time, for a share of the weapon's damage.
 * OnHit schedules the repeat from the damage log, starts the double and tags the repeat, and
 * ShowOwnNumber later finds its damage by that tag. GhostSide and GhostDistance serve both the
 * double and the origin of the blow, so what is seen and what strikes agree.
 */
#include "game/mechanics/powers/tyrants/conspiracy.hpp"

#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/tyrants/accomplices.hpp"

void UM_TyrantSlayers_Conspiracy::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("repeatShare", RepeatShare);
  f("repeatDelay", RepeatDelay);
  f("ghostMaterial", GhostMaterial);
  f("ghostColor", GhostColor);
  f("ghostRimColor", GhostRimColor);
  f("ghostEmission", GhostEmission);
  f("ghostDuration", GhostDuration);
  f("ghostHold", GhostHold);
  f("ghostLunge", GhostLunge);
  f("ghostLungeTime", GhostLungeTime);
  f("ghostSecondPoseAfter", GhostSecondPoseAfter);
  f("ghostGap", GhostGap);
  f("ghostMaxDistance", GhostMaxDistance);
  f("heroAtTheBack", HeroAtTheBack);
  f("maxGhosts", MaxGhosts);
  f("numberColor", NumberColor);
  f("numberSideOffset", NumberSideOffset);
  f("corpseThrow", CorpseThrow);
}

// The double stands behind the enemy unless the hero is there, and otherwise opposite the hero. A
// hero in front gives a product of 1, above -0.5, so the back is free; a hero right behind gives
// -1, and the double goes to the front. At 0.5 the back spans 60 degrees to each side.
Vec3 UM_TyrantSlayers_Conspiracy::GhostSide(const AI& enemy, Vec3 hero) const {
  constexpr float SamePlaceSquared = 1e-4f;
  const Vec3 facing = Normalized(Flat(enemy.Tf().Forward())), way = Flat(hero - enemy.Tf().Position());
  // A hero within 1 cm has no clear direction and counts as standing in front.
  const Vec3 toHero = LengthSquared(way) > SamePlaceSquared ? Normalized(way) : facing;
  const bool backIsFree = enemy.HasBack() && facing != Vec3() && Dot(facing, toHero) > -HeroAtTheBack;
  return backIsFree ? -facing : -toHero;
}

float UM_TyrantSlayers_Conspiracy::GhostDistance(const AI& enemy, Vec3 hero) const {
  const float least = enemy.ControllerRadius() + GhostGap;
  // With a radius of 0.4 and a gap of 0.5, a hero at 3 m gives 2.2 and one at 0.5 m gives 0.9. The
  // inner max keeps the upper bound from falling below the lower one for wide enemies, which
  // std::clamp requires.
  return std::clamp(Length(Flat(hero - enemy.Tf().Position())), least, std::max(least, GhostMaxDistance));
}

float UM_TyrantSlayers_Conspiracy::GhostOpacity(float age) const {
  // Full until the hold ends, then a straight fall: with 0.15 and 0.5, an age of 0.325 gives 0.5.
  // The floor of 0.01 prevents a division by zero.
  return 1 - Clamp01((age - GhostHold) / std::max(GhostDuration - GhostHold, 0.01f));
}

float UM_TyrantSlayers_Conspiracy::GhostLungeAt(float age) const {
  // Fast at first and slowing to a stop: halfway through the time, 0.25 has already reached about
  // 0.18. Afterwards it stays at the full length.
  return GhostLunge * std::sin(Pi / 2 * Clamp01(age / std::max(GhostLungeTime, 0.01f)));
}

class ConspiracyTracker : public PairWeaponTrackerOf<UM_TyrantSlayers_Conspiracy> {
 public:
  void OnFrame() override {
    RefreshMark([this](AI& enemy) { return Repeats(enemy); });
  }
  void OnLateFrame() override { _accomplices->Animate(); }  // when the enemies have been posed

 private:
  void Begin() override {
    _accomplices = std::make_unique<Accomplices>(Data(), Object());
    // Logs only damage from weapons that carry this power, since the repeat is a share of what the
    // log holds.
    _log = CreateDamageLog(
        {this, [this](const DamageTakenEventArgs& hit) { return Data().Carries(Weapon::DataOf(hit.Damager)); }});
    ListenToWeaponHits({this, &ConspiracyTracker::OnHit});
    Health::S_DamageTaken.Add(this, &ConspiracyTracker::ShowOwnNumber);
    // Destroys the doubles as soon as the tracker ends.
    OnEnd([this] { _accomplices.reset(); });
  }

  bool Repeats(AI& enemy) const { return !PairWeaponMemory::Of(Player()).Fights().HasHurtYou(&enemy); }

  void OnHit(const Weapon::HitArgs& hit, AI& enemy) {
    if (!Repeats(enemy)) return;
    FollowUpHit repeat{.Type = FollowUpHits::MainTypeOf(hit.Weapon), .IsExact = true, .IsUnblockable = true};
    repeat.Extra.Add(OwnDamageNumberTag{this});
    // Only a melee weapon gives the repeat a blow with an origin and a push.
    if (const auto blade = hit.Weapon.As<MeleeWeapon>()) repeat.Extra.Add(BlowOf(*blade, enemy));
    DealShareOfSwing(*_log, hit.Health, hit.Health, Data().RepeatShare, std::move(repeat), Data().RepeatDelay);
    _accomplices->Show(enemy);
    TrySay(&enemy, Data().PopupTextKey);
  }

  Ptr<WeaponBlow> BlowOf(MeleeWeapon& blade, const AI& enemy) const {
    const Vec3 hero = Tf().Position(), side = Data().GhostSide(enemy, hero);
    const Vec3 from = enemy.Tf().Position() + side * Data().GhostDistance(enemy, hero);
    // The push points from the double through the enemy, so a corpse flies away from the
    // accomplice, not from the hero.
    return Make<WeaponBlow>(&blade, from, WeaponBlow::Look{.CorpsePush = Data().CorpseThrow.Along(-side)});
  }

  // Shows the accomplice's damage beside that of the hero's own blow, which popped up just before.
  void ShowOwnNumber(const DamageTakenEventArgs& hit) {
    const auto* tag = hit.CustomData().Get<OwnDamageNumberTag>();
    // The source is compared too, so a number tagged by another tracker isn't shown here.
    if (hit.Damage <= 0 || !tag || tag->Source != this || !hit.Sender) return;
    const Ref<Camera> camera = Camera::Main();
    // The camera's right puts the number beside the other on the screen; without a camera, the
    // victim's own right is used.
    const Vec3 right = camera ? Normalized(Flat(camera->Tf().Right())) : hit.Sender->Tf().Right();
    const Vec3 beside = DamagePopup::NumberPointOf(*hit.Sender) + right * Data().NumberSideOffset;
    DamagePopup::Spawn(beside, hit.Damage, Data().NumberColor);
  }

  std::unique_ptr<Accomplices> _accomplices;
  std::unique_ptr<HitDamageLog> _log;
};
REGISTER_TYPE(UM_TyrantSlayers_Conspiracy);
