// Whoever's blade bounces off when the thing that it struck asks for that.
#pragma once

class IKnockBackHitEnv {
 public:
  virtual ~IKnockBackHitEnv() = default;
  virtual void EnvHitKnockBack() = 0;
};
