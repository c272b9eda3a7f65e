// What there is to know about a general.
#pragma once
#include <cstdint>

#include "engine/CCLayer.h"

class CCGeneralInfoPanelNew : public CCLayer {
public:
    CCGeneralInfoPanelNew();
    void updateGeneralInfo(uint32_t generalId);
};
