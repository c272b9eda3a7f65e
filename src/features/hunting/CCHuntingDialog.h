// The hunting ground. In a normal hunt, the player shoots at animals until he has no points left. Each shot and each
// escaped animal costs points. The other hunts bring their rewards at once.
#pragma once
#include <memory>

#include "net/messages/hunting.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CCHuntingAnimalLayer;
class CCLabelBMFont;

class CCHuntingDialog : public Dialog {
public:
    CCHuntingDialog();

    // `reduceJS` takes points away. `updateBenefit` shows the rewards so far.
    void reduceJS(int points);
    void updateBenefit();

    void menuCloseCallback(CCObject* sender = nullptr) override;
    bool ccTouchBegan(CCTouch* touch) override;

private:
    struct Animals {
        const SheetInUse bear{"Image/Anim/hunting/DL_bear.plist"}, chicken{"Image/Anim/hunting/DL_chicken.plist"},
            deer{"Image/Anim/hunting/DL_deer.plist"}, pig{"Image/Anim/hunting/DL_pig.plist"},
            rabbit{"Image/Anim/hunting/DL_rabbit.plist"}, tiger{"Image/Anim/hunting/DL_tiger.plist"},
            shots{"Image/Anim/hunting/DL_sj.plist"};
    };

    void resCheckRes();
    void buildPlates();
    void buildStartButtons();
    CCLabelBMFont* addNumber(const char* key, float x, int32_t value);
    void loadInfo();
    void buildBar();
    void tellSilence(float);

    void setHunter(uint32_t generalId);
    void chooseHunter(int generalId, int);
    void showExperience();

    void OnClick(int mode) override;
    void start(int mode);
    void refill();
    void answered();
    void begin();
    void showResult();
    void reduceEnd();
    void nextRound(float = 0);

    std::unique_ptr<Animals> m_animals;
    CCMenu *m_menu, *m_startMenu;
    CCHuntingAnimalLayer* m_field = nullptr;
    int m_points;
    uint32_t m_hunterId = 0;
    CCSprite* m_hunter = nullptr;
    CCLabel *m_hunterName, *m_hunterLevel, *m_hunterLimit, *m_runningLabel = nullptr, *m_noHuntsLabel;
    CCLabelBMFont *m_pointsLabel, *m_silverLabel, *m_meritLabel, *m_ordersLabel, *m_leftLabel;
};
