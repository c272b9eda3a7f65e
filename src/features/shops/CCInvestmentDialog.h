// Sells investment plans for gold, or for a separate kind of silver (`G::charInfo.investment`). The player can buy each
// plan once. The server pays the returns later.
#pragma once
#include "ui/Dialog.h"

class CCInvestmentDialog : public Dialog {
public:
    explicit CCInvestmentDialog(int kind);  // `Packet_C2S_Investment_Info::Gold` or `Silver`

private:
    struct CinvestmentInfo {
        int id, price, cardFigure, confirmFigure;
        CCMenuItem* button = nullptr;
    };
    void createInvestmentItem(CCNode* page, CCMenu* menu, int place);
    void OnClick(int place) override;
    void onOk(size_t place);
    void revInvestMsg(size_t place);
    void markBought(const CinvestmentInfo& plan);
    void markAllBought();
    uint8_t kind() const;

    const bool m_isGold;
    std::vector<CinvestmentInfo> m_plans;
};
