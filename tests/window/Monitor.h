#pragma once

#include <cstdint>
#include <vector>

// The window as the display has it, whatever the program believes.
namespace monitor {

struct Seen {
  int width = 0, height = 0;
  std::vector<std::uint32_t> pixels;  // 0xRRGGBB, rows from the top down
};

Seen look();
void resize(int width, int height);
void coverAndUncover();  // what it showed is lost, and it is told so
void pressToChoose();    // the mouse goes down on it while another window has the focus, which comes along

}  // namespace monitor
