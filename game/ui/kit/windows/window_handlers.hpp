// Handlers of the windows whose template isn't named like their class. For all other windows use `WindowOf<…>`.
#pragma once
#include "game/ui/kit/windows/window_handler.hpp"

// One line for each window: its name in code, its class without "Window_", its template's address without "Window-".
// clang-format off
#define WINDOW_CATALOGUE(WINDOW) \
  WINDOW(SoftShadowsConfirmation, YesNoDialogue, "SoftShadowsConfirmation") \
  WINDOW(ExitToMenuConfirmation, YesNoDialogue, "ExitToMenuConfirmation") \
  WINDOW(ExitFromGameConfirmation, YesNoDialogue, "ExitFromGameConfirmation") \
  WINDOW(ExitFromGameInDungeonConfirmation, YesNoDialogue, "ExitFromGameInDungeonConfirmation") \
  WINDOW(DungeonExitConfirmation, YesNoDialogue, "DungeonExitConfirmation") \
  WINDOW(SalvageCursedItemConfirmation, YesNoDialogue, "SalvageCursedItemConfirmation") \
  WINDOW(UndoMasteriesConfirmation, YesNoDialogue, "UndoMasteriesConfirmation") \
  WINDOW(FallingTeleportConfirmation, YesNoDialogue, "FallingTeleportConfirmation") \
  WINDOW(ArenaRules, Info, "ArenaRules") \
  WINDOW(ImportProgressSuccess, Info, "ImportProgress-Success") \
  WINDOW(ImportProgressFailed, Info, "ImportProgress-Failed") \
  WINDOW(ImportProgressFailedNoRoom, Info, "ImportProgress-Failed-NoRoom") \
  WINDOW(PlayFailed, Info, "PlayFailed") \
  WINDOW(PackOffers, Donate, "PackOffers") \
  WINDOW(AscensionConfirmation, ReceivedItem, "AscensionConfirmation") \
  WINDOW(DeleteProgressConfirmation1, DeleteProgressConfirmation, "DeleteProgress-Confirmation1") \
  WINDOW(DeleteProgressConfirmation2, DeleteProgressConfirmation, "DeleteProgress-Confirmation2") \
  WINDOW(DeleteProgressConfirmation3, DeleteProgressConfirmation, "DeleteProgress-Confirmation3") \
  WINDOW(DeleteCharacterSlotConfirmation, DeleteCharacterSlotConfirmation, "DeleteCharacterSlot-Confirmation") \
  WINDOW(MasteryTree, Mastery, "MasteryTree") \
  WINDOW(InDevGameEnd, GameEndedHereFowNow, "InDevGameEnd") \
  WINDOW(ImportProgressFailedLowerAppVersion, ImportProgressFailedAppVersion, "ImportProgress-Failed-LowerAppVersion")
// clang-format on

#define WINDOW(name, type, key) class Window_##type;
// The first pass only declares the classes: the ArenaRules row becomes `class Window_Info;`. Rows
// may share a class, as the eight with YesNoDialogue do, because C++ allows a declaration to be
// repeated. The compiler accepts any name in the second column, so it must match the real class to
// the letter.
WINDOW_CATALOGUE(WINDOW)
#undef WINDOW

namespace WindowHandlers {
// The key must be a string literal, since the compiler joins it to the prefix: "ArenaRules" gives
// the path "Window-ArenaRules".
#define WINDOW(name, type, key) inline constexpr TWindowHandler<Window_##type> name{"Window-" key};
// This pass needs the declarations of the first one. Handlers are compared by path, so the three
// DeleteProgressConfirmation rows stay different windows although they share a class.
WINDOW_CATALOGUE(WINDOW)
#undef WINDOW
}  // namespace WindowHandlers
