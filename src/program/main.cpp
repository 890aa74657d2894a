/*
 * Hands the command line to runProgram, whose result becomes the exit status.
 */
#include "program/Program.h"

int main(int count, char** arguments) { return carrom::runProgram(count, arguments); }
