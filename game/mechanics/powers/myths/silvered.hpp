// Replaces each colour by the tint, scaled by the colour's brightness. The alpha stays.
#pragma once
#include "engine/particles/particle_color.hpp"

class SceneObject;

Color Silvered(Color color, Color tint);
Gradient Silvered(Gradient gradient, Color tint);
ParticleColor Silvered(ParticleColor color, Color tint);

void Silver(SceneObject& effect, Color tint);  // all its particles and lights
