// How a status or a reaction is announced: by a word over the body, a sound, and an achievement.
#pragma once
#include <string_view>

#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"

struct StatusNotice {
  Name Word;  // an entry of the table "Master"
  Color WordColor;
  std::string_view Sound;
  std::string_view Achievement = {};

  static Vec3 AnchorOf(const SceneObject& body);  // where a shock or a burn-out appears

  void Say(const SceneObject& body) const;
  void PlaySound(Vec3 position) const;
  void Unlock(const SceneObject& body) const;  // not if the hero himself is the victim

  static const StatusNotice Extinguished, Burnout, Shocked, Frozen, Frostbite, Rooted, Petrified;
};

inline constexpr StatusNotice StatusNotice::Extinguished{
    "Extinguished", {0.5f, 0.5f, 0.5f}, "AudioEffect-steam-burst", "status-extinguish"};
inline constexpr StatusNotice StatusNotice::Burnout{"Burnout", Color::FromBytes(255, 69, 0), "AudioEffect-burn-out",
                                                    "status-burn-out"};
inline constexpr StatusNotice StatusNotice::Shocked{"Shocked", Color::FromBytes(255, 235, 4),
                                                    "AudioEffect-hit-electro-shock", "status-shock"};
inline constexpr StatusNotice StatusNotice::Frozen{"Frozen", {0, 1, 1}, "AudioEffect-hit-cold", "status-freeze"};
inline constexpr StatusNotice StatusNotice::Frostbite{
    "Frostbite", {0, 1, 1}, "AudioEffect-frostbite", "status-frostbite"};
inline constexpr StatusNotice StatusNotice::Rooted{"Rooted", Color::FromBytes(173, 255, 47), "RootedSfx",
                                                   "status-root"};
inline constexpr StatusNotice StatusNotice::Petrified{"Petrified", {0.5f, 0.5f, 0.5f}, "AudioEffect-petrification"};
