// Shows how often a general has been reincarnated, and the level that he needs for the next time.
#pragma once
#include "ui/Numbers.h"

class GeneralRestructionPanel : public CCLayer, Widgets {
public:
    GeneralRestructionPanel();
    void updateRestructionInfo(uint32_t generalId) { m_generalId = generalId; }

private:
    uint32_t m_generalId = 0;
};
