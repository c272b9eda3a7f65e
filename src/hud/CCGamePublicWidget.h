// The overlay of the city, the harbour, the campaigns, and the maps in scenes/maps/. PlayerCard, TopBar, MenuBar and
// EventIcons draw most of it. hud/openers/ has the functions of most buttons.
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
    static constexpr int Tag = 20;  // the overlay's tag on its scene

    // `isMainCity` is also true at the harbour.
    explicit CCGamePublicWidget(bool isMainCity);
    // Null if the running scene, for example a battle, has no such overlay.
    static CCGamePublicWidget* ofRunningScene();
    // Requests data for the icons, and for the screens that the buttons open.
    static void load();

    // Opens the hub of the daily activities on the overlay's own scene, even if that scene is still fading in.
    void enterDailyMission();

    // The main menu. Its buttons depend on the level of the main building.
    void updateMenuBar1();
    void openMenu();
    void closeMenu();

    // `pose` asks the player one of these questions. `agree` has the same effect as his answer "yes".
    enum Question { Quit = 1, CityBattle = 4, WorldFight = 5, CrossPlunder = 6, WorldBoss = 7 };
    void pose(Question question);
    void agree(Question question);

    // The button's position is that of its upper left corner.
    CCMenuItemSprite* addButton(CCMenu* menu, const Button& button, Openers::Opener* pressed);

    CCMenu* m_topMenu = nullptr;  // buttons that don't move with the main menu
    PlayerCard* m_card = nullptr;
    TopBar* m_topBar = nullptr;
    MenuBar* m_menuBar = nullptr;
    EventIcons* m_iconMenu = nullptr;
    CCNoticeLayer* m_noticeLayer = nullptr;
    // Two buttons in the middle of the screen. The first one appears when the player reaches a higher level, the second
    // one while he can grab a red envelope.
    CCMenuItemSprite *m_masterInfoButton = nullptr, *m_redEnvelopeNoticeButton = nullptr;
    CCMenuItemSprite* m_targetItem = nullptr;  // opens the target tasks

private:
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void keyBackClicked() override;

    void refresh(float = 0);
    void showNews();
    void loadTargetLayer(float);
    void loadGuideLayer(float);

    // The node that shows or hides `m_targetItem`. `loadTargetLayer` runs each time the scene has appeared, for example
    // after a battle, and creates this node only if it doesn't exist yet.
    Weak<CCNode> m_targetControl;
    std::vector<uint32_t> m_news;              // ids of messages that had just arrived at the last refresh
    std::map<Question, Weak<CCNode>> m_calls;  // the open questions, except `Quit`
};
