// Components on a window's object that keep more visible behind it. By default, it hides the world and other windows.
#pragma once
#include "engine/scene/component.hpp"

class PopupWindow : public Component {};        // the world and other windows stay visible, and the sound isn't muffled
class WorldBehindWindow : public Component {};  // the world stays visible, other windows don't
class KeepCameraWindow : public Component {};   // has no effect
