// Tags of the hits that the Rogue's moves deal.
#pragma once

struct BackstabHitTag {};
struct AmbushHitTag {};  // did more damage because the victim didn't know of the hero
struct CoupDeGraceHitTag {};
struct HamstringHitTag {};  // of an attack that may make its victim limp
struct OpenWoundHitTag {};  // the damage at once when a wound opens
struct BleedTickTag {};     // the damage over time while an enemy bleeds
