// Implemented by attackers whose weapon recoils if the object that it struck asks for that.
#pragma once

class IKnockBackHitEnv {
 public:
  virtual ~IKnockBackHitEnv() = default;
  virtual void EnvHitKnockBack() = 0;
};
