// The popup of a building. Raises the building's level, and has buttons for what the player can do there.
#pragma once
#include "config/CCXMLData.h"
#include "ui/CCNoticeLayer.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CCLabelBMFont;

class CCMainCtiyDialog : public Dialog {
public:
    explicit CCMainCtiyDialog(int building);
    void menuLvlupCallback(CCObject* = nullptr);

    static int getTradeFoodNum(int level);  // limit of the food trade at this market level; the black market has none
    // Applies a pending change of the main building's lock if its time has come. True if the building is locked now.
    static bool updateCityLock();

private:
    void buildPanel();
    void buildButtons();
    void getMenuItem(int place, int tag, const std::string& caption);
    CCLabel* addLine(float y, float size, ccColor3B color = White, CCPoint anchor = BottomLeft);
    void refuse(const std::string& key) { m_noticeLayer->showMsg(key, "0xff0000", {400, 240}); }
    void showLevel();
    int levelUpCost() const;
    int levelUpSeconds() const;

    // The building's buttons, and the countdown to the next harvest or free draft.
    void menuCallback(CCObject* button);
    void updateTimer(float = 0);
    void showTimer(int tag, bool isReady, CCLabelBMFont* label, int64_t seconds);
    void harvest();
    void harvested();
    void enterPort();
    void checkPort();

    // Raising the building to the next level, and moving the city to an area that allows a higher level.
    std::string whyNotHigher() const;
    bool hasFreeBuilder() const;
    void raise();
    void freeBuilder();
    void offerMove(int tier);
    void moveCity(int cityId);

    // The lock keeps the main building at its level. Other buildings have no lock.
    void setMainCityLockUi();
    void updateMainCityLockTime(float = 0);
    void mainCityLockCallback();
    void switchLock();
    // Asks the player to confirm one of two actions: moving the city, or cancelling a pending change of the main
    // building's lock.
    void offer(const std::string& text, const char* ok, const char* cancel, Callback<> agreed);

    const int m_building;
    const CCXMLData m_info;
    const SheetInUse m_harvestSheet{"Image/harvest.plist"};
    const SoundInUse m_harvestSound{"Sound/15-Reap.mp3"}, m_draftSound{"Sound/12-Conscription.mp3"};
    CCSprite *m_background, *m_panel;
    CCMenu* m_buttonMenu;
    CCNoticeLayer* const m_noticeLayer = add(this, make<CCNoticeLayer>(), {}, 5);
    CCLabel *m_levelLabel = nullptr, *m_costLabel = nullptr, *m_buildTimeLabel = nullptr, *m_descriptionLabel = nullptr;
    CCLabelBMFont *m_harvestTimerLabel, *m_draftTimerLabel;
    CCMenuItem *m_lockedStateItem = nullptr, *m_unlockedStateItem = nullptr;
    CCLabel* m_lockLabel = nullptr;
};
