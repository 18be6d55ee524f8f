// The hoplon: behind his raised shield the hero walks into a crowd, and it gives way.
#include "engine/camera/impulse.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/powers/shields/shield_push.hpp"
#include "game/mechanics/powers/shields/shield_tracker.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Hoplon_Othismos : public HoplitePower<class OthismosTracker>, public IHeroStatInfo {
 public:
  static constexpr Name TooltipKey = "hoplon-othismos", LimitKey = "hoplon-othismos-limit",
                        PopupKey = "hoplon-othismos-popup", DrainKey = "hero-stats-othismos-drain";

  float ConeHalfAngle = 35, Reach = 0.15f;  // degrees from the hero's facing; metres between his body and the enemy's
  float StaminaPerSecond = 3;               // before the factors on the price of a block are applied
  float MinForwardInput = 0.5f;             // the least cosine between the stick and his facing
  float MinForwardSpeed = 0.1f, MaxForwardSpeed = 10;  // metres a second; a hero who moves faster isn't walking
  AnimationTags::Tag StunnedKnockdownTags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::LaunchBack;
  int ChainRows = 3;                               // rows of enemies that he can push, including the one at the shield
  float ChainGap = 0.3f, ChainConeHalfAngle = 60;  // from one enemy to the next one behind
  Ptr<Template> ContactVfx;
  float ContactVfxLifetime = 3;
  AssetRef<AudioEffect> ContactSfx, ScrapeLoopSfx;
  float ScrapeStopDelay = 0.2f;
  float ContactCameraImpulse = 0.15f;

  bool IsWielded(const Player& player) const { return MechanicScaler::AppliesTo(*this, ShieldInHandOf(player).Get()); }

  std::optional<Info> TryGetHeroStatInfo(HeroStat stat, const Player& player) const override {
    if (stat != HeroStat::BlockStaminaCost || !IsWielded(player)) return std::nullopt;
    const Ref<WeaponData> shield = ShieldInHandOf(player);
    return Info{player.Stats().StaminaPrice(StaminaAction::Block, StaminaPerSecond, shield.Get()), Text(DrainKey)};
  }
  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, LimitKey, PopupKey, DrainKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, NumberText(StaminaPerSecond, "0.#")), Line(LimitKey)};
  }
  void Describe(Fields& f) override {
    f("coneHalfAngle", ConeHalfAngle);
    f("reach", Reach);
    f("staminaPerSecond", StaminaPerSecond);
    f("minForwardInput", MinForwardInput);
    f("minForwardSpeed", MinForwardSpeed);
    f("maxForwardSpeed", MaxForwardSpeed);
    f("stunnedKnockdownTags", StunnedKnockdownTags);
    f("chainRows", ChainRows);
    f("chainGap", ChainGap);
    f("chainConeHalfAngle", ChainConeHalfAngle);
    f("contactVfx", ContactVfx);
    f("contactVfxLifetime", ContactVfxLifetime);
    f("contactSfx", ContactSfx);
    f("scrapeLoopSfx", ScrapeLoopSfx);
    f("scrapeStopDelay", ScrapeStopDelay);
    f("contactCameraImpulse", ContactCameraImpulse);
  }
};

class OthismosTracker : public ShieldTracker<UM_Hoplon_Othismos>, public IDamager {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

  void OnFrame() override {
    _dust->Tick();
    const float advance = MeasureAdvance();
    std::erase_if(_contacts, [&](Ref<AI> enemy) {
      return !enemy || !enemy->CanBeShoved() || !enemy->Health()->IsAlive() || !IsAtShield(*enemy);
    });
    std::erase_if(_felled, [](Ref<AI> enemy) { return !enemy || !enemy->IsBlockStunned(); });
    if (advance > 0 && IsPushing()) Push(Facing() * advance);
  }

 private:
  void Begin() override {
    _dust = std::make_unique<EffectPool>(Data().ContactVfx);
    _previousPosition = Tf().Position();
    OnEnd([this] { _dust->Dispose(); });
  }

  Vec3 Facing() const { return Normalized(Flat(Tf().Forward())); }

  // How far the hero has walked. If bodies hold him back, how far his legs would have carried him.
  float MeasureAdvance() {
    const Vec3 position = Tf().Position(), moved = position - std::exchange(_previousPosition, position);
    const float seconds = std::exchange(_previousSeconds, float(Time::Delta()));
    const float advance = std::max(Dot(Facing(), moved), Dot(Facing(), Player().Mover().LastRootMotionDelta));
    const bool isWalking = advance >= seconds * Data().MinForwardSpeed && advance <= seconds * Data().MaxForwardSpeed;
    return isWalking ? advance : 0;
  }

  bool IsPushing() const {
    constexpr float LeastInput = 0.1f;
    const Vec3 input = Flat(Player().Mover().InputMoveDirection());
    return Blocker().IsBlocking() && Player().Stamina().IsAlive() && Player().Health()->IsAlive() && IsWielded() &&
           Length(input) >= LeastInput && Dot(Normalized(input), Facing()) >= Data().MinForwardInput;
  }

  bool IsAtShield(const AI& enemy) const {
    const float reach = Player().Mover().Mover().Radius() + enemy.ControllerRadius() + Data().Reach;
    return ShieldPush::IsAhead(Flat(enemy.Tf().Position() - Tf().Position()), reach, Facing(), Data().ConeHalfAngle);
  }
  bool IsPressedBehind(const AI& front, const AI& back) const {
    const float reach = front.ControllerRadius() + back.ControllerRadius() + Data().ChainGap;
    return ShieldPush::IsAhead(Flat(back.Tf().Position() - front.Tf().Position()), reach, Facing(),
                               Data().ChainConeHalfAngle);
  }

  void Push(Vec3 way) {
    _chain.clear();
    for (const Ref<AI>& enemy : AI::Instances())
      if (enemy && IsAtShield(*enemy) && ShieldPush::IsPushable(*enemy)) _chain.push_back(enemy);
    if (_chain.empty()) return;
    for (const Ref<AI>& enemy : _chain) Meet(*enemy);
    AddRowsBehind();

    for (const Ref<AI>& enemy : std::views::reverse(_chain))  // the last ones make room for those in front of them
      if (enemy) enemy->Push(way);
    _lastPushTime = Time::Now();
    DrainStamina();
    if (!_isScraping) Scrape().Detach();
  }

  void AddRowsBehind() {
    size_t front = 0;
    for (int row = 1; row < Data().ChainRows; ++row)
      for (const size_t end = _chain.size(); front < end; ++front)
        for (const Ref<AI>& back : AI::Instances())
          if (back && IsPressedBehind(*_chain[front], *back) && !Contains(_chain, back) &&
              ShieldPush::IsPushable(*back))
            _chain.push_back(back);
  }

  void Meet(AI& enemy) {
    if (AddUnique(_contacts, &enemy)) {
      ShowWord(enemy);
      Player().CameraImpulse().Fire(Data().ContactCameraImpulse);
      MinotaurMechanicFx::PlaySfx(Data().ContactSfx, Tf().Position());
      _dust->Play({enemy.Tf().Position()}, {.Lifetime = Data().ContactVfxLifetime});
    }
    if (enemy.IsBlockStunned() && AddUnique(_felled, &enemy)) {
      enemy.Health()->TakeDamage(0, this, {DamageType::Strike, AnimationTags{.Tags = Data().StunnedKnockdownTags}});
      ShowWord(enemy);
    }
  }
  void ShowWord(const AI& enemy) const {
    MechanicWords::TryShow(Player(), &Mechanic(), enemy.Health(), UM_Hoplon_Othismos::PopupKey);
  }

  // The price is computed only when a whole point is due, since computing it goes through all of his equipment.
  void DrainStamina() {
    _unpricedStamina += Data().StaminaPerSecond * float(Time::Delta());
    if (_unpricedStamina < 1) return;
    const float spent = std::exchange(_unpricedStamina, 0.f);
    _owedStamina += Player().Stats().StaminaPrice(StaminaAction::Block, spent, ShieldInHand().Get());
    const int due = int(_owedStamina);
    if (due < 1) return;
    _owedStamina -= float(due);
    Player().Stamina().TakeDamage(due);
  }

  // Plays the sound at the hero's position until he hasn't pushed for a moment.
  Task<> Scrape() {
    _isScraping = true;
    const Finally over{[&] { _isScraping = false; }};
    const SoundManager::Playing sound = co_await SoundManager::PlaySfx(Data().ScrapeLoopSfx, Tf().Position(), true);
    const Finally silence{[&] {
      if (sound && !sound->IsDisposed) sound->Dispose();
    }};
    while (Time::Now() - _lastPushTime <= Data().ScrapeStopDelay) {
      co_await Wait::NextFrame(this);
      if (sound) sound->Tf().SetPosition(Tf().Position());
    }
  }

  std::vector<Ref<AI>> _contacts;  // enemies at the shield, whose word and dust have been shown
  std::vector<Ref<AI>> _felled;    // stunned enemies that were knocked down: each once in a stun
  std::vector<Ref<AI>> _chain;     // enemies that are pushed in this frame, row after row
  std::unique_ptr<EffectPool> _dust;
  Vec3 _previousPosition;
  float _previousSeconds = 0, _unpricedStamina = 0, _owedStamina = 0;
  double _lastPushTime = -Infinity;
  bool _isScraping = false;
};
}  // namespace
REGISTER_TYPE(UM_Hoplon_Othismos);
