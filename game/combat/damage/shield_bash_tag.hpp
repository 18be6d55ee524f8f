// Marks an enemy's blow with his shield. The hero's blows with a shield don't have this tag.
#pragma once

struct ShieldBashTag {};
