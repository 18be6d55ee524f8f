/*
 * Chooses a loading picture from the minute of the hour, and turns an object by an angle that is
 * worked out afresh from the clock in each frame.
 */
#include "game/ui/kit/loading/loading_decor.hpp"

#include "engine/core/date_time.hpp"
#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(RandomImage);
REGISTER_TYPE(UISpinner);

void RandomImage::Describe(Fields& f) {
  f("image", _image, Fill::Self);
  f("eachMinutes", _eachMinutes);
  f("sprites", _sprites);
}

Ptr<Sprite> RandomImage::PictureAt(int minuteOfHour) const {
  // The bucket is the seed: with 5 minutes, the minutes 10 to 14 all give 2 and so the same
  // picture.
  const int bucket = _eachMinutes == 0 ? 0 : minuteOfHour / _eachMinutes;
  return GetItemClampedOrDefault(_sprites, RandomStream(bucket).Int(int(_sprites.size())));
}

void RandomImage::OnEnabled() { _image->Show(PictureAt(DateTime::Now().Minute())); }

void UISpinner::OnFrame() {
  const double turned = std::fmod(Time::Now(Clock::Unscaled) * _degreesPerSecond, 360);
  Tf().SetLocalRotation(Quat::Euler(0, 0, -float(turned)));
}
