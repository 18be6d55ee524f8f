// Commands to check that the hero's buttons always work: that nothing from a fight still holds him after he has rested,
// and that a mere step doesn't interrupt a move before it had any effect.
#include "game/animation/character_animator.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/core/pause_stack.hpp"
#include "game/core/type_name.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/player_skill_base.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

namespace {
std::string KindOf(const Component& component) { return BareTypeName(typeid(component)); }

// Tries the cheap answers first: the key's own text, then whether its object is gone. Only then
// does it compare the key with that of each component found, inactive ones included, and
// "somebody" remains if none matches.
std::string NameOf(SourceKey key) {
  if (!key.Text().empty()) return std::string(key.Text());
  if (key.IsDeadObject()) return "one who is gone";
  for (auto component : Scenes::FindAll<Component>(true))
    if (SourceKey(component) == key) return fmt::format("{} of {}", KindOf(*component), component->Object().Name);
  return "somebody";
}

// Collects the effects that are active at the moment. Some come with the name of the object or code that has set them.
class HoldList {
 public:
  void Add(std::string what) { _all.push_back(std::move(what)); }
  void Add(std::string_view what, const ActivationStack& stack) {
    for (const SourceKey activator : stack.Activators()) Add(fmt::format("{} by {}", what, NameOf(activator)));
    // The state can be higher than the number of known activators: 3 with two activators gives two
    // lines with names and one without, however large the rest is.
    if (stack.StackState() > int(stack.Activators().size())) Add(fmt::format("{} by one without a name", what));
  }
  void Add(std::string_view what, const ExtraValuesCollection& factors) {
    for (const auto& [key, factor] : factors.Values())
      if (factor != 1) Add(fmt::format("{} x{:.3g} by {}", what, factor, NameOf(key)));
  }
  // Sorted, so the order doesn't depend on when each hold was added. The list is moved out, so
  // call this last.
  std::vector<std::string> Take() {
    std::ranges::sort(_all);
    return std::move(_all);
  }

 private:
  std::vector<std::string> _all;
};

void AddAnimation(HoldList& holds, CharacterAnimator& animator) {
  for (int layer = 0; layer < animator.Animator().LayerCount(); ++layer)
    if (animator.IsLocked(layer))
      holds.Add(fmt::format("layer {} locked in {}", layer, animator.GetCurrentAnimation(layer).Text()));
  // An integer parameter above 0 counts as a flag that is set; parameters of other kinds aren't
  // listed.
  for (const ParameterInfo& parameter : animator.Animator().Parameters())
    if (parameter.Kind == ParameterKind::Integer && parameter.Value > 0)
      holds.Add(fmt::format("flag {}", parameter.Id.Text()));
  holds.Add("animation", animator.SpeedScaler);
  holds.Add("unscaled animation", animator.IgnoreSpeedScalers);
}

void AddMovement(HoldList& holds, const PlayerMover& mover) {
  holds.Add("no sprint", mover.SprintDisabler);
  holds.Add("heavy rolls", mover.HeavyRollOnlyActivator);
  holds.Add("heavy lean", mover.HeavyInertiaActivator);
  holds.Add("no controller", mover.MoverDisabler);
  holds.Add("no movement", mover.MovementDeactivator);
  holds.Add("no turning", mover.RotationDeactivator);
  holds.Add("pulling", mover.Pulling);
  holds.Add("carrying", mover.Carrying);
  holds.Add("speed", mover.MaxSpeedScaler);
  holds.Add("root motion", mover.RootMotionScaler);
}

void AddWeapons(HoldList& holds, const PlayerEquipment& equipment) {
  for (const PlayerEquipmentSlot* slot : equipment.HeroWeaponSlots()) {
    holds.Add(slot->Name + " stowed", slot->Deactivator);
    holds.Add(slot->Name + " hidden", slot->Hider);
  }
}

std::vector<std::string> ListHolds() {
  Player& hero = RemoteHero::RequireHero();
  HoldList holds;
  AddAnimation(holds, *hero.Animator());
  AddMovement(holds, hero.Mover());
  AddWeapons(holds, hero.Equipment());
  holds.Add("invulnerable", hero.Invulnerability);
  holds.Add("unmoved by hits", hero.OrdinaryHitImmunity);
  holds.Add("no reactions", hero.HitReactionImmunity);
  holds.Add("held by a finisher", hero.FinisherHold);
  holds.Add("death delayed", hero.DeathDelayer);
  holds.Add("damage", hero.Stats().OutgoingDamageScaler);
  holds.Add("time", PauseStack::TimeScale);
  // Added without a condition, so the answer has at least this line even if nothing holds him.
  holds.Add(fmt::format("layer {}", Layers::Name(hero.Object().Layer())));
  if (!hero.Input().Enabled() || !hero.Input().IsGameplayEnabled()) holds.Add("no input");
  for (const auto skill : hero.FindAll<PlayerSkillBase>())
    if (skill->IsRecharging()) holds.Add(KindOf(*skill) + " recharges");
  return holds.Take();
}

// Watches the hero's moves that strike or shoot. Logs an error if a mere step interrupts one before it had any effect,
// unless there is a reason (see IsExcused).
class MoveWatch : public Component {
 public:
  void OnFrame() override {
    // True only in the frame in which another hero appears: exchange returns the former one while
    // _hero already holds the new. From none to a hero this subscribes; from a hero to none it
    // doesn't, and the check below ends the frame.
    if (std::exchange(_hero, Facade::Player) != Facade::Player && _hero) {
      _move = nullptr;
      _hero->Animator()->TransitionStarted.Add(this, &MoveWatch::OnTransition);
    }
    if (!_hero) return;
    // Both flags gather over the whole move, as their cause may be over by the time the next
    // transition starts. Follow clears them.
    _isFinisher |= _hero->Find<PlayerExecution>()->IsExecuting();
    _isExcused |= IsExcused();
  }

 private:
  void OnTransition(const Ptr<ITransitionResult>& next) {
    if (next->AnimationData().Layer != 0 || !_hero) return;
    // The former move broke off if its exit is settled with a result of false. A move still
    // without a result isn't judged.
    const bool brokeOff = _move && _move->ExitSuccess().Done() && !_move->ExitSuccess().Result();
    // A next animation that locks the layer is a move of its own and no mere step, so it may
    // interrupt. IsExcused is asked again because things may have changed since the last OnFrame.
    if (brokeOff && !_tookEffect && !next->AnimationData().LockLayer && !_isExcused && !IsExcused())
      Log::Error("[Moves] {} broke off for {} before anything came of it", NameOfMove(),
                 next->AnimationData().Animation.Text());
    // Has to come last: it replaces _move and clears the flags that the check and NameOfMove read.
    Follow(next);
  }

  void Follow(const Ptr<ITransitionResult>& next) {
    // Follows only an animation that locks the layer and whose clip contains an effect; for others
    // _move becomes null, so their end is never an error.
    _move = next->AnimationData().LockLayer && HasEffect(next->AnimationData().Animation) ? next : nullptr;
    _tookEffect = _isExcused = _isFinisher = false;
    if (_move)
      _move->SubscribeForEvent(this, [this](const AnimationEvent& event) { _tookEffect |= IsEffect(event.Text); });
  }

  // The first two match by their beginning, so "hit2" counts, while "Shoot" must be the whole
  // text.
  static bool IsEffect(Name event) {
    const std::string_view text = event.Text();
    return text.starts_with("hit") || text.starts_with("Hit") || text == "Shoot";
  }
  // Looks through the clip's events in advance, before any of them has fired. It searches layer 0,
  // which is right because OnTransition refuses the others.
  bool HasEffect(Name state) const {
    const AnimatorController& controller = *_hero->Animator()->Animator().Controller();
    return std::ranges::any_of(controller.InEffect(*controller.State(0, state).Clip).Events,
                               [](const AnimationEvent& event) { return IsEffect(event.Text); });
  }

  // Gives null if no skill plays the move. Call it only while _move is set, as a skill that plays
  // nothing could otherwise match a null _move; both callers see to that.
  Ref<PlayerSkillBase> Skill() const {
    for (const auto skill : _hero->FindAll<PlayerSkillBase>())
      if (skill->Playing() == _move) return skill;
    return nullptr;
  }
  std::string NameOfMove() const {
    const auto skill = Skill();
    return skill ? KindOf(*skill) : std::string(_move->AnimationData().Animation.Text());
  }

  // Whether the hero's move may be interrupted now: because he can't act, because a window is open, or because he
  // raises his guard, which may interrupt blows but neither skills nor finishers.
  bool IsExcused() const {
    if (!_hero->Health()->IsAlive() || _hero->IsFrozenOrPetrified() || _hero->IsStunned()) return true;
    if (WindowManager::ActiveWindows.Any()) return true;
    return _move && _hero->Blocker().WantsToBlock && !Skill() && !_isFinisher;
  }

  Ref<Player> _hero;
  Ptr<ITransitionResult> _move;
  bool _tookEffect = false, _isExcused = false, _isFinisher = false;
};

void WatchMoves() {
  // One watcher is enough; with a second, each error would be logged twice.
  if (Scenes::FindAll<MoveWatch>().empty()) Scenes::Lasting().Create("MoveWatch").Add<MoveWatch>();
}
}  // namespace

DEBUG_COMMAND(&ListHolds, {.Prefix = "hero",
                           .Name = "holds",
                           .Description = "Print what holds, slows, hides or shields him for now, and who has set it"});
DEBUG_COMMAND(&WatchMoves,
              {.Prefix = "hero",
               .Name = "watch-moves",
               .Description = "From now on a move that breaks off before anything came of it is an error"});
