// Offers to show a battle report to others, with a button for each channel of the chat.
#pragma once
#include <string>

#include "engine/CCLayer.h"

class CCItemReportArea : public CCLayer {
public:
    CCItemReportArea();
    void setTitle(const std::string& text);
    void setAthleticsReportInfo(const std::string& duelReportId, const std::string& battleReportId,
                                const std::string& attacker, const std::string& defender);
};
