/*
 * Turns a heavy attack from behind into a stab in the back. TryBackstab() picks a target, then
 * Backstab() takes one of two paths. PlayPair() replaces the attack with an animation shared by
 * hero and victim, whose stages call Strike() and, for a kill, Finish(). Otherwise the swing is
 * strengthened and remembered in _strike until OnAttackPlayed() hands it to FollowSwing(). A Stab
 * carries victim, weapon and hush along either path, and both end the hush when they are done.
 * Separately, OnLateFrame() keeps a glow on the enemy that the next attack could take.
 */
#include "game/masteries/moves/finishers/player_backstab.hpp"

#include "game/animation/character_animator.hpp"
#include "game/animation/mirrored_state.hpp"
#include "game/combat/character/character_body.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/finishers/precise_blow.hpp"
#include "game/masteries/moves/stealth/player_silent_kill.hpp"
#include "game/masteries/moves/wounds/blood_spurt.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerBackstab);

void PlayerBackstab::OnFirstFrame() {
  _player->Attacker().HeavyActions().Moves(HeavyMove::Backstab).Set(this, &PlayerBackstab::TryBackstab);
  _player->Attacker().AttackPlayed.Add(this, &PlayerBackstab::OnAttackPlayed);
}

// Whom he can stab, and with what.

bool PlayerBackstab::CanStabInTheBack(Ref<const CharacterBase> target) {
  if (!target || !target->HasBack() || !target->CanBeBackstabbed()) return false;
  // Only an AI can be a boss, so a character that isn't an AI passes once the checks above have
  // let it through.
  const auto enemy = target.As<const AI>();
  return !enemy || !enemy->IsBoss();
}

// CanStabInTheBack() rejects a null target, so it has to stay ahead of the calls on `target`. An
// enemy already in its "fatal-hit" animation is refused too.
bool PlayerBackstab::CanStab(Ref<const AI> target) const {
  return MasteryTargeting::IsEnemy(target) && CanStabInTheBack(target) && !target->IsKnockedDown() &&
         target->Animator() && target->Animator()->IsNot("fatal-hit");
}

bool PlayerBackstab::IsBehind(Vec3 target, Vec3 targetFacing, Vec3 attacker, float coneDegrees, float reach) {
  const Vec3 offset = Flat(attacker - target), facing = Flat(targetFacing);
  const float distanceSquared = LengthSquared(offset);
  // Within a centimetre of the target's position the offset has no usable direction, so this
  // counts as not behind. Comparing squares avoids a square root: with a reach of 2, the squared
  // distance may be at most 4.
  if (distanceSquared <= 0.0001f || distanceSquared > reach * reach) return false;
  // The angle is measured from straight behind to either side, hence the half: a cone of 90
  // degrees accepts an attacker up to 45 degrees off the line of the back.
  return Angle(-facing, offset) <= coneDegrees * 0.5f;
}

// The reach counts from the edge of the target's body, not its centre: with a radius of 0.5 and a
// reach of 1.5, the hero may stand 2 away. Height is ignored by the cone test, so whether he can
// get at the target is asked separately.
bool PlayerBackstab::IsBehind(const AI& target, float coneDegrees, float reach) const {
  return IsBehind(target.Tf().Position(), target.Tf().Forward(), Tf().Position(), coneDegrees,
                  target.ControllerRadius() + reach) &&
         MasteryTargeting::IsReachable(*_player, target);
}

bool PlayerBackstab::CanStabWith(Ref<const Weapon> weapon, bool isUnarmed) {
  return !isUnarmed && weapon.As<const MeleeWeapon>() && IsStabbingWeapon(weapon->Data());
}

Name PlayerBackstab::BackstabStateOf(Name state, WeaponData::Hand hand, bool stabsAlone) {
  return MirroredState::Of(state, hand == WeaponData::Hand::Left && stabsAlone);
}

// With SilentKill, but without Backstab, the hero can stab at the lowest level, but only victims of a silent kill.
int PlayerBackstab::LevelOf(const RogueMasteryData& rogue) {
  const int learned = IsLearned(rogue.Backstab) ? rogue.Backstab->CurrentLevel() : 0;
  // A level above 0 guarantees that rogue.Backstab exists. TryBackstab(), StabbableBehind() and
  // GlowTarget() dereference it on the strength of that.
  return rogue.Backstab ? RogueMastery_SilentKill::BackstabLevel(learned, IsLearned(rogue.SilentKill)) : 0;
}

// Needs a level of at least 1. The locked enemy goes first, and the nearest one in front is
// searched for only if the locked one can't be stabbed at all. A locked enemy that could be
// stabbed but shows his face yields null: the stab doesn't jump to somebody else.
Ref<AI> PlayerBackstab::StabbableBehind(const RogueMasteryData& rogue, int level) const {
  const float reach = rogue.Backstab->ReachAt(level);
  Ref<AI> candidate = MasteryTargeting::LockedEnemy(*_player);
  if (!CanStab(candidate))
    candidate = MasteryTargeting::NearestInFront(*_player, _frontDot, [&](AI& enemy) {
      return CanStab(&enemy) && MasteryTargeting::InBodyReach(*_player, enemy, reach);
    });
  if (!candidate || !IsBehind(*candidate, rogue.Backstab->ConeAngleAt(level), reach)) return nullptr;
  // Without Backstab itself, the level comes from SilentKill alone, so only a victim that the
  // silent kill takes will do.
  return IsLearned(rogue.Backstab) || _silentKill->Takes(candidate) ? candidate : nullptr;
}

bool PlayerBackstab::TryBackstab(PlayerAttackStart& start) {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  const int level = rogue ? LevelOf(*rogue) : 0;
  const Ref<AI> target = level > 0 ? StabbableBehind(*rogue, level) : nullptr;
  return target && Backstab(start, *target, *rogue->Backstab, level);
}

// The target may come from another move that hasn't made the checks of StabbableBehind(), so kind
// of target and weapon are tested here again. Nothing has been changed yet when this returns
// false, and the caller can go on with its ordinary attack.
bool PlayerBackstab::Backstab(PlayerAttackStart& start, AI& target, const RogueMastery_Backstab& node, int level) {
  if (!CanStabInTheBack(&target) || !CanStabWith(start.Weapon, _player->Attacker().IsUnarmed(start.Weapon)))
    return false;
  Stab stab{.Victim = &target, .Weapon = start.Weapon.As<MeleeWeapon>(), .IsSureKill = _silentKill->Takes(&target)};
  if (stab.IsSureKill && PlayerSilentKill::Hushes(stab.Weapon->Data())) stab.Hush = _silentKill->Hush(&target);
  _execution->Finishing.RaiseGuarded(target, start);

  // The paired animation takes the place of the swing, so the swing is cancelled and its damage
  // scale moves into the Stab. With a scale of 1.5 and a node scale of 2, the stab strikes at 3.
  if (PairedVictimOf(target, node.ReachAt(level))) {
    start.Cancel();
    stab.DamageScale = start.DamageScale * node.DamageScaleAt(level);
    PlayPair(std::move(stab), start.Hand).Detach();
    return true;
  }
  // Here the swing itself carries the scale and the tags; the Stab is kept only for what
  // FollowSwing() does about the hit.
  start.DamageScale *= node.OtherEnemiesDamageScaleAt(level);
  start.HitData.Add(BackstabHitTag{});
  if (stab.IsSureKill) PlayerSilentKill::Mark(start, target, stab.IsQuiet());
  // An earlier strengthened swing may still be waiting here. Its hush must end before the record
  // is overwritten, or that victim would be left silent.
  _strikeStab.EndHush();
  _strike = &start;
  _strikeStab = std::move(stab);
  return true;
}

// The stab that hero and victim play together.

Ref<CharacterBase> PlayerBackstab::PairedVictimOf(const AI& target, float reach) const {
  const auto victim = _execution->VictimOf(target.Health(), target.ControllerRadius() + reach);
  if (!victim) return nullptr;
  // Both states must exist on layer 0. A victim that lacks either one gets the strengthened swing
  // instead.
  const Animator& animator = victim->Animator()->Animator();
  return animator.HasState(0, _victimState) && animator.HasState(0, _getupState) ? victim : nullptr;
}

Task<> PlayerBackstab::PlayPair(Stab stab, WeaponData::Hand hand) {
  const Finally done{[&] { stab.EndHush(); }};
  // Whether the stab kills is settled before the first blow, because the blows themselves lower
  // the health. An estimate of 40 against 35 health kills, against 41 it doesn't. PairOf() copies
  // the Stab into its callbacks, so Kills has to be set before that call.
  const int health = stab.Victim->Health()->Value();
  stab.Kills = stab.IsSureKill || stab.Weapon->EstimateDamageTo(stab.Victim, WeaponData::AttackType::Heavy,
                                                                stab.DamageScale, {BackstabHitTag{}}) >= health;
  co_await _execution->PlayPair(*stab.Victim, PairOf(stab, hand));
}

PairedAttack PlayerBackstab::PairOf(const Stab& stab, WeaponData::Hand hand) {
  const bool stabsAlone = stab.Weapon->Data()->IsShield() || !_execution->OtherHandOf(stab.Weapon);
  PairedAttack pair{.AttackerState = BackstabStateOf(_execution->FinisherOf(stab.Weapon).Backstab, hand, stabsAlone),
                    .VictimState = _victimState,
                    .GetupState = _getupState,
                    .Distance = _pairDistance,
                    .FromBehind = true,
                    .Uninterruptible = true,
                    .Weapon = stab.Weapon,
                    .Strike = {this, [this, stab](FinisherStage stage) { Strike(stab, stage); }}};
  if (stab.IsSureKill) pair.DeathState = _silentKill->DeathStateOf(stab.Victim);
  // Finish() is attached only to a killing stab; any other victim survives the pair or dies of the
  // blows themselves.
  if (stab.Kills) pair.Finish = {this, [this, stab] { Finish(stab); }};
  return pair;
}

void PlayerBackstab::Strike(const Stab& stab, FinisherStage stage) const {
  const Finally done{[&] {
    // After the last blow the victim may make noise again, unless that blow is a kick in a killing
    // stab: then he is still alive, and Finish() ends the hush after his death.
    if (stage.IsLast() && !(stab.Kills && stage.Kicks)) stab.EndHush();
  }};
  if (!stab.Victim || !stab.Victim->Health()->IsAlive() || !stab.Weapon) return;
  // The blow can destroy the victim, so his health is fetched first and checked again before it is
  // read below.
  const Ref<Health> health = stab.Victim->Health();
  PreciseBlow::Strike(*stab.Weapon, *stab.Victim, stab.DamageScale,
                      StageHitData(health, stab.IsSureKill, stab.IsQuiet(), stab.Kills, stage, _stabShare));
  if (stab.IsSureKill && health && !health->IsAlive()) _silentKill->Announce(stab.Victim, stab.IsQuiet());
}

// Strike() calls this anew for each blow with the victim's health at that moment, so a killing
// stab reckons from what earlier blows have left. A stab that doesn't kill splits its damage into
// shares instead, and only its last blow may take the victim's life.
Tags PlayerBackstab::StageHitData(Ref<HealthBase> victim, bool isSureKill, bool isQuiet, bool kills,
                                  FinisherStage stage, float stabShare) {
  // Only a last blow without a kick carries the silent kill's own data. When a kick comes last,
  // even a sure kill uses the staged tags below, and the death is left to Finish().
  if (isSureKill && stage.IsLast() && !stage.Kicks) return PlayerSilentKill::HitData(victim, isQuiet);
  Tags data{BackstabHitTag{}};
  if (isQuiet) data.Add(QuietHitTag{});
  if (kills)
    data.Add(FinisherStageTag{.HealthLeft = stage.HealthLeft(victim ? victim->Value() : 0, stabShare),
                              .HidesNumber = isSureKill});
  else
    data.Add(FinisherStageTag{.Share = stage.ShareOfStrike(stabShare), .SparesLife = !stage.IsLast()});
  return data;
}

// Kills a victim whom the last blow, a kick, has left barely alive: he dies of the fall.
void PlayerBackstab::Finish(const Stab& stab) const {
  const Finally done{[&] { stab.EndHush(); }};
  const Ref<Health> health = stab.Victim ? stab.Victim->Health() : nullptr;
  // If an earlier blow or something else has already killed him, there is nothing left to take.
  if (!health || !health->IsAlive() || !stab.Weapon) return;

  const std::vector<DamagePair> damages = stab.Weapon->ModifiedDamages();
  // The death counts as the weapon's first physical damage type, or as Pierce if the weapon has
  // none.
  const auto physical =
      std::ranges::find_if(damages, [](const DamagePair& pair) { return pair.Type.Is(DamageType::Physical); });
  Tags data{physical == damages.end() ? DamageType::Pierce : physical->Type, FatalAttackTag{}, BackstabHitTag{}};
  if (stab.IsQuiet()) data.Add(QuietHitTag{});
  if (stab.IsSureKill)
    data.Add(LethalForTag{health});
  else
    data.Add(FinisherStageTag{.HealthLeft = 0});
  // Exactly the remaining health is dealt, and the same number goes into FixedDamageTag: a victim
  // left with 1 health takes 1 damage.
  const int rest = health->Value();
  data.Add(FixedDamageTag{rest});
  health->TakeDamage(rest, stab.Weapon, std::move(data));
  if (stab.IsSureKill && health && !health->IsAlive()) _silentKill->Announce(stab.Victim, stab.IsQuiet());
}

// The ordinary swing with more damage.

void PlayerBackstab::OnAttackPlayed(PlayerAttackStart& start) {
  // Both fields are emptied before anything else, so a strengthened swing is used up by the next
  // attack that plays, whether or not it is the same one. Without a pending swing, `strike` is
  // null and the empty Stab has no hush to end.
  const auto strike = std::exchange(_strike, nullptr);
  const Stab stab = std::exchange(_strikeStab, {});
  if (strike.Get() == &start)
    FollowSwing(stab, start.Transition).Detach();
  else
    stab.EndHush();  // that swing never began
}

// The extra damage is already in the swing. This only watches for the hit, to show blood and
// announce a silent kill, and keeps the victim hushed until the swing's animation exits.
Task<> PlayerBackstab::FollowSwing(Stab stab, Ptr<ITransitionResult> swing) {
  const Finally done{[&] { stab.EndHush(); }};
  if (!stab.Weapon || !stab.Victim) co_return;
  bool hasLanded = false;
  const auto listening = stab.Weapon->Hits.Subscribe(this, [&](const Weapon::HitArgs& hit) {
    // Only the first damaging hit on the chosen victim counts. Other enemies caught by the same
    // swing, and further hits on him, are passed over.
    if (hasLanded || !hit.Damaged || !stab.Victim || hit.Health != stab.Victim->Health()) return;
    hasLanded = true;
    if (stab.Victim->Body().BloodOnBackstab)
      BloodSpurt::Play(_bloodSpurt, *stab.Victim, hit.HitPoint.Point, -hit.HitPoint.Normal, _bloodSpurtLifetime);
    if (stab.IsSureKill && !hit.Health->IsAlive()) _silentKill->Announce(stab.Victim, stab.IsQuiet());
  });
  co_await swing->WaitForExit();
}

// The enemy that the hero could stab next, or kill silently with his next shot, glows.

void PlayerBackstab::OnLateFrame() {
  constexpr double RefreshInterval = 0.1;
  // Searching for a target ten times a second is enough for a glow. The unscaled clock keeps that
  // rate when game time is slowed or paused.
  if (Time::Now(Clock::Unscaled) < _glowRefreshAt) return;
  _glowRefreshAt = Time::Now(Clock::Unscaled) + RefreshInterval;
  _execution->Glow(*this, GlowTarget());
}

Ref<AI> PlayerBackstab::GlowTarget() const {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  const int level = rogue ? LevelOf(*rogue) : 0;
  // The level test comes first because `rogue` may be null, which gives level 0. It also covers
  // the ranged case below: without a level, no shot target glows either.
  if (level < 1 || _execution->IsExecuting() || _player->Exhaustion().IsExhausted()) return nullptr;
  const Ref<Weapon> weapon = _player->Attacker().NextWeapon();
  if (weapon && weapon->Data() && weapon->Data()->IsRanged()) return _silentKill->ShotTarget();
  return CanStabWith(weapon, _player->Attacker().IsUnarmed(weapon)) ? StabbableBehind(*rogue, level) : nullptr;
}

// Takes the glow away, since OnLateFrame() no longer refreshes it. The execution component may
// already be gone.
void PlayerBackstab::OnDisabled() {
  if (_execution) _execution->Glow(*this, nullptr);
}

void PlayerBackstab::AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const {
  if (!grip.Learned.RogueFinisher) return;
  // The names must match those that PairOf() plays, so both go through BackstabStateOf(). Checking
  // the right hand is enough, as `stabsAlone` matters only for a weapon in the left: a left dagger
  // with an empty right hand gets the mirrored state.
  for (const auto& held : grip.Striking)
    if (IsStabbingWeapon(held.Weapon))
      states.push_back(BackstabStateOf(_execution->FinisherWith(held.Weapon.Get()).Backstab, held.Hand,
                                       held.Weapon->IsShield() || !grip.Hands.Right));
}

void PlayerBackstab::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("execution", _execution, Fill::Self);
  f("silentKill", _silentKill, Fill::Self);
  f("frontDot", _frontDot);
  f("victimState", _victimState);
  f("getupState", _getupState);
  f("pairDistance", _pairDistance);
  f("stabShare", _stabShare);
  f("bloodSpurt", _bloodSpurt);
  f("bloodSpurtLifetime", _bloodSpurtLifetime);
}
