#pragma once

namespace carrom {

// The program from its options to the last frame. Gives its exit code; 3 stands for a machine without a
// display.
int runProgram(int count, char** arguments);

}  // namespace carrom
