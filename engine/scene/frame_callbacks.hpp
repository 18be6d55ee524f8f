// The components whose per-frame callbacks are called, in the order in which they were enabled. Others cost nothing.
#pragma once

class Component;

class FrameCallbacks {
 public:
  static void Add(Component& component);  // from its first frame on
  static void Remove(Component& component);

 private:
  friend struct FrameCallbackSystems;
  static void CallFirstFrames();
  class List;
  static List& ListOf(int which);
};
