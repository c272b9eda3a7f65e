// The stable. It shows one horse, `G::s_horseId`, which the player unlocks and trains.
#pragma once
#include <array>
#include <list>

#include "net/messages/horses.h"
#include "ui/CCDialogUiExt.h"
#include "ui/DoubleTap.h"
#include "ui/ScreenMedia.h"

class CCHorseShowArea;
class CCLabelBMFont;
class HorseSprite;
namespace Horses {
struct Stars;
}

class HorseDialog : public CCDialogUiExt<HorseDialog> {
public:
    // Automatically buys up to `count` rushes, at most one per second. A rush brings experience at once.
    void beginOneKeyTrain(int count);

private:
    enum Tag {
        Help = 300,
        Leave,
        Train,
        Rush,
        OneKey,
        Attributes,
        Choose,
        LevelUp,
        Unlock,
        BuyPlace = 311,
        Biography,
        Show
    };

    // Defined in HorseDialogLayout.cpp:
    void OnInit() override;
    void resourceCheck();
    void initUI();
    void addBonusRows();
    void addSidePanel();
    void addStarRow();
    void addButtons();
    void addLockLayer();
    void updataTips(float = 0);

    // Defined in HorseDialogValues.cpp:
    void update(float) override;
    void setHorseInfo();
    void updateHorseInfo();
    void updateEffectRows(CCXMLData horse);
    void updateAttrRows(CCXMLData horse, const Horses::Stars& stars);
    void updateStars(const Horses::Stars& stars);
    void updateButtons(const Horses::Stars& stars);
    void updateTraining();
    void updateHorseInspireTime(float = 0);
    void runUnlockHorseAction(bool isUnlocked);
    static void runActionByTargetAndType(CCNode* target, const char* prefix, int frames, CCPoint at, float scaleX = 1);
    void runHaveNewStarAction(uint64_t exp, uint32_t rate);

    // Defined in HorseDialog.cpp, except `isOneKeyRunning`:
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    template <class Message>
    void sendAndWait(const Message& message, uint32_t reply, Callback<> granted);
    void unlocked(int horse);
    void leveledUp(int horse);
    void getHorseInfo(float = 0);
    void one30SUpdateInfo(float);
    void listArrived();
    void train();
    void trained(int horse);
    void offerRush();
    void agreed(bool isInspiration);
    void rush();
    void rushed(int horse, uint32_t paid);
    void offerInspiration(int64_t cost);
    void inspire();
    void offerPlace();
    void placeBought(uint32_t count);
    void offerOneKeyTrain();
    void updateOneKeyTrain(float = 0);
    void closeOneKeyTrain();
    bool isOneKeyRunning() const { return !m_menu->isVisible(); }

    int m_horseId = 0, m_bloodId = 0;
    // True if the horse has all stars of the last level. Instead of a rush, which brings experience at once, the player
    // can then buy an inspiration, with which all horses train faster for a while.
    bool m_isTopLevel = false;
    int m_oneKeyLeft = 0;
    DoubleTap m_taps;
    bool m_isPolling = false;
    uint64_t m_shownExp = 0;
    std::list<SheetInUse> m_sheets;

    CCSprite *m_panel = nullptr, *m_levelSprite = nullptr, *m_expBar = nullptr;
    HorseSprite* m_horseSprite = nullptr;
    CCLabel *m_stateLabel = nullptr, *m_expRateLabel = nullptr, *m_achieveLabel = nullptr, *m_inspireLabel = nullptr,
            *m_inspireTimeLabel = nullptr, *m_expLabel = nullptr, *m_expFullLabel = nullptr,
            *m_rushesLeftLabel = nullptr, *m_trainingCountLabel = nullptr, *m_nameLabel = nullptr,
            *m_unlockLabel = nullptr;
    std::array<CCLabel*, 12> m_effectNameLabels{}, m_effectValueLabels{};
    std::array<CCLabel*, 6> m_attrLabels{}, m_nextAttrLabels{};
    std::array<CCSprite*, 10> m_starSlots{}, m_litStars{};
    CCMenu* m_menu = nullptr;
    CCMenuItem *m_trainButton = nullptr, *m_rushButton = nullptr, *m_oneKeyButton = nullptr, *m_levelUpButton = nullptr,
               *m_buyPlaceButton = nullptr;
    CCNode* m_lockLayer = nullptr;
    CCHorseShowArea* m_showArea = nullptr;
    Weak<CCSprite> m_topLevelEffect;
};
