// The player writes a message for the visitors of his city.
#pragma once
#include "features/area/CityTextDialog.h"

class CAreaLeaveMsgInputDialog : public CityTextDialog {
public:
    explicit CAreaLeaveMsgInputDialog(const Protocol::PlaceAddress& city);

private:
    bool save(const std::string& text) override;
};
