// How an attack's animation affects its victims. Passed along with the hit.
#pragma once
#include "engine/core/name.hpp"
#include "engine/data/fields.hpp"

struct AnimationTags {  // {"animationName": "Slam", "tags": ["HeavyAttack", "SlamDown"]}
  enum class Tag : int32_t {
    None = 0,
    HeavyAttack = 1,  // the victim is knocked down (the next two tags) or staggers
    SlamDown = 2,
    LaunchBack = 4,
    FromUp = 8,
    ShieldBreak = 16,
    Stagger = 32,
    All = -1,
  };
  friend constexpr Tag operator|(Tag a, Tag b) { return Tag(int32_t(a) | int32_t(b)); }

  Name AnimationName;
  Tag Tags = Tag::None;

  bool Has(Tag tag) const { return (int32_t(Tags) & int32_t(tag)) != 0; }
  void Describe(Fields& f) {
    f("animationName", AnimationName);
    f("tags", Tags);
  }
};
