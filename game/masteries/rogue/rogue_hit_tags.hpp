// What the Rogue's hits say about themselves.
#pragma once

struct BackstabHitTag {};
struct AmbushHitTag {};  // it hurt more because its victim expected nobody
struct CoupDeGraceHitTag {};
struct HamstringHitTag {};  // of an attack that may make its victim limp
struct OpenWoundHitTag {};  // the burst of a wound that opens,
struct BleedTickTag {};     // and what it costs from then on
