// The warehouse of items. The player can also enlarge it here.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/NextChoice.h"
#include "ui/ScreenMedia.h"

// Forward declarations are enough here because the class only holds pointers to these types. Code
// that calls their methods must include their headers.
class CCNoticeLayer;
class ItemScroll1;
struct ItemData;

class CCStorageDialog : public CCDialogBase1 {
public:
    CCStorageDialog();
    void onExit() override;
    // The buttons are worked out again after each touch, as the touch may have changed what is
    // selected.
    void ccTouchEnded(CCTouch*) override { updateButtons(); }
    void updateItems() override;
    void userItem(uint32_t uniqueId);  // opens a gift box

private:
    enum Tag { AddCell = 1, Draw, Sell, Degrade, Use, DrawAll };
    void OnClick(int tag) override;
    void followCells(float);
    void updateButtons();
    // The default argument lets the method be called directly as well as by a timer that passes
    // the elapsed time.
    void tickTime(float = 0);
    void notice(const char* key, const char* color = "0xff0000", CCPoint at = {400, 240});
    bool refusesAsBusy();
    template <class Message>
    void act(const Message& message, uint32_t reply, Callback<> done);

    void doAddCell();
    // The price comes as a function and not as a number, so it can be read again after the
    // question has been opened.
    void offerCell(CostNotice question, const char* key, const char* paidKey, std::function<int64_t()> price,
                   Callback<> buy);
    void enlarge();
    void accelerate();
    void unlock();

    void draw(const ItemData* item, bool goesOn);
    void drawAll();
    bool refusesAsLocked(uint32_t uniqueId);
    void offerSale();
    void sell(uint32_t uniqueId);
    void offerDegrading();
    void degraded();
    void use();
    void useChest(uint32_t uniqueId);

    const SoundInUse m_coins{"Sound/5-Collect.mp3"};
    CCNoticeLayer* m_notices;
    ItemScroll1* m_grid;
    NextChoice<uint32_t> m_next;  // by the item's id in the table
    // These labels and the buttons below have no initial value. The constructor must set them
    // before `updateButtons` or another method uses them.
    CCLabel *m_sellPriceLabel, *m_cellPriceLabel;
    CCMenuItem *m_drawButton, *m_drawAllButton, *m_sellButton, *m_degradeButton, *m_useButton;
    int64_t m_cellPrice = 0;
    std::vector<std::pair<uint32_t, bool>> m_shownCells;
    uint32_t m_asked = 0;  // id of the reply to the last request of `act`
};
