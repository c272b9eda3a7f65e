// The older soul screen. The player attacks stars to win the souls of four beasts.
#pragma once
#include "features/general_soul/CAutoAttackDialog.h"
#include "ui/ScreenMedia.h"

class CCLabelBMFont;
class CCNoticeLayer;

class CCGeneralSoulDialog : public Dialog {
public:
    CCGeneralSoulDialog();

    // Shows the server's latest data, and continues the automatic attacks. Does nothing while the answer to an attack
    // is missing.
    void updataInfo();

    // `beast` is 0 to 3, in the order of the fields in the messages.
    static void addBeast(CCNode* parent, size_t beast, CCPoint at);
    template <class Message>
    static int32_t valueOf(const Message& message, size_t beast) {
        return std::array{message.dragon, message.tiger, message.basaltic, message.suzaku}[beast];
    }

private:
    enum { Equip, Fete, Protect, Report, Sacrifice, Pray, Automatic, AutomaticType, Skip, Leave, FirstStar };
    static constexpr int SacrificeStar = 3, PrayStar = 4;  // the first star is 0

    void build();
    void addButtons(CCNode* background, CCMenu* menu);
    void addStars(CCMenu* menu);
    void OnClick(int tag) override;
    std::string autoTypeText() const;

    void warn(const std::string& key);
    // True if the player uses the protection, but lacks the gold for it.
    bool refusesProtection();
    // True if the player lacks the souls for an attack on this star.
    bool refusesWithoutSouls(int star);
    void sacrifice();
    void pray();

    void attack(int star);
    void attacked(int star, bool wasProtected);
    void showWin(int star, size_t beast);
    void onComfirm(int attacks);
    void stopAutoAttack();

    std::optional<SheetInUse> m_sheet;
    std::array<CCMenuItem*, 6> m_starItems{};
    std::array<CCSprite*, 6> m_starEffects{};
    std::array<CCLabelBMFont*, 4> m_beastValueLabels{};
    CCLabelBMFont* m_soulPointLabel = nullptr;
    CCMenuItem *m_protectButton = nullptr, *m_reportButton = nullptr, *m_skipButton = nullptr,
               *m_sacrificeButton = nullptr, *m_prayButton = nullptr, *m_closeButton = nullptr;
    CCLabel *m_autoTypeLabel = nullptr, *m_autoAttackLabel = nullptr;
    CCNoticeLayer* m_noticeLayer = nullptr;
    AutoAttackMode m_autoType = AUTO_ATTACK_BY_SOUL;
    // The highest lit star. If no star is lit, the variable keeps its last value.
    int m_currentStar = -1;
    int m_autoAttackLeft = 0;
    bool m_isAttacking = false, m_isAutomatic = false;
};
