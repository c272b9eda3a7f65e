// How often a general has started his life anew, and at which level he may do so next.
#pragma once
#include "ui/Numbers.h"

class GeneralRestructionPanel : public CCLayer, Widgets {
public:
    GeneralRestructionPanel();
    void updateRestructionInfo(uint32_t generalId) { m_generalId = generalId; }

private:
    uint32_t m_generalId = 0;
};
