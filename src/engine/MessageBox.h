// A plain message box. It needs neither a scene nor pictures. The game goes on behind it, and a tap closes it.
#pragma once
#include <string>

void showMessageBox(const std::string& text, const std::string& title);
