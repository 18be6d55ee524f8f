// The letters of the player and of the hero who is played.
#pragma once

namespace MailService {
int AttentionCount();  // of those that haven't been read
}
