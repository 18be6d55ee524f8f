// Insatiable: killing an enemy that lies on the ground heals the hero.
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/attack/player_attacker.hpp"

namespace {
class UM_Minotaur_Insatiable : public HoplitePower<class InsatiableTracker> {
 public:
  static constexpr Name TooltipKey = "minotaur-insatiable", PopupKey = "minotaur-insatiable-popup";

  float Heal = 0.03f;  // of the hero's maximum health
  AssetRef<AudioEffect> Sfx;
  float SfxVolume = 0.6f;
  AssetRef<Template> HealVfx, CorpseVfx;
  float HealVfxLifetime = 0, CorpseVfxLifetime = 3;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Percent(Heal))}; }
  void Describe(Fields& f) override {
    f("heal", Heal);
    f("sfx", Sfx);
    f("sfxVolume", SfxVolume);
    f("healVfx", HealVfx);
    f("healVfxLifetime", HealVfxLifetime);
    f("corpseVfx", CorpseVfx);
    f("corpseVfxLifetime", CorpseVfxLifetime);
  }
};

class InsatiableTracker : public HopliteMechanicTrackerOf<UM_Minotaur_Insatiable> {
  void Begin() override { Player().Attacker().EnemyKilled.Add(this, &InsatiableTracker::OnEnemyKilled); }

  void OnEnemyKilled(const EnemyKill& kill) {
    HealthBase& health = *Player().Health();
    if (!kill.Enemy || !kill.Enemy->IsKnockedDown() || !health.IsAlive()) return;
    health.HealPercents(Data().Heal);
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), Data().PopupKey);

    Transform& chest = Player().CoinsAttractPoint();
    const Ref<SceneObject> corpse = kill.Enemy->RagdollCenter() ? kill.Enemy->RagdollCenter() : &kill.Enemy->Object();
    MinotaurMechanicFx::PlaySfx(Data().Sfx, chest.Position(), Data().SfxVolume);
    MinotaurMechanicFx::SpawnVfx(Data().HealVfx, &chest, Data().HealVfxLifetime);
    MinotaurMechanicFx::SpawnVfx(Data().CorpseVfx, {corpse->Tf().Position(), {}}, Data().CorpseVfxLifetime);
  }
};
}  // namespace
REGISTER_TYPE(UM_Minotaur_Insatiable);
