// Shows a plain message box, even if there is no scene yet. A tap closes the box.
#pragma once
#include <string>

void showMessageBox(const std::string& text, const std::string& title);
