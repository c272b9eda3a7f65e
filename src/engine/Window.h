// The game's window, and the input that comes from it.
#pragma once
#include "engine/geometry.h"

struct Picture;

namespace Window {
bool open(const char* title, CCSize size);
void close();
void poll();  // handles the input; closing the window ends the game
void show();  // displays the frame that was drawn
// The last frame, as pixels and as a PNG file.
Picture picture();
bool shoot(const char* file);
}  // namespace Window
