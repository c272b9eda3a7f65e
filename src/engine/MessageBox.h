// The system's own box: it needs neither a scene nor a picture, and a tap closes it. The game goes on behind it.
#pragma once
#include <string>

void showMessageBox(const std::string& text, const std::string& title);
