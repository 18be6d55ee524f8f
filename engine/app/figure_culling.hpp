#pragma once

// On: as in a window, a figure that no camera sees is posed only if its animator's Culling or its renderer's
// UpdatesOffScreen asks for that.
// Off: all figures play and send events, but a figure is posed only if something is attached to its bones, or if a
// PoseHandler or SetLookAt bends them, which makes a run without a window faster.
void CullFiguresByCameras(bool isOn);
