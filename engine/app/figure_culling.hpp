#pragma once

// On: figures are posed only while a camera sees them, or always if their animator's Culling says so, as in a window.
// Off: all figures play and send events, but a figure is posed only if something is attached to its bones or bends
// them, which makes a run without a window faster.
void CullFiguresByCameras(bool isOn);
