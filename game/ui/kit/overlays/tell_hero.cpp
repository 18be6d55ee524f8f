#include "game/ui/kit/overlays/tell_hero.hpp"

#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

void TellHero(const LocString& news) {
  if (Facade::Popup) Facade::Popup->ShowWarning(news);
}

void TellHero(Name key) { TellHero(LocString("Master", key)); }
