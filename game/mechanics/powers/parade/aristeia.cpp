// Aristeia, the hero's finest hour: after a streak of blows without a wound he burns, and sets on fire whom he strikes.
#include "engine/localisation/upper_case.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"
#include "engine/tween/tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/enemy_hit.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/combat/statuses/skin_effects.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/effects/figure_renderers.hpp"
#include "game/effects/particle_emitter_shape.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"
#include "game/mechanics/hero_fire.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/rendering/figure_glow.hpp"

namespace {
class UM_Parade_Aristeia : public HoplitePower<class Aristeia>,
                           public IAddedDamage,
                           public IDamageImmunity,
                           public IHeroFire {
 public:
  static constexpr std::string_view CounterKey = "aristeia";
  static constexpr Name TooltipKey = "parade-aristeia", BurningKey = "parade-aristeia-burning",
                        EndKey = "parade-aristeia-end", PopupKey = "parade-aristeia-popup";
  static constexpr const char *SteamVfxKey = "SteamSpriteRendererFx", *SteamSfxKey = "AudioEffect-steam-burst";

  int HitsToIgnite = 5;
  float DamageBonus = 0.2f;
  bool FireImmunity = true;
  int FireDamage = 5, BurnDamagePerSecond = 10, BurnDuration = 4;  // for the enemies that he sets on fire
  AssetRef<Template> FlamesVfx, LightVfx;
  float FlamesFadeOut = 2, MaxGlowWidth = 4;
  ::Color Color{1, 0.45f, 0.1f, 1};
  float LightFadeIn = 0.3f, LightFadeOut = 1;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override {
    return {TooltipKey, BurningKey, EndKey, PopupKey, "Extinguished", "n-stat-over-sec-no-color"};
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, HitsToIgnite), Line(BurningKey, "+" + Percent(DamageBonus)),
            Row(AmountOfDamage({DamageType::Fire, FireDamage})),
            Line("n-stat-over-sec-no-color", KindOfDamage(DamageType::Burn), BurnDamagePerSecond * BurnDuration,
                 BurnDuration),
            Line(EndKey)};
  }
  float AddedDamage(const Player& player, DamageType asked) const override {
    if (!IsBurning(player)) return 0;
    return (DamageType::Fire.Is(asked) ? float(FireDamage) : 0) +
           (DamageType::Burn.Is(asked) ? float(BurnDamagePerSecond) : 0);
  }
  bool IsImmune(const Player& player, DamageType type) const override {
    return FireImmunity && type.Is(DamageType::Fire) && IsBurning(player);
  }
  bool IsBurning(const Player& player) const override;
  void Describe(Fields& f) override {
    f("hitsToIgnite", HitsToIgnite);
    f("damageBonus", DamageBonus);
    f("fireImmunity", FireImmunity);
    f("fireDamage", FireDamage);
    f("burnDamagePerSecond", BurnDamagePerSecond);
    f("burnDuration", BurnDuration);
    f("flamesVfx", FlamesVfx);
    f("flamesFadeOut", FlamesFadeOut);
    f("maxGlowWidth", MaxGlowWidth);
    f("color", Color);
    f("lightVfx", LightVfx);
    f("lightFadeIn", LightFadeIn);
    f("lightFadeOut", LightFadeOut);
  }
};

class Aristeia : public HopliteMechanicTrackerOf<UM_Parade_Aristeia> {
 public:
  bool IsBurning() const { return _isBurning; }

  void OnLateFrame() override {  // burns even those hit by the blow that set the hero alight
    if (_hitThisFrame.empty()) return;
    _hitThisFrame.swap(_burntThisFrame);
    if (_isBurning)
      for (const auto& struck : _burntThisFrame) SetOnFire(struck);
    _burntThisFrame.clear();
  }

 private:
  void Begin() override {
    HealthBase& health = *Player().Health();
    ::Health::S_DamageTaken.Add(this, &Aristeia::OnAnyDamage);
    health.DamageTaken.Add(this, &Aristeia::OnPlayerDamaged);
    health.Death.Add(this, [this](const DamageTakenEventArgs&) { ResetStreak(); });
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Swap, this, &Aristeia::RefuseFire);
    Player().Implementation(IWet{}).Starts.Add(this, [this](ADot::StartArgs) { Douse(); });
    _burn = As<ElementalDotBase>(&Player().Implementation(IFlammable{}));
    _fire = Make<DamagerWrapper>(&Object(), &Object());
    OnEnd([this] {
      ResetStreak();
      Player().UniqueMechanics().Counters.Remove(Data().CounterKey);
    });
    ShowCounter();
    Load().Detach();
  }
  Task<> Load() {
    _flamesTemplate = co_await Data().FlamesVfx.LoadSafe(&Object());
    _lightTemplate = co_await Data().LightVfx.LoadSafe(&Object());
  }

  // The streak.
  void OnAnyDamage(const DamageTakenEventArgs& hit) {
    if (hit.Owner.Get() != &Object() || hit.Damage <= 0 || !hit.ValidationArgs) return;
    if (!FollowUpHits::CountsAsHit(hit.CustomData()) || EnemyHit::IsBlocked(*hit.ValidationArgs)) return;
    if (!EnemyClass::TryGetFoe(&hit.Sender->Object()) || !AddUnique(_hitThisFrame, hit.Sender)) return;
    if (_isBurning)
      MechanicWords::TryShow(Player(), &Data(), hit.Sender, Data().PopupKey, Data().Color, false);
    else if (++_hits < Data().HitsToIgnite)
      ShowCounter();
    else
      Ignite();
  }
  void OnPlayerDamaged(const DamageTakenEventArgs& hit) {
    if (EnemyHit::IsWound(hit)) ResetStreak();
  }
  void ResetStreak() {
    _hits = 0;
    if (_isBurning)
      Extinguish();
    else
      ShowCounter();
  }
  void ShowCounter() const {
    Player().UniqueMechanics().Counters.Set(Data().CounterKey, {.Source = &Data(),
                                                                .Current = _isBurning ? Data().HitsToIgnite : _hits,
                                                                .Max = Data().HitsToIgnite,
                                                                .IsHighlighted = _isBurning});
  }

  // The fire.
  void Ignite() {
    _hits = 0;
    _isBurning = true;
    Player().Stats().DamageDealtScaler.Set(&Data(), 1 + Data().DamageBonus);
    ShowCounter();
    DamagePopup::SpawnWord(Player().Health(), Data().Text(Data().PopupKey), Data().Color);
    ShowFlames();
    _glow.Show(Object(), Data().MaxGlowWidth);
    BecomeFireproof();
    ShowLight();
    if (Player().Implementation(IWet{}).IsActive()) Douse();
  }
  void Extinguish() {
    _isBurning = false;
    Player().Stats().DamageDealtScaler.Remove(&Data());
    if (_burn) _burn->Immunities.Remove(this);
    ShowCounter();
    HideLight();
    HideFlames();
    _glow.Hide();
  }
  void Douse() {
    if (!_isBurning) return;
    ResetStreak();
    constexpr ::Color Grey{0.5f, 0.5f, 0.5f, 1};
    DamagePopup::SpawnWord(Player().Health(), Data().Text("Extinguished"), Grey);
    SoundManager::PlaySfx(Data().SteamSfxKey, Tf().Position()).Detach();
    SkinEffects::Burst(Data().SteamVfxKey, &Object()).Detach();
  }

  void BecomeFireproof() {
    if (!Data().FireImmunity || !_burn) return;
    _burn->Immunities[this] = {};
    _burn->Stop();
    if (const auto buildUp = _burn->ElementalHpBase()) buildUp->Restore();
  }
  void RefuseFire(DamageValidationEventArgs& hit) const {
    const DamageType* type = hit.CustomData.Get<DamageType>();
    if (_isBurning && Data().FireImmunity && type && type->Is(DamageType::Fire)) hit.ModifiedDamage = 0;
  }
  void SetOnFire(const Ref<HealthBase>& struck) const {
    if (!struck || !struck->IsAlive()) return;
    const auto flammable = struck->Find<IDotCompatibleProvider<IFlammable>>();
    if (!flammable) return;
    auto scaled = [&](int damage) {
      return Player().Stats().ScaleByMechanicsAndEffects(float(damage), float(damage), {.Target = struck.Get()});
    };
    ADot& burn = flammable->Implementation(IFlammable{});
    burn.SetDamager(_fire.Get());
    burn.TryStart(scaled(Data().FireDamage), scaled(Data().BurnDamagePerSecond), float(Data().BurnDuration));
  }

  // The visible effects.
  void ShowFlames() {
    if (!_flames.empty() || !_flamesTemplate) return;
    PlayerEquipment& worn = Player().Equipment();
    std::vector<Ref<Renderer>> surfaces;
    for (const PlayerEquipmentSlot* slot : {&worn.Head(), &worn.Body(), &worn.Gloves()})
      if (const auto piece = slot->Instance()) CollectFigureRenderers(piece->Object(), surfaces);
    for (const auto& surface : surfaces) {
      if (!surface->Enabled() || surface->Shadows == ShadowCasting::Only) continue;
      _flames.push_back(&Clone(_flamesTemplate->Root(), Place::Under(Tf()), [&](SceneObject& flames) {
        flames.SetLayer(Layers::Index("player"), true);
        ParticleEmitterShape::EmitAllFrom(flames, surface);
      }));
    }
  }
  void HideFlames() {
    for (const auto& flames : std::exchange(_flames, {})) {
      if (!flames) continue;
      for (const auto& particles : flames->FindAllBelow<ParticleSystem>()) particles->Stop();
      flames->Destroy(Data().FlamesFadeOut);
    }
  }

  void MakeLight() {
    SceneObject& made = Clone(_lightTemplate->Root(), Place::Under(Tf()));
    Own(made);
    _light = made.FindBelow<Light>();
    if (_light) _lightColor = std::exchange(_light->Tint, ::Color::Black);
  }
  void ShowLight() {
    if (!_light && _lightTemplate) MakeLight();
    if (!_light) return;
    _light->Object().SetActive(true);
    FadeLight(_lightColor, Data().LightFadeIn);
  }
  void HideLight() {
    if (!_light) return;
    FadeLight(::Color::Black, Data().LightFadeOut).OnDone(_light.Get(), [light = _light] {
      light->Object().SetActive(false);
    });
  }
  const Tween& FadeLight(::Color color, float duration) {
    _lightFade.Kill();
    const Ref<Light> light = _light;
    return _lightFade = Tweens::To(
               light.Get(), [light] { return light->Tint; }, color, duration,
               [light](::Color tint) { light->Tint = tint; });
  }

  std::vector<Ref<HealthBase>> _hitThisFrame, _burntThisFrame;
  int _hits = 0;
  bool _isBurning = false;
  Ref<ElementalDotBase> _burn;  // the hero's own
  Ptr<DamagerWrapper> _fire;    // shared, since enemies may burn on after he has taken the armour off

  Ptr<Template> _flamesTemplate, _lightTemplate;
  std::vector<Ref<SceneObject>> _flames;
  FigureGlow _glow{RevealGlowFeature::Kind::Aristeia};
  Ref<Light> _light;
  ::Color _lightColor;
  Tween _lightFade;
};

bool UM_Parade_Aristeia::IsBurning(const Player& player) const {
  const auto tracker = MechanicTracker::FindRunning<Aristeia>(player.Object(), this);
  return tracker && tracker->IsBurning();
}
}  // namespace
REGISTER_TYPE(UM_Parade_Aristeia);
