// The window with its drawing context. Mouse and fingers become touches, Escape and Android's back the back key.
#pragma once
#include "engine/geometry.h"

struct Picture;

namespace Window {
bool open(const char* title, CCSize size);
void close();
void poll();  // hands the input on; closing the window ends the director
void show();  // the drawn frame
// What was last drawn, as pixels and as a PNG file.
Picture picture();
bool shoot(const char* file);
}  // namespace Window
