// A start page with news and a button to play. In this edition, no scene opens it.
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
