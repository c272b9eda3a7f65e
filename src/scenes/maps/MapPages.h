// The buttons beside a map that turn its pages and lead to the other map of the same world.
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
