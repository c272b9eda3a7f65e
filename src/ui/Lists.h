// Scrolling lists on a panel, and the menus in them.
#pragma once
#include "engine/CCMenu.h"
#include "engine/CCScrollView.h"

// As `Dialog::addList`, on any parent.
template <class List>
List* addListTo(CCNode* parent, List* list, CCPoint at, CCSize size, int z = 0) {
    list->setInitInfo(true, {}, at, size);
    list->InitUi();
    parent->addChild(list, z);
    return list;
}

// Its buttons take no touches where they are scrolled out of sight.
template <class Menu>
Menu* keptInView(Menu* menu, const CCScrollView* list) {
    menu->setViewPosition(list->getPosition());
    menu->setViewContent(list->getViewSize());
    return menu;
}
