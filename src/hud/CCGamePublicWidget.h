// The overlay of the city, the harbour, the campaigns, and the maps in scenes/maps/: the player's portrait and
// resources, the main menu, and icons for current events. Each part is a class: PlayerCard, TopBar, MenuBar and
// EventIcons. hud/openers/ has the functions of the buttons.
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
    // Null if the running scene has no such overlay, like a battle.
    static CCGamePublicWidget* ofRunningScene();
    // Requests data for the icons, and for the screens that the buttons open.
    static void load();

    // Opens the hub of the daily activities on the overlay's own scene, even if that scene is still fading in.
    void enterDailyMission();

    // The main menu. Its buttons depend on the level of the main building.
    void updateMenuBar1();
    void openMenu();
    void closeMenu();

    // The overlay's questions to the player. `pose` asks a question. `agree` has the same effect as the answer "yes".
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

    // Shows the button for the target tasks, which are the next three goals of a new player. This node still exists
    // when the player returns from a battle, so `loadTargetLayer` must not add another.
    Weak<CCNode> m_targetControl;
    std::vector<uint32_t> m_news;              // ids of messages that had just arrived at the last refresh
    std::map<Question, Weak<CCNode>> m_calls;  // the open questions, except `Quit`
};
