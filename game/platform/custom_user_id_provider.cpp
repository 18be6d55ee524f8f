/*
 * Takes the id from the preferences, or creates and stores one, when first asked; later calls
 * return the copy in memory.
 */
#include "game/platform/custom_user_id_provider.hpp"

#include "engine/core/guarded.hpp"
#include "engine/core/guid.hpp"
#include "engine/platform/preferences.hpp"

const std::string& CustomUserIdProvider::CustomUserId() {
  if (_customUserId.empty()) _customUserId = _preferences.GetText(PrefsKey);
  if (_customUserId.empty()) {
    _customUserId = Guid::New().ToDigits();
    _preferences.Set(PrefsKey, _customUserId);
    // The caller gets the new id even if saving fails.
    Guarded([&] { _preferences.Save(); });
  }
  return _customUserId;
}
