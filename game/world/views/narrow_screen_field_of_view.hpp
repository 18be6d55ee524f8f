// Views are framed for 16:9. On a narrower screen they are opened up, so that as much is seen to both sides.
#pragma once
#include "engine/scene/scene_object.hpp"

namespace NarrowScreenFieldOfView {
inline constexpr float DesignAspect = 16.f / 9, DefaultMaxStretch = 1.6f;
inline constexpr float PhoneHeightInches = 2.6f;  // nothing is shown smaller than on a phone

float MaxStretch();
void SetMaxStretch(float stretch);  // at least 1
float WindowHeightInches();         // 0 if it is unknown

float Stretch(float aspect, float windowHeightInches, float maxStretch);
float WidenBy(float verticalFieldOfView, float stretch);  // in degrees
float Widen(float verticalFieldOfView, float aspect, float windowHeightInches, float maxStretch);
}  // namespace NarrowScreenFieldOfView

class KeepFieldOfView : public Component {};  // beside a virtual camera that stays as it is: a close-up
