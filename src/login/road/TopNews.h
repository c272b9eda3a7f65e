// The start page of another edition, with its news.
#pragma once
#include "ui/Dialog.h"

class TopNews : public CCLayer, public Widgets {
public:
    TopNews();

private:
    enum Item { Notice = 1, Logout = 2, Play = 3, App = 4, FirstNews = 10 };

    void OnClick(int item) override;
    void showNews();

    CCMenu* m_menu;
};
