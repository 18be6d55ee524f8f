// The two things in the forecourt at which the hero looks something up: the rules, and the best scores.
#include "engine/assets/asset_ref.hpp"
#include "engine/render/sprite.hpp"
#include "game/animation/character_animator.hpp"
#include "game/arena/arena_board.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/world/mechanism.hpp"

// The hero turns to it and touches it, which opens its screen.
class ArenaInteractable : public Mechanism {
 public:
  LocString Name() const override { return {"Master", _name}; }
  Task<Ptr<Sprite>> IconProvider() override { return _icon.LoadSafe(); }
  void Describe(Fields& f) override { f("center", _center); }

 protected:
  // The method Name() hides the type of that name in this class, hence ::Name.
  ArenaInteractable(::Name name, std::string icon) : _name(name), _icon(std::move(icon)) {}

 private:
  // Use awaits this at the animation's hit; an exception here ends Use before it has waited for
  // the exit.
  virtual Task<> OpenScreen() = 0;

  Task<> Use(Ref<Player> hero) final {
    const auto touching = hero->Animator()->PlayLocked("Unarmed-Activate");
    // If the animation couldn't be entered, nothing opens.
    if (!touching->EntranceSuccess()) co_return;
    hero->Mover().RotateToTarget((_center ? *_center : Tf()).Position());
    // The screen opens at the animation's "Hit" event, not at its start. This object may have been
    // destroyed during the wait, so Alive() has to be asked before anything of it is used again.
    if (!co_await touching->WaitForEvent("Hit") || !Alive()) co_return;
    co_await OpenScreen();
    // The touch may outlast the screen; the use ends only when both are over.
    co_await touching->WaitForExit();
  }

  ::Name _name;
  AssetRef<Sprite> _icon;
  Ref<Transform> _center;  // what the hero faces; null: this object
};

class ArenaRulesInteractable : public ArenaInteractable {
 public:
  ArenaRulesInteractable() : ArenaInteractable("Arena Codex", "icon_flag_sword") {}

 private:
  Task<> OpenScreen() override { co_await WindowManager::OpenWindowAsync(WindowHandlers::ArenaRules); }
};
REGISTER_TYPE(ArenaRulesInteractable);

class LeaderboardUIInteractable : public ArenaInteractable {
 public:
  LeaderboardUIInteractable() : ArenaInteractable("Vavadu'z Edazozur", "icon_ranking") {}

 private:
  // Signing in comes first because the board's screen fails without it. If the login throws, the
  // board isn't opened and nothing is paused.
  Task<> OpenScreen() override {
    co_await Facade::CloudAuth->ManualLogIn();
    co_await ArenaBoard::Show("leaderboards");
  }
};
REGISTER_TYPE(LeaderboardUIInteractable);
