// Softens the hard shadows of the sun while it is switched on, and puts them back when it is switched off.
#pragma once

class SoftShadowsFeature {
 public:
  static bool Enabled();
  static void SetEnabled(bool enabled);
  static void RestoreHardShadows();
  static int UpgradedCount();  // lights that it changed
  static void ResetStatics();  // off again; it leaves the lights as they are
};
