// The workshop: the player produces goods and sells them for silver.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCWorkShopDialogNew : public CCDialogBase1 {
public:
    CCWorkShopDialogNew();
    ~CCWorkShopDialogNew() override;

private:
    // The first two values are also the option numbers that `showCrit` and `chooseCrit` work with.
    // They must remain 1 and 2.
    enum Tag { FirstOption = 1, SecondOption, Produce, Sell };
    void initUI();
    void load();
    void updateInfos();
    void showCrit(int choice);
    // Reads the choice from the boxes, as no field stores it.
    uint8_t shownCrit() const;

    void OnClick(int tag) override;
    bool isBusy() const;
    void chooseCrit(int option);
    bool mustForce() const;
    void offerForcing();
    void produce();
    void force();
    void produced(int pieces);
    void sell();
    void sold();

    // Held as a member, so the sheet stays in use as long as the dialog exists.
    const SheetInUse m_coinSheet{"Image/Anim/Collection.plist"};
    const SoundInUse m_work{"Sound/7-Production.mp3"}, m_coins{"Sound/5-Collect.mp3"};
    // This and the pointers below are null until `initUI` has created the controls.
    CCSprite* m_bar = nullptr;
    CCLabel *m_levelLabel = nullptr, *m_progressLabel = nullptr, *m_stockLabel = nullptr, *m_valueLabel = nullptr,
            *m_freeLabel = nullptr;
    CCMenuItem *m_firstBox = nullptr, *m_secondBox = nullptr, *m_produceButton = nullptr, *m_sellButton = nullptr;
};
