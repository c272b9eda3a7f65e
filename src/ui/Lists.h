// Functions for scrolling lists, and for the menus in them.
#pragma once
#include "engine/CCMenu.h"
#include "engine/CCScrollView.h"

// Like `Dialog::addList`, but for any parent.
template <class List>
List* addListTo(CCNode* parent, List* list, CCPoint at, CCSize size, int z = 0) {
    list->setInitInfo(true, {}, at, size);
    list->InitUi();
    parent->addChild(list, z);
    return list;
}

// Makes the buttons of the menu ignore touches while they are scrolled out of view.
template <class Menu>
Menu* keptInView(Menu* menu, const CCScrollView* list) {
    menu->setViewPosition(list->getPosition());
    menu->setViewContent(list->getViewSize());
    return menu;
}
