// Where the player writes what visitors of his city on the area map read.
#pragma once
#include "features/area/CityTextDialog.h"

class CAreaLeaveMsgInputDialog : public CityTextDialog {
public:
    CAreaLeaveMsgInputDialog();

private:
    bool save(const std::string& text) override;
};
