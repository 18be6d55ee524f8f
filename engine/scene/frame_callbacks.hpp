// Calls the per-frame callbacks of components, sorted by FrameOrder, then in the order in which they were enabled.
// Components without such callbacks cost nothing.
#pragma once

class Component;

class FrameCallbacks {
 public:
  static void Add(Component& component);  // a new component's callbacks begin in the next frame
  static void Remove(Component& component);

 private:
  friend struct FrameCallbackSystems;
  static void CallFirstFrames();
  class List;
  static List& ListOf(int which);
};
