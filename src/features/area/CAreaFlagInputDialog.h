// The player enters the letter on the flag of his city, which the area map shows.
#pragma once
#include "features/area/CityTextDialog.h"

class CAreaFlagInputDialog : public CityTextDialog {
public:
    CAreaFlagInputDialog(const Protocol::PlaceAddress& city, const std::string& flag);

private:
    bool save(const std::string& text) override;
};
