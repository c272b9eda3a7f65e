#include "hud/MenuBar.h"

#include <span>
#include <utility>

#include "engine/CCAction.h"
#include "hud/CCGamePublicWidget.h"
#include "ui/Tips.h"

namespace {

// `level` is the level of the main building that unlocks the button.
struct Entry {
    Frames frames;
    const char* title;
    int level;
    Openers::Opener* open;
    float titleY = 20;
};
constexpr Entry rowEntries[] = {
    {{"f55.png", "f55_2.png"}, "f75.png", 1, Openers::menuMainCityCallback},
    {{"f61.png", "f61_2.png"}, "f83.png", 1, Openers::menuFBCallback},
    {{"f60.png", "f60_2.png"}, "f76.png", 1, Openers::menuTaskCallback},
    {{"f59.png", "f59_2.png"}, "f77.png", 1, Openers::menuGeneralCallback},
    {{"f58.png", "f58_2.png"}, "f78.png", 1, Openers::menuEqCallback},
    {{"f57.png", "f57_2.png"}, "f79.png", 9, Openers::menuTechCallback},
    {"f103", "f104.png", 1, Openers::menuChatCallback},
    {{"f56.png", "f56_2.png"}, "f80.png", 11, Openers::menuCropsCallback},
    {{"f97.png", "f97_2.png"}, "f81.png", 75, Openers::menuPoliticsCallback},
};
constexpr Entry columnEntries[] = {
    {{"f65.png", "f65_2.png"}, "f86.png", 1, Openers::menuAccCallback, 0},
    {{"f62.png", "f62_2.png"}, "f82.png", 3, Openers::menuAreaCallback, 0},
    {{"f63.png", "f63_2.png"}, "f84.png", 4, Openers::menuWorldCallback, 0},
    {{"f64.png", "f64_2.png"}, "f85.png", 11, Openers::menuResourceCallBack, 0},
    {"f174", "f175.png", 120, Openers::menuHomeCallback},
};
// The positions of the buttons. The row goes from the toggle button to the left, and the column goes upwards. The fifth
// button of the column lies beside the lowest one.
constexpr CCPoint rowPlaces[] = {{619, 88}, {542, 88}, {466, 88}, {391, 88}, {319, 88},
                                 {243, 88}, {162, 88}, {86, 88},  {8, 88}};
constexpr CCPoint columnPlaces[] = {{705, 172}, {705, 247}, {705, 319}, {705, 391}, {619, 172}};

}  // namespace

MenuBar::MenuBar(CCGamePublicWidget& hud)
    : m_row{add(this, make<MyMenuNotPass>()), {90, 0}, {}}, m_column{add(this, make<MyMenuNotPass>()), {0, -90}, {}} {
    const auto addEntries = [&](Bar& bar, std::span<const Entry> entries) {
        for (const Entry& entry : entries) {
            bar.buttons.push_back(hud.addButton(bar.menu, {0, entry.frames, "", {}}, entry.open));
            addSpriteFrame(bar.buttons.back(), entry.title, {48, entry.titleY});
        }
    };
    addEntries(m_row, rowEntries);
    addEntries(m_column, columnEntries);

    auto* toggle = hud.addTextBtn(hud.m_topMenu, {0, "f49", "", {713, 86}}, {this, &MenuBar::toggle});
    toggle->setAnchorPoint(TopLeft);
    toggle->setScale(0.9f);
    m_inwards = addSpriteFrame(toggle, "f71.png", middle(toggle));
    m_outwards = addSpriteFrame(toggle, "f72.png", middle(toggle));
    m_backdrop = addSpriteFrame(hud.m_topMenu, "f73.png", {}, BottomLeft, -1);
    m_backdrop->setVisible(false);  // appears each time after the menu has slid open
    layOut();
    refresh();
}

void MenuBar::layOut() {
    m_level = G::mainLevel();
    const auto place = [level = m_level](Bar& bar, std::span<const Entry> entries, std::span<const CCPoint> places) {
        bar.count = 0;
        for (size_t i = 0; i < entries.size(); ++i) {
            CCMenuItemSprite* button = bar.buttons[i];
            button->setEnabled(level >= entries[i].level);
            button->setVisible(isOpen && button->isEnabled());
            if (button->isEnabled()) button->setPosition(places[size_t(bar.count++)]);
        }
        bar.menu->setPosition(isOpen ? CCPoint{} : bar.folded());
    };
    place(m_row, rowEntries, rowPlaces);
    place(m_column, columnEntries, columnPlaces);
}

void MenuBar::refresh() {
    m_inwards->setVisible(!isOpen);
    m_outwards->setVisible(isOpen);
    CCDataTools::CheckRedpointTip(m_column.buttons.back(), 0, {60, 75});
    // On maps that don't call `layOut` after an upgrade, this line notices the main building's new level.
    if (G::mainLevel() > m_level && !isScheduled(&MenuBar::follow)) layOut();
}

void MenuBar::toggle() {
    if (isScheduled(&MenuBar::follow)) return;  // the menu is still moving
    isOpen ? close() : open();
}
void MenuBar::open() {
    if (!std::exchange(isOpen, true)) slide();
}
void MenuBar::close() {
    if (std::exchange(isOpen, false)) slide();
}
void MenuBar::slide() {
    m_backdrop->stopAllActions();
    m_backdrop->setVisible(false);
    schedule(&MenuBar::follow);
    refresh();
    for (Bar* bar : {&m_row, &m_column}) {
        for (CCMenuItemSprite* button : bar->buttons) button->setVisible(!isOpen && button->isEnabled());
        bar->menu->setTouchEnabled(false);
        bar->menu->stopAllActions();
        bar->menu->runAction(isOpen ? Do::elasticOut(Do::moveTo(0.5f, {}), 1) : Do::moveTo(0.4f, bar->folded()));
    }
}

// Shows or hides each button when it moves past the toggle button.
void MenuBar::follow(float) {
    const auto pass = [](CCMenuItemSprite* button, int inside) {
        if (button->isEnabled() && (isOpen ? inside > 0 : inside < 0)) button->setVisible(isOpen);
    };
    for (CCMenuItemSprite* button : m_row.buttons)
        pass(button, 740 - int(button->getPosition().x + m_row.menu->getPosition().x + button->getContentSize().width));
    for (CCMenuItemSprite* button : m_column.buttons)
        pass(button, int(button->getPosition().y + m_column.menu->getPosition().y) - 154);

    if (m_row.menu->runningActions() || m_column.menu->runningActions()) return;
    m_row.menu->setTouchEnabled(true);
    m_column.menu->setTouchEnabled(true);
    unschedule(&MenuBar::follow);
    if (isOpen) m_backdrop->runAction(Do::sequence({Do::wait(0.3f), Do::show()}));
}
