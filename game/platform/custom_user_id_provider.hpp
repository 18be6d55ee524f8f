// The id by which analytics and attribution know this installation.
#pragma once
#include <string>

#include "engine/core/entity.hpp"

class Preferences;

class ICustomUserIdProvider : public Entity {
 public:
  virtual const std::string& CustomUserId() = 0;
};

// A random id, created once and kept in the preferences.
class CustomUserIdProvider : public ICustomUserIdProvider {
 public:
  static constexpr std::string_view PrefsKey = "CustomUserId";
  explicit CustomUserIdProvider(Preferences& preferences) : _preferences(preferences) {}
  const std::string& CustomUserId() override;

 private:
  Preferences& _preferences;
  std::string _customUserId;
};
