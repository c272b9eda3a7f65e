// The card of an etching. Dialogs lay it out like any other widget; everywhere else the scene has one that floats.
//
//     CCEtchInfoPanel::sharedEtchInfoPanel(true)->showEtchInfo(29, etchId, {400, 60});
#pragma once
#include "features/items/InfoCard.h"

class CCEtchInfoPanel : public InfoCard {
public:
    explicit CCEtchInfoPanel(bool showsClose = false, bool floats = false);
    static CCEtchInfoPanel* sharedEtchInfoPanel(bool showsClose);
    static void closeShared();  // where there is one

    // The kind is a reward's type. Without a place the card stays where it is.
    void showEtchInfo(int kind, int etchId, CCPoint at = {});
    void showCloseItem(bool shown) { show(m_close, shown); }
    void close() { setVisible(false); }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

private:
    CCMenuItem* m_close;
};
