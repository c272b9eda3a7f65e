#include "features/items/CCRebuildEqPanel.h"

#include <algorithm>

#include "config/lookups/equipment.h"
#include "features/items/CCRebuildEqType.h"
#include "features/items/IntensifyItemScroll.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/equipment.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "ui/CCOKDialog.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

// Some kinds of recasting, as the server numbers them. `ByMaterial` uses up another piece of equipment.
enum Kind { Plain, Masterly = 3, ByMaterial };

static int lockCount() { return G::s_isLockAttri1 + G::s_isLockAttri2 + G::s_isLockAttri3; }

CCRebuildEqPanel::CCRebuildEqPanel(IntensifyItemScroll* items, ItemInfoPanel* card, CCNoticeLayer* notices)
    : SmithyPage(items, card, notices) {
    const float x = m_size.width / 2;
    addSlot(PieceSlot, {80, 260});
    addSlot({.frame = "d746.png", .scale = 0.6f, .mark = "d472.png", .disabledMark = "d747.png"}, {190, 260});
    m_costLabel = addLabel(this, "", {x, m_size.height / 2 - 10}, Straw);
    m_materialToggle = addToggle(ChooseMaterial, "dialog.intensify.text10", "dialog.intensify.text11", 140);
    m_kindToggle = addToggle(ChooseKind, "dialog.intensify.text12", "dialog.intensify.text13", 90);
    m_rebuildButton = addTextBtn(m_menu, {Rebuild, "c47", "dialog.intensify.text14", {x, 30}, Cream});
    m_remainButton = addTextBtn(m_menu, {Remain, "c47", "dialog.intensify.text15", {x, 30}, Cream});
    m_updateButton = addTextBtn(m_menu, {Update, "c47", "dialog.intensify.text16", {x, 30}, Cream});
    updateButtons();
    schedule(&CCRebuildEqPanel::updateCost);
}
CCMenuItemSprite* CCRebuildEqPanel::addToggle(int tag, const char* key, const char* hintKey, float y) {
    auto* toggle = addTextBtn(m_menu, {tag, {"c77_1_1.png", "c77_1_2.png"}, key, {m_size.width / 2, y}, Cream, 16});
    getTextBtnLabel(toggle)->setPosition(60, middle(toggle).y);
    addLabel(toggle, game_str(hintKey), {130, middle(toggle).y}, {255, 255, 99});
    return toggle;
}

std::string CCRebuildEqPanel::textOf(int kind, int times) {
    const CCXMLData row = CCDataTools::getRebuildEqInfo(kind);
    if (!row || kind == ByMaterial) return row.text("name");
    static constexpr const char* currencies[] = {"", "dialog.challenge.text30", "dialog.challenge.text29"};
    const int64_t price = G::s_getDiscountedValue(Discount::Recasting, row.number("value")) * times;
    const int currency = std::clamp(row.number("costType"), 0, 2);
    return row.text("name") + " " + to_str(price) + (currency ? game_str(currencies[currency]) : "");
}
bool CCRebuildEqPanel::hasFree() const {
    const int vip = G::charInfo.vipLevel;
    const uint32_t most = vip >= 13 ? 3 : vip >= 10 ? 2 : vip >= 8 ? 1 : 0;
    return m_info.kind == Masterly && lockCount() == 0 && m_info.freeUsed < most;
}

// Runs in each frame, because the player can lock attributes on the card. While an attribute is locked, he can't pay
// with another piece of equipment.
void CCRebuildEqPanel::updateCost(float) {
    const int locks = lockCount();
    show(m_materialToggle, locks == 0);
    if (locks > 0 && m_info.kind == ByMaterial && !isBusy()) {
        m_info.kind = Plain;
        m_info.materialId = 0;
        updateInfo();
        updateChooseType(Plain);
    }
    const std::string text = textOf(m_info.kind, locks + 1);
    if (!text.empty()) m_costLabel->setString(text + (hasFree() ? game_str("dialog.challenge.text47") : ""));
}

void CCRebuildEqPanel::load(bool skipsLocked) {
    // Only `ByMaterial` uses up a second piece, so empty its slot for other kinds. The player may have filled the slot
    // just before the server confirmed the other kind.
    if (m_info.kind != ByMaterial) m_info.materialId = 0;
    SmithyPage::load(skipsLocked);
    confirmMaterial();
}
void CCRebuildEqPanel::confirmMaterial() {
    if (m_info.kind == ByMaterial) confirmKind();
}
void CCRebuildEqPanel::confirmKind() {
    if (!isAsking(S_2_C_REBUILD_EQUIPMENT_CHANGE_TYPE_RET)) updateChooseType(m_info.kind);
}
void CCRebuildEqPanel::updateInfo() {
    const bool byMaterial = m_info.kind == ByMaterial;
    m_slots[1]->setEnabled(byMaterial);
    if (!byMaterial) m_chosen = m_slots[0];
    SmithyPage::updateInfo();
    updateToggles();
}
void CCRebuildEqPanel::choose(ItemSlot* slot) {
    SmithyPage::choose(slot);
    updateButtons();
}
void CCRebuildEqPanel::updateToggles() {
    const bool byMaterial = m_info.kind == ByMaterial && !m_chooser;
    const auto point = [](CCMenuItemSprite* toggle, bool on) {
        constexpr int tickTag = 1004;
        on ? toggle->selected() : toggle->unselected();
        toggle->removeChildByTag(tickTag);
        if (on) addSpriteFrame(toggle, "d725.png", {20, middle(toggle).y})->setTag(tickTag);
    };
    point(m_materialToggle, byMaterial);
    point(m_kindToggle, !byMaterial);
}
// Shows the button that recasts the piece or, if there is a result, the buttons that accept or reject it. The player
// can't reject a result that only improves the piece. If he has locked two attributes, he can't accept a result that
// doesn't improve the third.
void CCRebuildEqPanel::updateButtons() {
    const bool waits = m_info.hasResults(), isOne = G::s_lockAttriCount == 2;
    const double best = std::ranges::max(m_info.results), worst = std::ranges::min(m_info.results);
    const bool canUpdate = waits && (!isOne || best > 0), canRemain = waits && (isOne ? best <= 0 : worst < 0);
    show(m_rebuildButton, !waits);
    show(m_updateButton, canUpdate);
    show(m_remainButton, canRemain);
    const float x = m_size.width / 2, aside = canUpdate && canRemain ? 55 : 0;
    m_remainButton->setPosition(x - aside, 30);
    m_updateButton->setPosition(x + aside, 30);
    if (!waits) return;
    show(m_putInButton, false);
    show(m_takeOutButton, false);
}

void CCRebuildEqPanel::OnClick(int tag) {
    switch (tag) {
        case ChooseMaterial: m_chooser ? toggleChooser() : updateToggles(); return updateChooseType(ByMaterial);
        case ChooseKind:
            toggleChooser();
            if (m_chooser && m_info.kind < CCRebuildEqType::count()) confirmKind();
            return;
        case Rebuild: {
            const int64_t fee = price();
            const bool isSilver = m_info.kind == Plain;
            if (isBusy()) return;
            // The displayed price belongs to the previous kind until the server confirms the new one.
            if (isAsking(S_2_C_REBUILD_EQUIPMENT_CHANGE_TYPE_RET) && m_wantedKind != m_info.kind)
                return refuse("dialog.intensify.error1");
            if ((isSilver ? G::charInfo.silver : G::charInfo.gold) < fee)
                return refuse(isSilver ? "dialog.intensify.error14" : "dialog.intensify.error15");
            if (isSilver || fee == 0) return rebuildEQ();
            askOnce(CostNotice::ItemRebuilding, {this, &CCRebuildEqPanel::rebuildEQ}, {.z = 111})
                ->costNotice1("dialog.intensify.text22", fee, 1)
                ->whilePriced([this] { return price(); }, [this] { OnClick(Rebuild); });
            return;
        }
        case Remain:
        case Update:
            if (isBusy()) return;
            if (tag == Remain)
                return m_items->request(
                    Packet_C2S_ResetRebuild(), {S_2_C_REBUILD_EQUIPMENT_RESET_RET}, [this] { answered(); }, Quietly);
            m_items->request(
                Packet_C2S_UpdateRebuildResult(), {S_2_C_REBUILD_EQUIPMENT_UPDATE_RET}, [this] { answered(); },
                Quietly);
            return tellForceChange();
        default: SmithyPage::OnClick(tag);
    }
}

// Opens the list of the kinds of recasting, or closes it.
void CCRebuildEqPanel::toggleChooser() {
    if (m_chooser)
        discard(m_chooser);
    else
        m_chooser = add(this, make<CCRebuildEqType>(m_info.kind, Callback<int>([this](int kind) {
                                                        toggleChooser();
                                                        updateChooseType(kind);
                                                    })),
                        {-270, 50}, 3);
    updateToggles();
}
void CCRebuildEqPanel::updateChooseType(int kind) {
    m_wantedKind = kind;
    if (isAsking(S_2_C_REBUILD_EQUIPMENT_CHANGE_TYPE_RET)) return;
    request(
        Packet_C2S_RebuildChangeType{uint8_t(kind)}, {S_2_C_REBUILD_EQUIPMENT_CHANGE_TYPE_RET},
        [this, kind] {
            // If the player has chosen another kind in the meantime, request that one.
            if (m_wantedKind != kind) updateChooseType(m_wantedKind);
            if (!G::RebuildTypeChooseRes) return;
            m_info.kind = uint8_t(kind);
            if (kind != ByMaterial) m_info.materialId = 0;
            SmithyPage::load(false);
        },
        Quietly);
}

// Returns the price in silver or gold.
int64_t CCRebuildEqPanel::price() const {
    static constexpr std::array prices{5000, 4, 20, 100, 0};
    const int kind = std::min<int>(m_info.kind, ByMaterial), discount = int(m_info.discount);
    if (hasFree()) return 0;
    const int64_t price = G::s_getDiscountedValue(Discount::Recasting, prices[size_t(kind)]) * (lockCount() + 1);
    return discount >= 1 && discount <= 99 ? price * discount / 100 : price;
}
void CCRebuildEqPanel::rebuildEQ() {
    const ItemData *piece = ItemStore::find(uint32_t(m_info.equipId)),
                   *material = ItemStore::find(uint32_t(m_info.materialId));
    const ItemStore::Details* details = ItemStore::findDetails(uint32_t(m_info.equipId));
    const bool byMaterial = m_info.kind == ByMaterial;
    // Another page may have replaced this one while the game was waiting for the player or the server.
    if (isBusy() || !isVisible()) return;
    if (byMaterial && !material) return refuse("dialog.intensify.error9");
    // After a login, the level of the material is unknown.
    if (byMaterial && !ItemStore::findDetails(material->uniqueId))
        return request(
            Packet_C2S_LoadSingleEquipmentInfo{material->uniqueId}, {S_2_C_LOAD_SINGLE_EQUIPMENT_INFO},
            [this] { OnClick(Rebuild); }, Quietly);
    // The player may have strengthened, locked or put on the material after he had put it into the slot.
    if (byMaterial && refusesItem(m_slots[1], material->uniqueId)) return;
    if (!piece || !details) return;
    if (ItemStore::isFullyLocked(*piece)) return toast(game_str("eq.locking.advancelock.rebuild"), Red);

    const std::array locks{G::s_isLockAttri1, G::s_isLockAttri2, G::s_isLockAttri3};
    const int highest = G::mainLevel() - 90;
    Packet_C2S_RebuildEquip message{m_info.equipId, m_info.kind, m_info.materialId, {}};
    bool canGrow = false;
    size_t lockedCount = 0;
    for (size_t i = 0; i < locks.size(); ++i) {
        if (!locks[i])
            canGrow |= int(details->attrValues[i]) < highest;
        else if (!byMaterial && lockedCount < message.lockedAttrs.size())
            message.lockedAttrs[lockedCount++] = uint32_t(i + 8);
    }
    if (!canGrow) return refuse("dialog.intensify.error17");
    G::s_lockAttriCount = int(lockedCount);
    m_items->request(
        message, {S_2_C_REBUILD_EQUIPMENT_REBUILD_RET}, [this] { rebuilt(); }, Quietly);
}
void CCRebuildEqPanel::rebuilt() {
    if (!G::RebuildRes) {
        toast(game_str("dialog.intensify.error17"), Red);
        return reload();
    }
    m_card->runRebuildAction();
    m_recastSound.play();
    m_chosen = m_slots[0];
    updateInfo();
    confirmMaterial();
}
// Handles the server's answer after the player has accepted or rejected the result.
void CCRebuildEqPanel::answered() {
    if (m_info.hasResults()) {  // The server refused. An earlier answer may have been lost, so load the piece again.
        send(Packet_C2S_LoadSingleEquipmentInfo{uint32_t(m_info.equipId)});
        return reload();
    }
    updateInfo();
    confirmMaterial();
}
