// The end of a puzzle: the view moves to its gates, the gates open, and the view comes back.
#pragma once
#include "engine/core/core.hpp"

class Gates;
class VirtualCamera;

// Cancelled if the camera is destroyed before the gates begin to open.
Task<> ShowGatesOpening(Ref<Gates> gates, Ref<VirtualCamera> camera);
