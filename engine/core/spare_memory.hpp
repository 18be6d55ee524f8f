// Freed memory that the program keeps, so that the first frame of a UI window needn't wait for new pages.
#pragma once

namespace SpareMemory {
void Limit();     // call it at the start: otherwise the program keeps far more of its freed memory
void GiveBack();  // returns unused pages, even between used blocks. Takes milliseconds: for moments that nobody sees
void Prepare();   // a worker touches as many pages as a large window needs, since the first write to a page is slow
}  // namespace SpareMemory
