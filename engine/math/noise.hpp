// Chance that is smooth: near points have near values. The same on every machine.
#pragma once

// Between 0 and 1, and 0.5 at whole numbers; changes about once in a step of 1.
float PerlinNoise(float x, float y);
