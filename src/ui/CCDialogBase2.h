// The two small frames of older dialogs: one with a title, and one above the ordinary menus and wait indicators.
#pragma once
#include "ui/Dialog.h"

class CCDialogBase2 : public Dialog {
public:
    CCDialogBase2();
    CCLabel* getTitle() const { return m_title; }  // for a dialog whose title has another colour or place
    void setTitle(const std::string& text) { m_title->setString(text); }

private:
    CCLabel* m_title;
};

class CCDialogLayer : public Dialog {
public:
    CCDialogLayer();
};
