/*
 * Prints the word "carrom" and a line break, then ends successfully.
 */
#include <iostream>

int main() { std::cout << "carrom\n"; }
