// In this dialog, the player puts etchings into the notches of his equipment, or takes them out.
#include <cmath>

#include "config/lookups/entries.h"
#include "features/items/CCEtchInfoPanel.h"
#include "features/items/Etchings.h"
#include "features/items/ItemDrag.h"
#include "features/items/ItemGridPanel.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/generals.h"
#include "state/etchings.h"
#include "state/ItemStore.h"
#include "ui/CCDialogBase1.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/NextChoice.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

// Lists the equipment that has notches.
class EtchItemScroll : public ItemGridPanel {
public:
    EtchItemScroll() : ItemGridPanel("UI/a/a402.png", itemGridAt({}, {{33, 25}, {220, 380}}, 2, 97, {0, 16}), 0) {
        const CCSize back = getChildren().front()->getContentSize();
        addLabel(this, game_str("dialog.intensify.title1"), {back.width / 2, back.height - 10}, Straw, 18);
    }

private:
    void addToCell(CCMenuItem* cell, const ItemData& item) override { addWearer(cell, item); }
};

class EtchItemStorage : public CCLayer, public Widgets {
public:
    static constexpr CCRect Area{{548, 11}, {220, 380}};

    EtchItemStorage() {
        const CCSize back = addSprite(this, "UI/a/a402.png", {}, BottomLeft)->getContentSize();
        addLabel(this, game_str("dialog.etch.text5"), {back.width / 2, back.height - 10}, Straw, 18);
        reload();
    }
    void reload() {
        discard(m_grid);
        m_selected.reset();
        request(Packet_C2S_EtchedHouseInfo(), {S_2_C_ETCHED_HOUSE_MIX}, &EtchItemStorage::loadInfo, Quietly);
        whenLost(S_2_C_ETCHED_HOUSE_MIX, &EtchItemStorage::reload);
    }
    std::optional<EtchedInfo> selected() const { return m_selected; }
    // True if the list has just selected another etching by itself. Otherwise remembers that the player uses this one.
    bool noteHastyTap() { return m_selected && m_next.noteHastyTap(Etchings::keyOf(*m_selected)); }
    // Selects the etching under the finger. Returns false if there is none.
    bool selectPressed() {
        const uint32_t cell = m_grid ? m_grid->pressed() : 0;
        return cell && m_grid->choose(int(cell) - 1);
    }
    void forgetTouch() {
        if (m_grid) m_grid->forgetTouch();
    }

private:
    void loadInfo() {
        m_cells = Etchings::singles();
        const auto fill = [&](IconGrid& grid) {
            for (const EtchedInfo& one : m_cells) Etchings::addCell(grid, one);
        };
        m_grid = IconGrid::replace(m_grid, this, itemGridAt(Area.origin, {{33, 15}, {400, 380}}, 2, 97, {0, 6}), fill,
                                   [this](int cell) { m_selected = m_cells[size_t(cell)]; });
        if (m_grid->choose(0)) m_next.chosen(Etchings::keyOf(*m_selected));
    }

    IconGrid* m_grid = nullptr;
    std::vector<EtchedInfo> m_cells;
    std::optional<EtchedInfo> m_selected;
    NextChoice<Etchings::Key> m_next;
};

// Shows the selected piece of equipment with its three notches.
class EtchItemInfoPanle : public CCLayer, public Widgets {
public:
    EtchItemInfoPanle(EtchItemScroll* items, EtchItemStorage* storage);
    void updateInfos(uint32_t uniqueId);
    std::optional<EtchedInfo> pressed() const;
    void brand(const EtchedInfo& etching);
    void unbrand(uint32_t kind);

private:
    EtchedInfo heldIn(uint32_t kind) const;
    void showNotches();
    void selectNotch(uint32_t kind);
    template <class Message>
    void change(const Message& message, uint32_t reply, uint32_t etchId);
    void changed(const char* notice);

    EtchItemScroll* m_items;
    EtchItemStorage* m_storage;
    CCSprite *m_back, *m_icon = nullptr, *m_mark = nullptr;
    MyMenu* m_notchMenu;
    std::array<CCMenuItemSprite*, Etchings::Notches> m_notches;
    std::array<CDialogProPertyWidget, Etchings::Notches> m_rows;
    uint32_t m_itemUid = 0, m_selectedKind = 0;
};

EtchItemInfoPanle::EtchItemInfoPanle(EtchItemScroll* items, EtchItemStorage* storage)
    : m_items(items),
      m_storage(storage),
      m_back(addSprite(this, "UI/a/a404.png", {}, BottomLeft)),
      m_notchMenu(add(this, make<MyMenu>(), {}, 10)) {
    static constexpr const char* captions[] = {"dialog.etch.text1", "dialog.etch.text2", "dialog.etch.text3"};
    for (uint32_t i = 0; i < Etchings::Notches; ++i) {
        const uint32_t kind = EtchingKind::First + i;
        m_notches[i] = make<CCMenuItemSprite>(makeSprite("d756.png"), makeSprite("d756.png"),
                                              Callback<CCObject*>([this, kind] { selectNotch(kind); }));
        add(m_notchMenu, m_notches[i], {56 + 90 * float(i), 228})->setScale(0.7f);
        m_notches[i]->setTag(int(kind));
        m_notches[i]->setVisible(false);
        m_rows[i].setSprite("UI/a/a129.png", 18, 48, 37);
        add(this, m_rows[i].getSprite(), {55, 160 - 30 * float(i)}, 20 + int(i));
        m_rows[i].setPropertyName(game_str(captions[i]));
        m_rows[i].getPropertyName()->setColor(Cream);
    }
    m_rows[1].getPropertyValue()->setColor({89, 255, 89});
    m_rows[2].getPropertyValue()->setColor({102, 255, 255});

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    const auto addButton = [&](const char* key, float x) {
        return add(menu,
                   CDialogButtonWidget::getSButtonItem({"c48_1.png", "c48_2.png", "c47_3.png"}, game_str(key), 18),
                   {x, 60});
    };
    addButton("dialog.etch.text4", 20)->setCallback([this] {
        m_selectedKind ? unbrand(m_selectedKind) : refuse("dialog.etch.text7");
    });
    addButton("dialog.etch.text6", 160)->setCallback([this] {
        const auto etching = m_storage->selected();
        if (etching && !isAsking(S_2_C_ETCHED_HOUSE_BRAND) && !m_storage->noteHastyTap()) brand(*etching);
    });
    await(
        {S_2_C_ETCHED_HOUSE_BRAND}, [this] { changed("dialog.etch.text9"); }, EachTime);
    const auto unbranded = [this] {
        if (m_selectedKind == G::etchedHouseUnBrand.kind) selectNotch(0);
        changed("dialog.etch.text8");
    };
    await({S_2_C_ETCHED_HOUSE_UNBRAND}, unbranded, EachTime);
}

void EtchItemInfoPanle::updateInfos(uint32_t uniqueId) {
    m_itemUid = uniqueId;
    selectNotch(0);
    discard(m_icon);
    const ItemData* item = ItemStore::find(uniqueId);
    if (!item) return;
    const CCPoint at{middle(m_back).x - 1, m_back->getContentSize().height - 89};
    m_icon = addPicture(m_back, "Image/" + CCDataTools::getItemInfo(item->itemId).text("icon"),
                        {.scale = 0.85f, .at = at, .z = 1});
    showNotches();
    if (G::isNotchUnderWay(uniqueId))
        request(Packet_C2S_LoadSingleEquipmentInfo{uniqueId}, {S_2_C_LOAD_SINGLE_EQUIPMENT_INFO},
                &EtchItemInfoPanle::showNotches, Quietly);
}
EtchedInfo EtchItemInfoPanle::heldIn(uint32_t kind) const {
    const ItemStore::Details* details = ItemStore::findDetails(m_itemUid);
    return {kind, details ? details->etchIds[kind - EtchingKind::First] : 0};
}
void EtchItemInfoPanle::showNotches() {
    for (uint32_t i = 0; i < Etchings::Notches; ++i) {
        const EtchedInfo held = heldIn(EtchingKind::First + i);
        m_rows[i].setPropertyValue("+" + to_str(Etchings::rowOf(held).number("value")));
        m_notches[i]->setVisible(int32_t(held.etchId) > 0);
        if (!m_notches[i]->isVisible()) continue;
        m_notches[i]->setLook(CCMenuItemSprite::Normal, Etchings::spriteOf(held));
        m_notches[i]->setLook(CCMenuItemSprite::Selected, Etchings::spriteOf(held));
    }
}
void EtchItemInfoPanle::selectNotch(uint32_t kind) {
    m_selectedKind = kind;
    discard(m_mark);
    if (kind == 0) return;
    CCNode* notch = m_notches[kind - EtchingKind::First];
    m_mark = addSpriteFrame(notch, "d473.png", middle(notch), Middle, 1);
    m_mark->setScale(1.2f);
}
std::optional<EtchedInfo> EtchItemInfoPanle::pressed() const {
    const CCMenuItem* notch = m_notchMenu->getOnSelectItem();
    if (!notch) return std::nullopt;
    return heldIn(uint32_t(notch->getTag()));
}

void EtchItemInfoPanle::brand(const EtchedInfo& etching) {
    if (m_items->isLoading()) {  // wait until the details of the selected piece have arrived
        const auto set = [this, etching, uniqueId = m_items->getSelected()] {
            if (m_itemUid == uniqueId) brand(etching);
        };
        return when([this] { return !m_items->isLoading(); }, set, Quietly);
    }
    if (m_itemUid)
        change(Packet_C2S_EtchedHouseBrand{m_itemUid, etching.kind, etching.etchId}, S_2_C_ETCHED_HOUSE_BRAND,
               etching.etchId);
}
void EtchItemInfoPanle::unbrand(uint32_t kind) {
    change(Packet_C2S_EtchedHouseUnBrand{m_itemUid, kind}, S_2_C_ETCHED_HOUSE_UNBRAND, 0);
}
template <class Message>
void EtchItemInfoPanle::change(const Message& message, uint32_t reply, uint32_t etchId) {
    if (m_items->isLoading()) return;  // `m_itemUid` is still the previously selected piece
    if (!G::askForNotch({m_itemUid, message.kind, etchId})) return;
    request(message, {reply});
    tellForceChange();
}
void EtchItemInfoPanle::changed(const char* notice) {
    toast(game_str(notice));
    m_storage->reload();
    showNotches();
}

class CEtchItemDialog : public CCDialogBase1 {
public:
    CEtchItemDialog();
    void onExit() override;

private:
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override { m_drag.drop(), closeCards(); }
    void closeCards();

    EtchItemScroll* m_items;
    EtchItemStorage* m_storage;
    EtchItemInfoPanle* m_panel;
    ItemDrag m_drag{{.sideways = 20, .upDown = 30, .scale = 0.9f, .opacity = 210, .z = 200}};
    bool m_dragsFromNotch = false;
    EtchedInfo m_dragged;
    CCPoint m_touchStart;
    Weak<ItemInfoPanel> m_itemCard;
    Weak<CCEtchInfoPanel> m_etchingCard;
};
static const DialogTab<CEtchItemDialog> NAMELESS{Tab::Etching};

CEtchItemDialog::CEtchItemDialog() {
    m_items = add(this, make<EtchItemScroll>(), {10, 11}, 2);
    m_storage = add(this, make<EtchItemStorage>(), EtchItemStorage::Area.origin, 3);
    m_panel = add(this, make<EtchItemInfoPanle>(m_items, m_storage), {250, 11}, 1);
    m_items->setFollower([this](uint32_t uniqueId) {
        if (m_dragsFromNotch) m_drag.drop();  // the notches may belong to another piece now
        m_panel->updateInfos(uniqueId);
    });
    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    when([] { return G::isLoadItems; }, [this] { m_items->updateItemList(G::getEtchedHouseItems()); });
}
void CEtchItemDialog::onExit() {
    closeCards();
    CCDialogBase1::onExit();
}
void CEtchItemDialog::closeCards() {
    if (m_itemCard) m_itemCard->close();
    if (m_etchingCard) m_etchingCard->close();
}

bool CEtchItemDialog::ccTouchBegan(CCTouch* touch) {
    m_touchStart = touch->getLocation();
    m_drag.drop();
    if (const uint32_t uniqueId = m_items->getOnSelectItem()) {
        m_itemCard = ItemInfoPanel::sharedItemInfoPanel();
        m_itemCard->showItem(uniqueId, {560, 35});
    }
    auto etching = m_panel->pressed();
    m_dragsFromNotch = etching.has_value();
    if (m_storage->selectPressed()) etching = m_storage->selected();
    if (!etching) return true;
    m_dragged = *etching;
    m_etchingCard = CCEtchInfoPanel::sharedEtchInfoPanel(false);
    m_etchingCard->showEtchInfo(int(etching->kind), int(etching->etchId), {70, 35});
    m_drag.take(this, touch, etching->kind, Etchings::pictureOf(*etching));
    return true;
}
void CEtchItemDialog::ccTouchMoved(CCTouch* touch) {
    const CCPoint way = touch->getLocation() - m_touchStart;
    if (int(std::abs(way.x)) > 30 || int(std::abs(way.y)) > 30) closeCards();
    if (m_drag.move(touch)) m_storage->forgetTouch();
}
void CEtchItemDialog::ccTouchEnded(CCTouch* touch) {
    closeCards();
    const uint32_t kind = m_drag.drop();
    if (kind == 0) return;
    if (m_dragsFromNotch) return m_panel->unbrand(kind);
    if (!EtchItemStorage::Area.contains(convertToNodeSpace(touch->getLocation()))) m_panel->brand(m_dragged);
}
