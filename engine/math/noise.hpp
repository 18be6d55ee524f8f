// Smooth random numbers: near points have near values. The same on every machine.
#pragma once

// Between 0 and 1, and 0.5 where x and y are both whole; its hills and hollows are about 1 wide.
float PerlinNoise(float x, float y);
