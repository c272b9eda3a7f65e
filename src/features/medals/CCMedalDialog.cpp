/*
 * Shows the slots for worn medals and lets the player select a slot, empty it, fill it from a list
 * or buy another. `initUI` places the fixed parts once, while `updateInfos` rebuilds the slots
 * from the global state after a selection or a server reply. `m_selected`, 0 for none, ties the
 * marked slot to the take-off button and the list. Changes go to the server first and are drawn
 * when the reply arrives.
 */
#include "features/medals/CCMedalDialog.h"

#include "config/lookups/entries.h"
#include "features/medals/CSecondMedalDialog.h"
#include "features/medals/MedalListPanel.h"
#include "net/messages/character.h"
#include "net/messages/medals.h"
#include "state/medals.h"
#include "ui/CCOKDialog.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

static const DialogTab<CCMedalDialog> NAMELESS{Tab::Medals};

CCMedalDialog::CCMedalDialog() {
    buildWith({"Image/Medal.plist", "Image/Medal.pvr.ccz", "Image/Medal2.plist", "Image/Medal2.pvr.ccz",
               "UI/a/a867.png", "UI/a/a867_1.png", "UI/a/a867_2.png", "UI/a/a867_3.png", "UI/a/a867_4.png",
               "UI/a/a221_0.png", "UI/a/a221_2.png"},
              {this, &CCMedalDialog::initUI}, [this] { giveUp(100); });
}
void CCMedalDialog::initUI() {
    m_sheets.emplace();
    CCSprite* back = addSprite(this, "UI/a/a867.png", {10, 60}, BottomLeft);
    for (const float x : {70, 320, 570}) addSprite(back, "UI/a/a867_1.png", {x, 200});
    m_menu = add(this, make<MyMenu>(), {}, 100);
    addTextBtn(m_menu, {TakeOff, "c69", "dialog.medal.text7", {250, 35}, Cream});
    addTextBtn(m_menu, {List, "c69", "secondMedal.label.medalList", {400, 35}, Cream});
    if (G::mainLevel() >= 100)
        addTextBtn(m_menu, {Strengthen, "c69", "secondMedal.label.strengthening", {550, 35}, Cream});
    // Stays registered for later replies too, in addition to the handler that `takeOff` gives its
    // own request.
    await({S_2_C_MEDAL_HANDLE}, &CCMedalDialog::waitRes, EachTime);
    request(Packet_C2S_LoadMedalInfo(), {S_2_C_MEDAL_INFO}, &CCMedalDialog::updateInfos);
}

void CCMedalDialog::updateInfos() {
    discard(m_slots);
    // The slots have a menu of their own, so discarding it removes their buttons and texts and
    // leaves `m_menu` alone.
    m_slots = add(this, make<MyMenu>(), {}, 2);
    for (int slot = 1; slot <= SlotCount; ++slot) addSlot(slot);
}
void CCMedalDialog::addSlot(int slot) {
    // Columns of three, filled from the top: slot 1 lies at (80, 350), slot 6 at (330, 170), and
    // slot 7 starts the third column at (580, 350).
    const CCPoint at{80 + 250 * float((slot - 1) / 3), 350 - 90 * float((slot - 1) % 3)};
    CCMenuItem* button = make<CCMenuItemSprite>(makeSprite("UI/a/a221.png"), makeSprite("UI/a/a221.png"),
                                                Callback<CCObject*>(this, &CCMedalDialog::menuBtnCallback));
    button->setTag(slot);
    add(m_slots, button, at, 1);
    // A slot beyond the bought number gets no text panel; a tap on it leads to `askForSlot`.
    if (slot > G::s_totalMedalNum) {
        addSprite(button, "UI/a/a221_2.png", middle(button));
        return;
    }
    if (slot == m_selected) addSpriteFrame(button, "d602.png", middle(button) + CCPoint{-2, 2}, Middle, 2);
    CCSprite* panel = addSprite(m_slots, "UI/a/a867_2.png", at + CCPoint{115, 0});
    const int medalId = int(G::newMedalPos[slot - 1]);
    if (medalId == 0) {
        addSprite(button, "UI/a/a221_0.png", middle(button));
        addLabel(panel, game_str("dialog.medal.text15"), {55, 58}, {0, 255, 30});
        return;
    }
    const CCXMLData medal = CCDataTools::getMedalInfo(medalId);
    const int level = Medals::levelOf(medalId);
    addSpriteFrame(button, Medals::frameOf(medal), middle(button), Middle, 1);
    CCLabel* title = addLabel(panel, medal.text("name"), {55, 58}, {0, 255, 255});
    if (level > 0) addLabel(title, "Lv" + to_str(level), {120, middle(title).y}, White, 14);
    float y = 35;
    for (const auto& [name, value] : Medals::getMedalEffect(medalId)) {
        addMultiLineLabel(panel, name, {100, 0}, {75, y}, {254, 252, 226}, AlignLeft, 14);
        addLabel(panel, value, {130, y}, {255, 154, 0}, 14);
        y -= 20;
    }
}

void CCMedalDialog::OnClick(int tag) {
    if (tag <= SlotCount) return choose(tag);
    if (tag == List) return ShowList(0);
    if (tag == TakeOff) return takeOff(m_selected);
    // `Strengthen` is the one tag left here. This dialog removes itself last, since nothing may
    // use it afterwards.
    auto* dialog = make<CSecondMedalDialog>();
    dialog->setDialogTopTag(Tab::Medals);
    addToScene(dialog);
    removeFromParent();
}
void CCMedalDialog::choose(int slot) {
    if (slot > G::s_totalMedalNum) return askForSlot(slot);
    m_selected = slot;
    updateInfos();
    // An empty slot opens the list at once. `takeOff` relies on this after the reply.
    if (G::newMedalPos[slot - 1] == 0) ShowList(slot);
}
// Takes a medal off. If its slot is still selected when the answer arrives, opens the list of medals for this slot.
void CCMedalDialog::takeOff(int slot) {
    // Slot 0 means no selection and must not reach the array, where it would give index -1.
    const uint32_t medalId = slot ? G::newMedalPos[slot - 1] : 0;
    if (medalId == 0) return;
    request(
        Packet_C2S_HandleMedal{medalId, 0}, {S_2_C_MEDAL_HANDLE},
        [this, slot] {
            if (slot == m_selected) choose(slot);
        },
        Quietly);
    tellForceChange();
}
void CCMedalDialog::ShowList(int slot) {
    // Slot 0, from the list button, clears the selection.
    m_selected = slot;
    updateInfos();
    addToScene(make<MedalListPanel>(slot), 111);
}
// Called when a medal was put on or taken off.
void CCMedalDialog::waitRes() {
    m_adornSound.play();
    updateInfos();
}

void CCMedalDialog::askForSlot(int slot) {
    const bool isLast = slot == SlotCount;
    // Slot 7 costs 2000 gold and needs main level 200; the slots before it cost 1000.
    const uint32_t price = isLast ? 2000 : 1000;
    if (isLast && G::mainLevel() < 200) return refuse("dialog.medal.text16");
    const auto buy = [this, price] {
        // Checked on confirmation, because the gold can change while the question is open.
        if (G::charInfo.gold < price) return refuse("politics.notgoal");
        request(Packet_C2S_BuyMedalPos(), {S_2_C_BUY_MEDAL_POS}, &CCMedalDialog::waitBuyPosRes, Quietly);
    };
    ask(Callback<>(buy))->buyNotice("dialog.medal.text13", int(price));
}
void CCMedalDialog::waitBuyPosRes() {
    toast(game_str("pay.text19"));
    updateInfos();
}
