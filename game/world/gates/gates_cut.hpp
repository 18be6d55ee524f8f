// The reward of a puzzle: the view moves to its gates, they open, and the view comes back.
#pragma once
#include "engine/core/core.hpp"

class Gates;
class VirtualCamera;

Task<> ShowGatesOpening(Ref<Gates> gates, Ref<VirtualCamera> camera);  // given up if the camera goes
