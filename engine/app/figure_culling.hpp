#pragma once

// On: figures are posed while a camera sees them and only then, as in a window. Off: all of them keep their time and
// send their events, but only those that carry something are posed, which makes a run without a window faster.
void CullFiguresByCameras(bool isOn);
