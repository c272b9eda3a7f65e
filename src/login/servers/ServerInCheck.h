// Tells that the servers are closed. Commas part its lines.
#pragma once
#include "ui/Widgets.h"

class ServerInCheck : public CCLayer, Widgets {
public:
    explicit ServerInCheck(const std::string& text);

private:
    void menuCallback();
};
