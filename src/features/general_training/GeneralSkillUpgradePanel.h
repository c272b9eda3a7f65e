// Raises the level of a general's skill.
#pragma once
#include <cstdint>

#include "engine/CCLayer.h"

class CCDialogBase1;

class GeneralSkillUpgradePanel : public CCLayer {
public:
    GeneralSkillUpgradePanel(uint32_t generalId, CCDialogBase1* opener);
};
