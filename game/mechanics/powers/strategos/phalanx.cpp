// The phalanx: when enough enemies close in on the hero, the spirits of hoplites take their places beside him.
#include "engine/navigation/nav.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/allies/summoned_ally.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/save/schema/storage.hpp"

namespace {
class UM_Strategos_Phalanx : public HoplitePower<class PhalanxTracker> {
 public:
  static constexpr Name TooltipKey = "strategos-phalanx", DamageTooltipKey = "strategos-phalanx-hoplite-damage",
                        AlliesTooltipKey = "strategos-phalanx-allies", PopupKey = "strategos-phalanx-name";

  int EnemiesToCall = 3;
  float CallRadius = 8;
  float Cooldown = 60, CheckInterval = 0.25f;

  AssetRef<Template> Hoplite;
  int HopliteCount = 2;
  SummonedAlly::Service Service{.Seconds = 20, .Ring = {.Color = {0.43f, 0.8f, 0.37f, 0.77f}, .ShrinkTime = 0.1f}};
  float HopliteDamageShare = 0.5f;                      // of the hero's average damage
  float FormationSpacing = 1.5f, FormationBack = 0.5f;  // metres: from man to man, counting the hero, and behind him
  float GroundSearchRadius = 3;

  float AllyRadius = 10, AllyDamageScale = 1.25f;  // for all allies of the hero, not only the hoplites

  AssetRef<Template> AppearVfx;
  float AppearVfxLifetime = 5;
  AssetRef<AudioEffect> AppearSfx;
  Color PopupColor{0.55f, 0.85f, 1, 1};

  // In pairs: left, right, farther left, farther right.
  Vec3 FormationPosition(int place) const {
    const float side = place % 2 == 0 ? -1 : 1;
    return {side * FormationSpacing * float(place / 2 + 1), 0, -FormationBack};
  }

  bool CanStackThisEffects() const override { return true; }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override {
    return {TooltipKey, DamageTooltipKey, AlliesTooltipKey, PopupKey};
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, EnemiesToCall, NumberText(CallRadius, "0.#"), HopliteCount,
                 NumberText(Service.Seconds, "0.#"), NumberText(Cooldown, "0.#")),
            Line(DamageTooltipKey, Percent(HopliteDamageShare)),
            Line(AlliesTooltipKey, NumberText(AllyRadius, "0.#"), NumberText(AllyDamageScale - 1, "+0.#%"))};
  }
  void Describe(Fields& f) override {
    f("enemiesToCall", EnemiesToCall);
    f("callRadius", CallRadius);
    f("cooldown", Cooldown);
    f("checkInterval", CheckInterval);
    f("hoplite", Hoplite, Fill::Required);
    f("hopliteCount", HopliteCount);
    f("hopliteLifetime", Service.Seconds);
    f("hopliteDamageShare", HopliteDamageShare);
    f("formationSpacing", FormationSpacing);
    f("formationBack", FormationBack);
    f("corpseLifetime", Service.CorpseSeconds);
    f("groundSearchRadius", GroundSearchRadius);
    f("allyRadius", AllyRadius);
    f("allyDamageScale", AllyDamageScale);
    f("appearVfx", AppearVfx);
    f("appearVfxLifetime", AppearVfxLifetime);
    f("appearSfx", AppearSfx);
    f("popupColor", PopupColor);
    f("lifetimeRingColor", Service.Ring.Color);
    f("lifetimeRingUpdateInterval", Service.Ring.ShrinkTime);
  }
};

class PhalanxTracker : public HopliteMechanicTrackerOf<UM_Strategos_Phalanx> {
 public:
  void OnFrame() override {
    if (!_check.IsFired(Data().CheckInterval)) return;
    BoostAllies();
    if (IsReady() && EnemyClass::CountEnemiesNear(Tf().Position(), Data().CallRadius) >= Data().EnemiesToCall) Call();
  }

 private:
  void Begin() override {
    for (int place = 0; place < Data().HopliteCount; ++place) {
      SceneObject& slot = Object().InScene()->Create("phalanx-slot", &Tf());
      slot.Tf().SetLocalPosition(Data().FormationPosition(place));
      _formation.push_back(&slot);
      Own(slot);
    }
    OnEnd([this] { ReleaseAllies(); });
    OnEnd([this] { DismissHoplites(); });
  }

  MechanicCooldowns& Cooldowns() const { return Player().UniqueMechanics().Cooldowns; }
  bool IsReady() const { return Player().Health()->IsAlive() && !Cooldowns().IsActive(&Data()); }

  void BoostAllies() {
    ReleaseAllies();
    _boostedAllies = AI::PlayerAlliesNear(Tf().Position(), Data().AllyRadius);
    for (const Ref<AI>& ally : _boostedAllies) ally->OutgoingDamageScaler.Set(this, Data().AllyDamageScale);
  }
  void ReleaseAllies() {
    for (const Ref<AI>& ally : _boostedAllies)
      if (ally) ally->OutgoingDamageScaler.Remove(this);
    _boostedAllies.clear();
  }

  void Call() {
    Cooldowns().Start(&Data(), Data().Cooldown);
    DamagePopup::SpawnWord(Player().Health(), {MechanicWords::Table, UM_Strategos_Phalanx::PopupKey},
                           Data().PopupColor);
    MinotaurMechanicFx::PlaySfx(Data().AppearSfx, Tf().Position());
    std::erase(_hoplites, nullptr);
    for (const Ref<SceneObject>& slot : _formation) SpawnHoplite(slot).Detach();
  }

  Task<> SpawnHoplite(Ref<SceneObject> slot) {
    const Vec3 place = GroundNear(slot->Tf().Position());
    MinotaurMechanicFx::SpawnVfx(Data().AppearVfx, place, Data().AppearVfxLifetime);
    const Ref<SummonedAlly> called = &SummonedAlly::Call("spirit-hoplite", {place, Tf().Rotation()}, Data().Service);
    _hoplites.push_back(called);
    Instruct(called->Spawner(), slot);

    const Ref<AI> hoplite = co_await called->Arrives();
    if (!hoplite) co_return;
    hoplite->FixedHitDamage = {this, &PhalanxTracker::HopliteHit};
    if (const Ref<Health> target = Player().TargetFinder().CurrentTarget())
      hoplite->TargetFinder()->SetTarget(&target->Object());
    co_await called->Serves();
  }

  Vec3 GroundNear(Vec3 position) const {
    const float reach = Data().GroundSearchRadius;
    if (const auto ground = Nav::Nearest(position, reach)) return *ground;
    return Nav::Nearest(Tf().Position(), reach).value_or(Tf().Position());
  }

  void Instruct(AsyncObjectSpawner& spawner, Ref<SceneObject> slot) const {
    const int heroLevel = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level();
    spawner.Template = Data().Hoplite;
    spawner.Overrides.Set({.Name = "faction", .PlainObject = Faction::Humans});
    spawner.Overrides.Set({.Name = "summoned"});
    spawner.Overrides.Set({.Name = "run"});
    spawner.Overrides.Set({.Name = "follow", .Object = slot});
    spawner.Overrides.Set({.Name = "level", .Int = std::max(heroLevel, 1)});
  }

  DamagePair HopliteHit() const {
    const float average = Player().Stats().CalculateAverageDamage(DamageType::Any);
    return {DamageType::Magical, RoundToInt(average * Data().HopliteDamageShare)};
  }

  void DismissHoplites() {
    for (const Ref<SummonedAlly>& hoplite : std::exchange(_hoplites, {}))
      if (hoplite) hoplite->Dismiss();
  }

  std::vector<Ref<SceneObject>> _formation;
  std::vector<Ref<SummonedAlly>> _hoplites;  // null once their bodies are gone
  std::vector<Ref<AI>> _boostedAllies;
  UpdateTimer _check;
};
}  // namespace
REGISTER_TYPE(UM_Strategos_Phalanx);
