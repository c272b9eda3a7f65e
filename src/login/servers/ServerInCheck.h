// Tells the player that the servers are closed. Commas in the text separate its lines.
#pragma once
#include "ui/Widgets.h"

class ServerInCheck : public CCLayer, Widgets {
public:
    explicit ServerInCheck(const std::string& text);

private:
    void menuCallback();
};
