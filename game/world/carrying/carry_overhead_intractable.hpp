// A jar, a ladder, a bundle: the hero lifts it over his head and puts it down elsewhere.
#pragma once
#include <optional>

#include "game/app/streaming/asset_reference_scene.hpp"
#include "game/core/update_manager.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"
#include "game/player/interaction/player_carry_interactor.hpp"
#include "game/world/mechanism.hpp"

class Scene;

Task<Ptr<Sprite>> GripIcon(bool isHeld);  // a hand that lets go, or one that takes

class CarryOverheadIntractable;

// A place that wants a carried thing. While it is in reach, the thing doesn't offer to be put on the ground instead.
class ICarriedReceiver {
 public:
  virtual ~ICarriedReceiver() = default;
  virtual bool Takes(const CarryOverheadIntractable& carried) const = 0;
};

// While he carries it, it belongs to his scene and keeps its own loaded. Put down, it goes back into that.
class CarryOverheadIntractable : public Mechanism,
                                 public ICarryIntractable,
                                 public IUpdate,
                                 public INeedsHeroAnimationsNearby {
 public:
  CarryOverheadIntractable() : Mechanism({.FromStart = 1}) {}

  static Ref<CarryOverheadIntractable> CarriedBy(const Player& hero);
  static LocString NameFor(bool isCarried);

  // With his animations; whether it came about. He puts down whatever he carries.
  Task<bool> Grab(Ref<Player> hero);
  static Task<bool> Release(Ref<Player> hero);
  static void LetGo(Player& hero);  // the same at once: it falls
  void ReturnToPlayerPosition();    // for one that is lost

  void Grab(Transform& anchor) override;
  void Drop() override;
  RigidBody& Body() const override { return *_body; }

  bool CanInteract() const override;
  LocString Name() const override { return NameFor(IsCarried()); }
  Task<Ptr<Sprite>> IconProvider() override { return GripIcon(IsCarried()); }
  std::string_view HeroAnimationLabel() const override { return "interactions-carry"; }

  float TickRate() const override { return 1; }
  void OnUpdate() override;

  void OnCreated() override;
  void OnEnabled() override { UpdateManager::Register(this); }
  void OnDisabled() override { UpdateManager::Unregister(this); }
  void OnDestroyed() override { LetHomeUnload(); }
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;
  bool IsCarried() const;
  void KeepHomeLoaded();
  void LetHomeUnload();

  Ref<RigidBody> _body;
  std::optional<Quat> _carriedRotation;  // as seen from the hero; left out, it stays turned as it lay
  Ref<Scene> _home;
  std::optional<AssetReferenceScene> _heldHome;
};
