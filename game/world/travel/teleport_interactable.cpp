/*
 * Lets the hero activate a ring of stones and then travel from it. The activated state and the
 * texts for the map belong to the DebugTeleportPoint named in _thisTeleportName, and are fetched
 * from it at each call; this class adds the effects, the sound and the use by hand.
 */
#include "game/world/travel/teleport_interactable.hpp"

#include "engine/render/sprite.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

REGISTER_TYPE(TeleportInteractable);

// A name that matches no point throws here, so callers needn't check for null.
DebugTeleportPoint& TeleportInteractable::Point() const {
  const auto point = DebugTeleportPoint::Get(_thisTeleportName);
  if (!point) throw std::runtime_error(fmt::format("there is no teleport point '{}'", _thisTeleportName));
  return *point;
}

bool TeleportInteractable::IsActivated() const { return Point().IsActivated(); }
void TeleportInteractable::SetActivated(bool isActivated) { Point().SetActivated(isActivated); }
LocString TeleportInteractable::Title() const { return Point().Title(); }
LocString TeleportInteractable::Description() const { return Point().Description(); }
LocString TeleportInteractable::Name() const { return IsActivated() ? ActionLabel() : LocString("Master", "Activate"); }
Task<Ptr<Sprite>> TeleportInteractable::IconProvider() { return AssetRef<Sprite>("TeleportIcon").LoadSafe(); }

Callback<void()> TeleportInteractable::Action() {
  if (!IsActivated()) return nullptr;
  return {this, [this] { DebugTeleportPoint::TryTeleport(Tf().Position()).Detach(); }};
}

void TeleportInteractable::OnFirstFrame() {
  // Everything is switched off first, so that only an activated teleport glows, whatever the scene
  // had set.
  for (auto object : _activatedFx) object->SetActive(false);
  if (IsActivated()) Activate();
  TeleportSource::OnFirstFrame();
}

void TeleportInteractable::Activate() {
  PlayActivationSound();
  for (auto object : _activatedFx) object->SetActive(true);
}

// The first use activates the teleport and doesn't open the map; later uses open it.
Task<> TeleportInteractable::Use(Ref<Player>) {
  if (IsActivated()) {
    ShowTeleportsOnMap();
    co_return;
  }
  // Both calls are needed: this one changes the point's state, the next only plays the effects.
  SetActivated(true);
  Activate();
  FirebaseAnalyticsProvider::SendOnce("TP_A_" + _thisTeleportName);
}

void TeleportInteractable::Describe(Fields& f) {
  TeleportSource::Describe(f);
  f("thisTeleportName", _thisTeleportName);
  f("activatedFx", _activatedFx);
}
