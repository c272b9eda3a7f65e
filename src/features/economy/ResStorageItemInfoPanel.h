// The card of what the warehouse keeps: its picture, its name, how many there are, and what it does.
#pragma once
#include "ui/Widgets.h"

class ResStorageItemInfoPanel : public CCLayer, Widgets {
public:
    ResStorageItemInfoPanel();
    void updateLocalInfos(const std::string& icon, const std::string& name, int count);
    void updateLocalInfosExt(const std::string& icon, const std::string& name, int count, int stoneId);
    void setIconScale(float scale) { m_iconScale = scale; }  // of those to come

private:
    CCSprite *m_frame, *m_icon = nullptr;
    CCLabel *m_name, *m_count, *m_description;
    float m_iconScale = 1;
};
