// The start page of one edition: its news, and the ways to the game and to the platform's services.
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
