// The window with its drawing context. Mouse and fingers become touches, Escape and Android's back the back key.
#pragma once
#include "engine/geometry.h"

namespace Window {
bool open(const char* title, CCSize size);
void close();
void poll();  // hands the input on; closing the window ends the director
void show();  // the drawn frame
// Writes what was last drawn as a PNG file.
bool shoot(const char* file);
}  // namespace Window
