// While it is enabled, the hard shadows of the sun are soft. Disabling it makes them hard again.
#pragma once

class SoftShadowsFeature {
 public:
  static bool Enabled();
  static void SetEnabled(bool enabled);
  static void RestoreHardShadows();
  static int UpgradedCount();  // the number of lights with changed shadows
  static void ResetStatics();  // disables the feature, but leaves the lights as they are
};
