// A game with sixteen jars. The player breaks them to win the prizes that are shown above.
#pragma once
#include <bitset>

#include "state/JarGame.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CCLabelBMFont;

class CCPlayJarDialog : public Dialog {
public:
    explicit CCPlayJarDialog(JarGame::Type type = JarGame::Usual);
    ~CCPlayJarDialog() override;

private:
    void build();
    void load(float);
    void deal();
    void showPrices();
    void showRecords(CCNode* lines, const std::list<Protocol::PlayJarRecord>& records, float y);
    void showGold(float);
    void markWon(size_t prize);
    void switchGame();

    void swingAt(size_t jar);
    void strike(size_t jar);
    void jarHit();
    void breakJar(size_t jar, float delay);
    void fly(CCSprite* picture, size_t jar, size_t prize, Callback<> landed);
    CCSprite* prizePicture(size_t prize, float side);
    void announce(size_t prize, const char* gap);

    void askForBomb();
    void dropBomb();
    void explode();
    void askForDeal(float = 0);
    void redeal();

    bool isHigh() const { return m_type == JarGame::High; }
    std::string jarStem() const { return isHigh() ? "zbtx_8" : "zbtx_5"; }
    int64_t bombPrice() const { return JarGame::bombPrice(int(JarGame::Jars - m_broken.count())); }
    bool isBusy() const {
        return !m_jars[0] || m_isDealing || isAsking(S_2_C_PLAY_JAR_HIT, S_2_C_PLAY_JAR_BOMB, S_2_C_PLAY_JAR_RESET);
    }

    const JarGame::Type m_type;
    std::vector<CCXMLData> m_prizes;
    std::list<SheetInUse> m_sheets;
    const SoundInUse m_hitSound{"Sound/29-Choose.mp3"}, m_bombSound{"Sound/41-Bomb.mp3"},
        m_dealSound{"Sound/20-Reincarnation.mp3"};

    CCMenu* m_menu = nullptr;
    std::array<CCMenuItemSprite*, JarGame::Jars> m_jars{};
    std::vector<CCSprite*> m_prizeIcons;
    CCSprite* m_freeSprite = nullptr;
    CCLabel *m_hitPriceLabel = nullptr, *m_bombPriceLabel = nullptr;
    CCLabelBMFont* m_goldLabel = nullptr;
    CCNode *m_records = nullptr, *m_myRecords = nullptr;

    std::bitset<JarGame::Jars> m_broken, m_won;
    uint32_t m_shownGold = 0;
    int m_travellingPrizes = 0;
    bool m_hammerBusy = false, m_isDealing = false;
};

// The same game with better prizes, for players from level 170.
class CCPlayHighJarDialog : public CCPlayJarDialog {
public:
    CCPlayHighJarDialog() : CCPlayJarDialog(JarGame::High) {}
};
