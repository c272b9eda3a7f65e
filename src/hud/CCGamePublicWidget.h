// What lies over every map: the player's card and goods, the main menu, and the icons of what goes on. Each is a class
// of its own (PlayerCard, TopBar, MenuBar, EventIcons); what a button does stands in hud/openers/.
#pragma once
#include <map>

#include "engine/CCDirector.h"
#include "hud/openers/Openers.h"
#include "ui/Widgets.h"

class CCNoticeLayer;
class EventIcons;
class MenuBar;
class PlayerCard;
class TopBar;

class CCGamePublicWidget : public CCLayer, public Widgets, CCKeyHandler {
public:
    static constexpr int Tag = 20;  // on its scene

    // The harbour counts as a part of the main city.
    explicit CCGamePublicWidget(bool isMainCity);
    // Null where the running scene has none.
    static CCGamePublicWidget* ofRunningScene();
    // Asks for what the screens behind the buttons count on.
    static void load();

    // Opens the hub of the daily activities on the overlay's own scene, which may still be on its way in.
    void enterDailyMission();

    // The main menu. Its buttons depend on the level of the main building.
    void updateMenuBar1();
    void openMenu();
    void closeMenu();

    // What the overlay asks the player, and what his yes leads to. `agree` does that without a question.
    enum Question { Quit = 1, CityBattle = 4, WorldFight = 5, CrossPlunder = 6, WorldBoss = 7 };
    void pose(Question question);
    void agree(Question question);

    // Placed by its upper left corner.
    CCMenuItemSprite* addButton(CCMenu* menu, const Button& button, Openers::Opener* pressed);

    CCMenu* m_topMenu = nullptr;  // the buttons that are always there
    PlayerCard* m_card = nullptr;
    TopBar* m_topBar = nullptr;
    MenuBar* m_menuBar = nullptr;
    EventIcons* m_iconMenu = nullptr;
    CCNoticeLayer* m_noticeLayer = nullptr;
    // Both lie in the middle of the screen and are hidden until there is a reason for them.
    CCMenuItemSprite *m_masterInfoButton = nullptr, *m_redEnvelopeNoticeButton = nullptr;
    CCMenuItemSprite* m_targetItem = nullptr;  // the target tasks

private:
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void keyBackClicked() override;

    void refresh(float = 0);
    void showNews();
    void loadTargetLayer(float);
    void loadGuideLayer(float);

    Weak<CCNode> m_targetControl;              // of the target tasks, kept while a battle hides the map
    std::vector<uint32_t> m_news;              // that had just arrived at the last refresh
    std::map<Question, Weak<CCNode>> m_calls;  // to a war, until he answers
};
