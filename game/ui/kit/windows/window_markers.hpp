// Components beside a window that say what stays visible behind it. Without any, it hides the world and all windows.
#pragma once
#include "engine/scene/component.hpp"

class PopupWindow : public Component {};        // all that was there stays, and the sound isn't muffled
class WorldBehindWindow : public Component {};  // the world stays, other windows don't
class KeepCameraWindow : public Component {};
