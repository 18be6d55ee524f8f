// Marks a hit that a mechanic adds to a real blow: nobody recoils from it.
#pragma once

struct FollowUpHitTag {};
