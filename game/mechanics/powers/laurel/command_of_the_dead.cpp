// The black laurel: an enemy that the hero has killed, unless it was a boss, rises as a skeleton and serves him for a
// while.
#include "engine/navigation/nav.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/masteries/skills/spirit/spirit_skeleton.hpp"
#include "game/mechanics/allies/summoned_ally.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/attack/player_attacker.hpp"

namespace {
class UM_BlackLaurel_CommandOfTheDead : public HoplitePower<class CommandOfTheDeadTracker> {
 public:
  static constexpr Name TooltipKey = "black-laurel-command-of-the-dead",
                        PopupKey = "black-laurel-command-of-the-dead-popup";

  SummonedAlly::Service Service{.Ring = {.Color = {0.86f, 0.84f, 0.72f, 0.85f}, .Scale = 1.04f, .ShrinkTime = 0.1f}};
  float Cooldown = 30;  // from the kill
  float GroundSearchRadius = 3;
  AssetRef<Template> RiseVfx;
  float RiseVfxLifetime = 5;
  AssetRef<AudioEffect> RiseSfx;

  bool CanStackThisEffects() const override { return true; }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, NumberText(Service.Seconds, "0.#"), NumberText(Cooldown, "0.#"))};
  }
  void Describe(Fields& f) override {
    f("lifetime", Service.Seconds);
    f("cooldown", Cooldown);
    f("groundSearchRadius", GroundSearchRadius);
    f("corpseLifetime", Service.CorpseSeconds);
    f("riseVfx", RiseVfx);
    f("riseVfxLifetime", RiseVfxLifetime);
    f("riseSfx", RiseSfx);
    f("lifetimeRingColor", Service.Ring.Color);
    f("lifetimeRingScale", Service.Ring.Scale);
    f("lifetimeRingUpdateInterval", Service.Ring.ShrinkTime);
  }
};

class CommandOfTheDeadTracker : public HopliteMechanicTracker {
  const UM_BlackLaurel_CommandOfTheDead& Data() const {
    return static_cast<const UM_BlackLaurel_CommandOfTheDead&>(Mechanic());
  }

  void Begin() override {
    Player().Attacker().EnemyKilled.Add(this, &CommandOfTheDeadTracker::OnEnemyKilled);
    OnEnd([this] { DismissAll(); });
  }

  void OnEnemyKilled(const EnemyKill& kill) {
    const bool canRise = kill.Enemy && !kill.Enemy->IsBoss() && !kill.Enemy->IsSummoned;
    if (canRise && !Player().UniqueMechanics().Cooldowns.IsActive(&Mechanic())) Raise(kill.Enemy).Detach();
  }

  Task<> Raise(Ref<AI> corpse) {
    Player().UniqueMechanics().Cooldowns.Start(&Mechanic(), Data().Cooldown);
    Vec3 body = SpiritSkeleton::CorpsePosition(*corpse);
    while (corpse && corpse->FinisherHold.IsActive()) {  // until the hero's finisher is over
      body = SpiritSkeleton::CorpsePosition(*corpse);
      co_await Wait::NextFrame(this);
    }

    const Vec3 place = GroundNear(body);
    MinotaurMechanicFx::PlaySfx(Data().RiseSfx, place);
    MinotaurMechanicFx::SpawnVfx(Data().RiseVfx, place, Data().RiseVfxLifetime);

    const Ref<SummonedAlly> guard =
        &SummonedAlly::Call("black-laurel-raised-skeleton", {place, Tf().Rotation()}, Data().Service);
    SpiritSkeleton::Prepare(guard->Spawner(), Object(), SummonedSkeletonType::Melee);
    _guards.push_back(guard);
    ShowWhetherServed();
    Finally forgotten{[this, guard] { Forget(guard); }};

    const Ref<AI> risen = co_await guard->Arrives();
    if (!risen) co_return;
    if (corpse) corpse->Object().Destroy();
    SpiritSkeleton::Apply(*risen, SummonedSkeletonType::Melee);
    MechanicWords::TryShow(Player(), &Mechanic(), risen->Health(), Data().PopupKey, MechanicWords::Gold, false);
    co_await guard->Serves();
  }

  Vec3 GroundNear(Vec3 position) const { return Nav::Nearest(position, Data().GroundSearchRadius).value_or(position); }

  void Forget(Ref<SummonedAlly> guard) {
    if (IsEnded()) return;
    std::erase(_guards, guard);
    ShowWhetherServed();
  }
  void DismissAll() {
    for (const Ref<SummonedAlly>& guard : std::exchange(_guards, {}))
      if (guard) guard->Dismiss();
    ShowWhetherServed();
  }
  void ShowWhetherServed() { Player().UniqueMechanics().ReadyPips.SetHighlighted(Mechanic(), !_guards.empty()); }

  std::vector<Ref<SummonedAlly>> _guards;  // in service, or still being spawned
};
}  // namespace
REGISTER_TYPE(UM_BlackLaurel_CommandOfTheDead);
