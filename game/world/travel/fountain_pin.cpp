/*
 * Works out what the map shows for a fountain from two facts in the save: whether its GUID is
 * marked as activated, and whether it is the current character's active fountain. Nothing is
 * cached, so each call follows the save.
 */
#include "game/world/travel/fountain_pin.hpp"

#include "engine/render/sprite.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/saved_state.hpp"
#include "game/world/travel/revive_fountain_point.hpp"

ObservableProperty<bool>& FountainPin::WasActivated() const { return SavedStateOf(_guid).State; }

bool FountainPin::IsActive() const {
  return Facade::Storage->CurrentCharacterStorage().Progress.ActiveFountain.Fountain == _guid;
}

// Active is tested before Found and wins, so the active fountain's icon is
// "ReviveFountainIcon-Active".
std::string FountainPin::ByState(std::string_view stem) const {
  return fmt::format("{}-{}", stem, IsActive() ? "Active" : WasActivated() ? "Found" : "Inactive");
}

Task<Ptr<Sprite>> FountainPin::IconProvider() { return AssetRef<Sprite>(ByState("ReviveFountainIcon")).LoadSafe(); }
LocString FountainPin::Title() const { return {"Master", Name(ByState("ReviveFountainMapTitle"))}; }
LocString FountainPin::Description() const { return {"Master", Name(ByState("ReviveFountainMapDesc"))}; }

LocString FountainPin::ActionLabel() const {
  return IsActive() ? ReviveFountainPoint::ActionLabel_Active() : ReviveFountainPoint::ActionLabel_Found();
}

Callback<void()> FountainPin::Action() {
  // Without a callback, a fountain that isn't activated yet is no destination.
  if (!WasActivated()) return nullptr;
  return {this, [guid = _guid] { ReviveFountainPoint::TeleportAction(guid).Detach(); }};
}
