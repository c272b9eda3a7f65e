// Where the player chooses the letter that flies over his city on the area map.
#pragma once
#include "features/area/CityTextDialog.h"

class CAreaFlagInputDialog : public CityTextDialog {
public:
    CAreaFlagInputDialog();

private:
    bool save(const std::string& text) override;
};
