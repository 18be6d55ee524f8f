// Whether the progress is safe in the cloud: one answer from the shared slot, the hero's, the sign-in and the network.
#pragma once
#include "engine/core/event.hpp"
#include "engine/core/task.hpp"
#include "game/save/slots/cloud/cloud_save_status.hpp"

namespace CloudSaveStatusSource {
bool IsOfflinePretended();  // a developer's switch
void PretendOffline(bool pretended);
bool IsOffline();  // looks at the network at most once a second

CloudSaveStatus Current();
bool IsSavingFailing();  // or can't be written for another reason: then nothing is safe, whatever the cloud has
void Listen(Entity& owner, Callback<void()> changed);  // for as long as he lives; a change of IsOffline isn't told
Task<> SaveNow();
}  // namespace CloudSaveStatusSource
