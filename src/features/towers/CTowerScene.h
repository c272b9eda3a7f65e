// A floor of the trials tower. The player fights the guards one after the other, and the master at the end.
#pragma once
#include <optional>

#include "config/CCXMLData.h"
#include "engine/CCLayer.h"
#include "ui/ScreenMedia.h"
#include "ui/Widgets.h"

class MapPicture;

class CTowerScene : public CCScene {
public:
    explicit CTowerScene(unsigned floor);
};

class CTowerLayer : public CCLayer, public Widgets {
public:
    CTowerLayer(unsigned floor, CCScene* scene);
    // Lets the player attack again. Call it when the dialog with the result closes.
    void setFinishDialog() { m_isFinished = false; }

private:
    void onEnter() override;
    void cleanup() override;
    void OnClick(int tag) override;

    void resCheck(bool hasPictures);
    void leave(float = 0);
    void addGuards();
    void addButtons();

    void attack(size_t guard);
    void waitBattleRes();
    void runPassAction();
    void waitPass();
    void runNotPassAction();
    void announceBattle(const char* outcomeKey);
    void finish(bool isPassed, int z);

    void inspire(int kind);
    void waitInspireRes();

    const unsigned m_floor;
    const std::vector<CCXMLData> m_guards;  // the last one is the master
    std::optional<SheetInUse> m_sheet;
    const SoundInUse m_moveSound{"Sound/39-Move.mp3"}, m_fightSound{"Sound/40-Fight.mp3"};

    MapPicture* m_background = nullptr;
    CCMenu* m_menu = nullptr;
    std::vector<CCMenuItemSprite*> m_guardButtons;
    CCMenuItem *m_autoEnter = nullptr, *m_autoPlay = nullptr, *m_inspireButtons[2]{};
    CCLabel* m_inspireLabels[2]{};
    CCSprite *m_hero = nullptr, *m_targetMark = nullptr;

    size_t m_current = 0;
    int m_failures = 0;
    bool m_playsReports = false, m_isFighting = false, m_isFinished = false;
};
