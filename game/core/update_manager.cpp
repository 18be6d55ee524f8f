/*
 * Calls registered objects at their own intervals from one frame callback. Register notes when an
 * object is first due, and OnFrame makes the calls that are due and sets the next time. The
 * component that receives OnFrame is created by the first registration.
 */
#include "game/core/update_manager.hpp"

#include <algorithm>

#include "engine/core/random.hpp"
#include "engine/core/start_up.hpp"
#include "engine/scene/scene.hpp"

Ref<UpdateManager> UpdateManager::_instance;
std::vector<UpdateManager::Data> UpdateManager::_updates;

struct UpdateManagerReset {
  static void Run() {
    UpdateManager::_instance = nullptr;
    UpdateManager::_updates.clear();
  }
};
START_UP(ResetStatics, &UpdateManagerReset::Run);

void UpdateManager::Register(Ref<IUpdate> update) {
  if (!_instance) {
    SceneObject& object = Scenes::Active().Create("[UpdateManager]");
    object.SurviveSceneLoads();
    _instance = &object.Add<UpdateManager>();
  }
  // The random part spreads objects that are registered together: with a rate of 2, the first call
  // is due 0.1 to 2.1 from now.
  _updates.push_back({Random::Value() * update->TickRate() + Time::Now() + 0.1, update});
}

void UpdateManager::Unregister(Ref<IUpdate> update) {
  std::erase_if(_updates, [&](const Data& data) { return data.Update == update; });
}

void UpdateManager::OnFrame() {
  std::erase_if(_updates, [](const Data& data) { return !data.Update; });
  for (size_t i = 0; i < _updates.size(); ++i) {  // the list may change in every call
    Ref<IUpdate> update = _updates[i].Update;
    if (!update || Time::Now() <= _updates[i].TickAt) continue;
    double next = 0;
    bool done = Guarded(update.As<Entity>(), [&] {
      // Computed before the call, since the object may be gone after OnUpdate.
      next = Time::Now() + update->TickRate();
      update->OnUpdate();
    });
    if (!done) continue;  // OnUpdate threw: tries again in the next frame
    // OnUpdate may add or remove entries, so index i may now hold another object. If the object
    // has unregistered itself, the search finds nothing and no time is stored.
    bool moved = i >= _updates.size() || _updates[i].Update != update;
    auto entry = moved ? std::ranges::find(_updates, update, &Data::Update) : _updates.begin() + ptrdiff_t(i);
    if (entry != _updates.end()) entry->TickAt = next;
  }
}
