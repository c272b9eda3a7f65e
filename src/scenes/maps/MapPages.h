// Buttons that turn the pages of the area map and of the map of the fields, and a button that switches between these
// maps.
#pragma once
#include "ui/Widgets.h"

class MapPages : public CCLayer, public Widgets {
protected:
    MapPages(const char* otherMap, int page);
    void OnClick(int button) override;
    virtual void turnPage(int by) = 0;
    virtual void openOtherMap() = 0;
    void showPage(int page);

private:
    CCLabel* m_pageLabel;
};
