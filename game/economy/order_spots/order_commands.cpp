// What developers can do with the chests of orders.
#include "game/devtools/debug_command.hpp"
#include "game/economy/order_spots/merchant_order_chest_guards.hpp"
#include "game/economy/order_spots/merchant_order_quest_location.hpp"

// A command calls a function, and CampsEverywhere is a plain static field, hence this wrapper.
[[maybe_unused]] static void SetCampsEverywhere(bool on) { MerchantOrderChestGuards::CampsEverywhere = on; }

// The option's default is "true", so the command without an argument turns the chests on; turning
// them off needs an explicit value.
DEBUG_COMMAND(&MerchantOrderQuestLocation::SetDebugChestsEverywhere,
              {.Prefix = "orders",
               .Name = "chests-everywhere",
               .Description = "Show a chest at every spot for orders",
               .Options = {{"on", "true"}}});
DEBUG_COMMAND(&SetCampsEverywhere, {.Prefix = "orders",
                                    .Name = "camps-everywhere",
                                    .Description = "Guard every chest of an order, with a camp",
                                    .Options = {{"on", "true"}}});
// Unlike the switches above, "location" is listed without a default. The same holds for the
// clutter below.
DEBUG_COMMAND(&MerchantOrderChestGuards::SpawnCamp,
              {.Prefix = "orders", .Description = "A guarded camp before the hero", .Options = {{"location"}}});
DEBUG_COMMAND(&MerchantOrderChestGuards::SpawnClutter,
              {.Prefix = "orders", .Description = "Clutter before the hero", .Options = {{"location"}}});
// Takes no options: it isn't limited to one location by an argument.
DEBUG_COMMAND(&MerchantOrderChestGuards::KillGuards,
              {.Prefix = "orders", .Description = "Kill those who guard the chests of orders"});
