// Shows the picture, name and amount of a resource or material.
#pragma once
#include "ui/Widgets.h"

class ResStorageItemInfoPanel : public CCLayer, Widgets {
public:
    ResStorageItemInfoPanel();
    void updateLocalInfos(const std::string& icon, const std::string& name, int count);
    void updateLocalInfosExt(const std::string& icon, const std::string& name, int count, int stoneId);
    void setIconScale(float scale) { m_iconScale = scale; }  // applies to the next icon

private:
    CCSprite *m_frame, *m_icon = nullptr;
    CCLabel *m_name, *m_count, *m_description;
    float m_iconScale = 1;
};
