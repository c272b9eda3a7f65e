// The smeltery: the player smelts iron and gold, and sells both for silver.
#pragma once
#include "net/messages/production.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CSmeltingDialog : public CCDialogBase1 {
public:
    CSmeltingDialog();

private:
    using Metal = Protocol::Packet_S2C_LoadSmeltInfo::Metal;
    enum Tag { CritOption = 1, GoldOption, Smelt, Buy, SellGold, SellIron };
    struct Row {
        CCSprite* picture;
        CCLabel *count, *value;
        CCMenuItem* sell;
    };
    void build();
    void load();
    void showAll();
    void showTimesLeft();
    void showMetal(Metal metal);

    void OnClick(int tag) override;
    template <class Message>
    void act(const Message& message, uint32_t reply) {
        if (!isBusy()) request(message, {reply});
    }
    bool isBusy() const;  // also true while the smeltery's data is being loaded
    void loaded();
    void smelted();
    void offerSmelt();
    void offerSale(Metal metal);
    void sold();

    std::optional<SheetInUse> m_sheet;
    CCSprite *m_back = nullptr, *m_bar = nullptr;
    CCLabel *m_qualityLabel = nullptr, *m_progressLabel = nullptr, *m_timesLabel = nullptr;
    CCMenuItem *m_critBox = nullptr, *m_goldBox = nullptr, *m_buyButton = nullptr;
    std::array<Row, 2> m_rows{};  // indexed by `Metal`
    Weak<CCSprite> m_animation;
    int m_grade = 0;  // the displayed grade of the iron, from 1. It is 0 until the first reply
};
