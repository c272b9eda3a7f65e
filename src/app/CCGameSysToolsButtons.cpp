/*
 * Builds picture buttons and puts them into a menu. Both public functions make the item from
 * sprite frames and pass it to addButton(), which places it, centres the title on it and hands it
 * to the menu. They differ in that one writes the title as a label and the other takes a ready
 * node.
 */
#include "app/CCGameSysTools.h"
#include "engine/CCLabel.h"
#include "engine/CCMenu.h"
#include "engine/CCSprite.h"

static CCMenuItemSprite* addButton(CCMenuItemSprite* button, CCPoint at, CCNode* title, CCMenu* menu, int z) {
    button->setPosition(at);
    title->setPosition(button->getContentSize().width / 2, button->getContentSize().height / 2);
    button->addChild(title, 2);
    // A `z` of 0 selects the default order 10, so no caller can get order 0: 3 stays 3, and 0
    // becomes 10.
    menu->addChild(button, z ? z : 10);
    return button;
}

CCMenuItemSprite* CCGameSysTools::createItem(const std::string& normal, const std::string& selected,
                                             Callback<CCObject*> pressed, CCPoint at, const std::string& title,
                                             CCMenu* menu, const std::string& disabled, int z) {
    auto* button =
        make<CCMenuItemSprite>(CCSprite::fromFrame(normal), CCSprite::fromFrame(selected),
                               disabled.empty() ? nullptr : CCSprite::fromFrame(disabled), std::move(pressed));
    return addButton(button, at, make<CCLabel>(title, 20), menu, z);
}

CCMenuItemSprite* CCGameSysTools::createItemBySprite(const std::string& normal, const std::string& selected,
                                                     Callback<CCObject*> pressed, CCPoint at, CCNode* title,
                                                     CCMenu* menu) {
    auto* button =
        make<CCMenuItemSprite>(CCSprite::fromFrame(normal), CCSprite::fromFrame(selected), std::move(pressed));
    return addButton(button, at, title, menu, 0);
}
