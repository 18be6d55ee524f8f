// When expired offers come again. The values come from the remote configuration.
#pragma once

struct OfferRerunSettings {
  bool Enabled = false;
  int WindowHours = 72, DiscountHours = 24;
  int FirstRerunAfterDays = 14, PauseMinDays = 5, PauseMaxDays = 9, SameOfferCooldownDays = 30;

  bool IsValid() const {
    return WindowHours > 0 && DiscountHours >= 0 && DiscountHours <= WindowHours && FirstRerunAfterDays >= 0 &&
           PauseMinDays >= 0 && PauseMaxDays >= PauseMinDays && SameOfferCooldownDays >= 0;
  }
  friend bool operator==(const OfferRerunSettings&, const OfferRerunSettings&) = default;
};
