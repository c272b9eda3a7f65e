// Shows a technology, and what its next level costs and requires.
#pragma once
#include "ui/Widgets.h"

class TechPanel : public CCLayer, Widgets {
public:
    explicit TechPanel(float costOffset = 20);
    void updateLocalInfos(int techId);  // for a technology of the academy
    void updateInfo(int techId, uint16_t level, const std::string& picture);
    int neededBuildingLevel() const { return m_neededLevel; }
    int64_t cost() const { return m_cost; }

private:
    CCSprite *m_frame, *m_icon = nullptr;
    CCLabel *m_name, *m_level, *m_needed, *m_costs, *m_description;
    int m_neededLevel = 0;
    int64_t m_cost = 0;
};

std::string techPicture(int techId);
