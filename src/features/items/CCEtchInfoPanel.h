// A card that shows an etching. Etchings improve equipment. A dialog can contain a card of its own. There is also a
// shared card, which floats above the scene:
//
//     CCEtchInfoPanel::sharedEtchInfoPanel(true)->showEtchInfo(EtchingKind::First, etchId, {400, 60});
#pragma once
#include "features/items/InfoCard.h"

class CCEtchInfoPanel : public InfoCard {
public:
    explicit CCEtchInfoPanel(bool showsClose = false, bool floats = false);
    static CCEtchInfoPanel* sharedEtchInfoPanel(bool showsClose);
    static void closeShared();  // does nothing if no card is open

    // `kind` is the reward type of the etching. Without `at` the card stays where it is.
    void showEtchInfo(int kind, int etchId, CCPoint at = {});
    void showCloseItem(bool shown) { show(m_close, shown); }
    void close() { setVisible(false); }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

private:
    CCMenuItem* m_close;
};
