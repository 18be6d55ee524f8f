// When offers that the player missed are repeated. The values come from the remote configuration.
#pragma once

struct OfferRerunSettings {
  static constexpr int MostDays = 3650, MostHours = 24 * MostDays;  // huge values would exceed the range of DateTime

  bool Enabled = false;
  int WindowHours = 72, DiscountHours = 24;
  int FirstRerunAfterDays = 14, PauseMinDays = 5, PauseMaxDays = 9, SameOfferCooldownDays = 30;

  bool IsValid() const {
    return WindowHours > 0 && WindowHours <= MostHours && DiscountHours >= 0 && DiscountHours <= WindowHours &&
           IsDays(FirstRerunAfterDays) && IsDays(PauseMinDays) && IsDays(PauseMaxDays) &&
           PauseMaxDays >= PauseMinDays && IsDays(SameOfferCooldownDays);
  }
  OfferRerunSettings ValidOrDefault() const { return IsValid() ? *this : OfferRerunSettings(); }
  OfferRerunSettings WithEnabled(bool enabled) const {
    OfferRerunSettings copy = *this;
    copy.Enabled = enabled;
    return copy;
  }
  friend bool operator==(const OfferRerunSettings&, const OfferRerunSettings&) = default;

 private:
  static bool IsDays(int days) { return days >= 0 && days <= MostDays; }
};
