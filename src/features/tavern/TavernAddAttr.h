// The player selects the general who gets attribute points in the tavern.
#pragma once
#include "features/tavern/Tavern.h"
#include "ui/Dialog.h"
#include "ui/NextChoice.h"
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

// Gives a guest's lesson to one general.
class TavernAddAttr : public TavernPointsPanel {
public:
    TavernAddAttr(const Tavern::Lesson& lesson, CCTarvernDialog* tavern);

private:
    void confirm();
    void learn(uint32_t generalId);

    const Weak<CCTarvernDialog> m_tavern;
};

// Gives the collected attribute points to generals, one point or 100 soldiers at a time.
class TavernAddAttrExt : public TavernPointsPanel {
public:
    TavernAddAttrExt();

private:
    void resetButtonInfo();  // selects the next attribute
    void learn();
    void learnt();

    CCMenuItem *m_kindButton, *m_okButton;
    MyMenuLongPress* m_okMenu;
    NextChoice<std::pair<int, uint32_t>> m_next;  // by the attribute and the general
};
