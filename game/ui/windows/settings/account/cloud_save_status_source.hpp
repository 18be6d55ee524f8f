// Whether the progress is saved in the cloud. Combines the states of the shared slot, the hero's slot, the sign-in and
// the network.
#pragma once
#include "engine/core/event.hpp"
#include "engine/core/task.hpp"
#include "game/save/slots/cloud/cloud_save_status.hpp"

namespace CloudSaveStatusSource {
bool IsOfflinePretended();  // set by developers: then IsOffline returns true
void PretendOffline(bool pretended);
bool IsOffline();  // checks the network at most once a second

CloudSaveStatus Current();
// Whether the last save on this device failed, because the device is full or for another reason.
bool IsSavingFailing();
// Calls `changed` when Current or IsSavingFailing may have changed, until the owner is destroyed. Changes of IsOffline
// aren't reported.
void Listen(Entity& owner, Callback<void()> changed);
Task<> SaveNow();
}  // namespace CloudSaveStatusSource
