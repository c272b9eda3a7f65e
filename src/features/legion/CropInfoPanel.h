// Shows one member of the legion.
#pragma once
#include "features/legion/Legion.h"

class CropInfoPanel : public CCNode, public Widgets {
public:
    CropInfoPanel();
    void updateMemberInfo(const Protocol::CropsMemberInfo& member);
    void clear();

private:
    std::array<CCLabel*, 7> m_values;
};
