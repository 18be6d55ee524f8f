// The way from the devices to the interface.
#pragma once

namespace UiInput {
// What came in the last update of the input: pointers to what lies under them, keys to the field that is typed in or to
// the focus. Done once a frame.
void HandOn();
}  // namespace UiInput
