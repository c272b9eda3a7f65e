/*
 * Shows the souls that the player owns and how far the four slots of the selected general are
 * filled. Selecting a general in the column calls `updataSoulInfo`, which requests his data, and
 * the reply leads to `updataInfo`, which redraws the slots and the portrait. The numbers of owned
 * souls are also refreshed on their own by `showOwned`. Slots and beasts are numbered differently,
 * and `SoulSlots` translates between them.
 */
#include "features/general_soul/CCAppendGeneralSoulDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/numberedKey.h"
#include "features/general_soul/CCGeneralSoulDialog.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/character.h"
#include "state/general_soul.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

// `beast` is the index for the count labels and for `CCGeneralSoulDialog::valueOf`. The order on
// the screen differs from it: slot 0 belongs to beast 1, and slot 2 to beast 0.
static constexpr struct {
    const char* frames;
    CCPoint at;
    size_t beast;
} SoulSlots[] = {{"c236", {468, 267}, 1}, {"c237", {580, 380}, 2}, {"c238", {691, 269}, 0}, {"c239", {580, 157}, 3}};

CCAppendGeneralSoulDialog::CCAppendGeneralSoulDialog() {
    addSprite(this, "UI/a/a107.png", {400, 240});
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 50), {0, "c48", "politics.back", {700, 67}, Cream},
               {this, &Dialog::menuCloseCallback});
    m_generalsPanel = add(this, make<CCGeneralsPanel>(CCPoint{0, 25}), {9, 27});
    CCSprite* panel = addSprite(this, "UI/a/a397.png", {465, 240});
    m_portrait = add(panel, CCReourceManager::spriteWithSpriteFrameName("d756.png"), {439, 240});
    m_portrait->setScale(0.84f);
    m_portrait->setVisible(false);
    for (size_t beast = 0; beast < m_soulCountLabels.size(); ++beast) {
        // The beasts stand below each other in steps of 95, so beast 2 is at 370 - 190 = 180.
        const float y = 370 - 95 * float(beast);
        CCGeneralSoulDialog::addBeast(panel, beast, {80, y - 23});
        CCSprite* plate = addSprite(panel, "UI/a/a222.png", {160, y - 30});
        m_soulCountLabels[beast] = addNumber(plate, middle(plate));
        m_soulCountLabels[beast]->setString("0");
        addLabel(panel, game_str(numberedKey("politics.bb%d", int(beast) + 1)), {160, y});
    }
    addSlots();
    // Registered before the generals are loaded, so that a selection made during loading would not
    // be missed.
    m_generalsPanel->follow({this, &CCAppendGeneralSoulDialog::updataSoulInfo});
    m_generalsPanel->loadGenerals();
    // `CCGeneralSoulDialog` stays open under this dialog. Its automatic attacks may still change the numbers of owned
    // souls.
    await({S_2_C_GENERAL_SOUL_INFO}, &CCAppendGeneralSoulDialog::showOwned, EachTime);
}
// The dialog is optional, and `updataInfo` checks the pointer before it uses it.
void CCAppendGeneralSoulDialog::setGeneralSoulDialogRef(CCGeneralSoulDialog* dialog) { m_generalSoulDialog = dialog; }

// Adds the slots for the souls, and buttons to reset them. None of these buttons does anything.
void CCAppendGeneralSoulDialog::addSlots() {
    CCMenu* menu = add(this, make<MyMenu>());
    for (size_t i = 0; i < m_slots.size(); ++i) {
        CCMenuItem* button = addTextBtn(menu, {0, SoulSlots[i].frames, "", SoulSlots[i].at});
        m_slots[i] = {button, addLabel(button, "", middle(button) - CCPoint{0, 50}, Cream, 18),
                      addSpriteFrame(button, "d772.png", {2, 0}, BottomLeft)};
        // There is nothing to show until the first reply about a general arrives.
        m_slots[i].fill->setVisible(false);
    }
    // Keeps the uncropped rectangle, because `updataInfo` crops the sprites later. It has to be
    // read before that happens.
    m_fillFrameRect = m_slots[0].fill->getTextureRect();
    const float width =
        addTextBtn(menu, {0, "c235", "politics.soul.resetsoul", {550, 67}, Cream})->getContentSize().width;
    // The second button goes to the left of the first. With a width of 100 it is placed at 430,
    // which leaves a gap of 20 between buttons of equal width. It is visible only from VIP level
    // 6.
    show(addTextBtn(menu, {0, "c235", "politics.soul.goldresetsoul", {530 - width, 67}, Cream}),
         G::charInfo.vipLevel > 5);
}

void CCAppendGeneralSoulDialog::updataSoulInfo(uint32_t generalId) {
    request(Protocol::Packet_C2S_GeneralSoulEquipInfo{generalId}, {S_2_C_GENERAL_SOUL_EQUIP_INFO},
            &CCAppendGeneralSoulDialog::updataInfo, EachTime);
}
void CCAppendGeneralSoulDialog::showOwned() {
    for (size_t i = 0; i < m_slots.size(); ++i) {
        const size_t beast = SoulSlots[i].beast;
        const int32_t owned = CCGeneralSoulDialog::valueOf(G::generalSoulInfo, beast);
        // The labels are in the order of the beasts, the buttons in the order of the slots.
        m_soulCountLabels[beast]->setString(to_str(owned));
        m_slots[i].button->setEnabled(owned != 0);
    }
}
void CCAppendGeneralSoulDialog::updataInfo() {
    showOwned();
    for (size_t i = 0; i < m_slots.size(); ++i) {
        // One number contains both the level and the progress, which two functions of
        // `CCDataTools` extract.
        const int32_t packed = CCGeneralSoulDialog::valueOf(G::generalSoulEquipInfo, SoulSlots[i].beast);
        const auto& [button, level, fill] = m_slots[i];
        level->setString(game_str(numberedKey("politics.soul.bb%d", int(i))) +
                         to_str(CCDataTools::getSoulPreLevel(packed)));
        // Starts from the full rectangle each time, otherwise the cropping would add up. At a
        // height of 80 and a progress of 0.25, 20 remain. Progress above 1 counts as full.
        CCRect filled = m_fillFrameRect;
        filled.size.height *= std::min(CCDataTools::getSoulPreBill(packed), 1.f);
        fill->setTextureRect(filled);
        fill->setVisible(true);
    }
    m_portrait->setVisible(true);
    // Uses the column's selection at the time of the reply. If the table doesn't contain the
    // general, the portrait keeps its picture.
    if (const CCXMLData general = CCDataTools::getGeneralInfo(int(m_generalsPanel->getSelected())))
        CCReourceManager::spriteChangeFile(m_portrait, "Image/" + general.text("icon"));
    // Lets the dialog underneath refresh its display as well.
    if (m_generalSoulDialog) m_generalSoulDialog->updataInfo();
}
