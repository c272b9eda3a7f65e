// The player writes a message for the visitors of his city.
#pragma once
#include "features/area/CityTextDialog.h"

class CAreaLeaveMsgInputDialog : public CityTextDialog {
public:
    CAreaLeaveMsgInputDialog();

private:
    bool save(const std::string& text) override;
};
