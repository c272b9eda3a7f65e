// The player chooses who learns what the tavern has to offer.
#pragma once
#include "features/tavern/Tavern.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CCTarvernDialog;
class CCTavernGeneralList;
class MyMenuLongPress;

class TavernPointsPanel : public Dialog {
protected:
    TavernPointsPanel();
    void offer(const Tavern::Lesson& lesson);
    void playEffect();

    Tavern::Lesson m_lesson;
    CCTavernGeneralList* m_list = nullptr;
    CCMenu* m_menu;

private:
    SheetInUse m_sheet{"Image/travernAnimal.plist"};
};

// The lesson of a teacher, for one of them.
class TavernAddAttr : public TavernPointsPanel {
public:
    TavernAddAttr(const Tavern::Lesson& lesson, CCTarvernDialog* tavern);

private:
    void confirm();
    void learn();

    const Weak<CCTarvernDialog> m_tavern;
};

// The points that have been gathered, step by step. While the button is held they go on.
class TavernAddAttrExt : public TavernPointsPanel {
public:
    TavernAddAttrExt();

private:
    void resetButtonInfo();  // goes on to the next attribute
    void learn();
    void learnt();

    CCMenuItem *m_kindButton, *m_okButton;
    MyMenuLongPress* m_okMenu;
    double m_switchedAt = -1;  // to the next attribute, by itself
};
