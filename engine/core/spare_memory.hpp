// Memory that has been freed but stays with the program: a window's first frame needn't wait for new pages then.
#pragma once

namespace SpareMemory {
void Limit();     // at the start; else all that was ever needed at once stays for good
void GiveBack();  // what lies between living blocks as well. It takes milliseconds: for moments that nobody sees
void Prepare();   // a worker writes to as much as a large window takes; memory is slow when that happens first
}  // namespace SpareMemory
