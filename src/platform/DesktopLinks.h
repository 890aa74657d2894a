#pragma once

#include "platform/Phone.h"

// How links come to the game on a desktop, and how texts leave it.
namespace carrom {

// "geturl" gives it, until "removeurl".
void holdLink(Phone& phone, std::string url);

bool putOnClipboard(const std::string& text);  // false where there is none

// The four ways to share copy their text, and call back "SharedTextCopied" with it. Where they can't, they
// answer "error". "share", which has no text, copies the invitation.
void shareByCopying(Phone& phone, std::string invitation,
                    std::function<bool(const std::string& text)> copy = putOnClipboard);

}  // namespace carrom
