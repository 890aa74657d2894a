#pragma once

namespace carrom {

// Opens the board for one player to practise on.
void openPracticeBoard();

}  // namespace carrom
