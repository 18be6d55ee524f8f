// The fields of view of virtual cameras are made for 16:9. On a narrower screen they are widened, so that as much is
// visible to the left and right.
#pragma once
#include "engine/scene/scene_object.hpp"

namespace NarrowScreenFieldOfView {
inline constexpr float DesignAspect = 16.f / 9, DefaultMaxStretch = 1.6f;
// Limits the widening, so that nothing looks smaller than on a phone with a screen of this height.
inline constexpr float PhoneHeightInches = 2.6f;

float MaxStretch();
void SetMaxStretch(float stretch);  // at least 1
float WindowHeightInches();         // 0 if it is unknown

float Stretch(float aspect, float windowHeightInches, float maxStretch);
float WidenBy(float verticalFieldOfView, float stretch);  // takes and returns the field of view in degrees
float Widen(float verticalFieldOfView, float aspect, float windowHeightInches, float maxStretch);
}  // namespace NarrowScreenFieldOfView

class KeepFieldOfView : public Component {};  // on a virtual camera that isn't widened, such as the view of a boss
