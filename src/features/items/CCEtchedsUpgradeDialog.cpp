// Turns plain etchings of level 8 or more into fine etchings of the same level.
#include "config/lookups/entries.h"
#include "features/items/CCEtchInfoPanel.h"
#include "features/items/Etchings.h"
#include "net/messages/character.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/NextChoice.h"

using namespace Protocol;

// Collects the plain etchings that qualify, from the storage and from equipment, lets the player
// pick one in a grid and asks the server to turn it into a fine one. Loading comes first:
// sendLoadAllEtchedsMsg fetches the overall data, loadEquipInfoMsg then gets the missing details
// of each piece, and only after that does showList build the grid. The grid's index points into
// m_entries, and choose copies that entry to m_selected, which OnClick checks and offers for
// confirmation. A successful upgrade starts again at the first request, so the list is rebuilt
// from new data.
class CCEtchedsUpgradeDialog : public CCDialogBase1 {
public:
    CCEtchedsUpgradeDialog() {
        buildWith({"UI/a/a{705-708}.png"}, {this, &CCEtchedsUpgradeDialog::loadRes}, [] {});
    }

private:
    struct Entry {
        EtchedInfo etching;
        uint32_t itemUid = 0;  // the equipment that holds the etching, 0 if it lies in the storage
        std::string wearer{};
    };
    // Needs the details of each item in the etched house, because it dereferences them without a
    // test. loadEquipInfoMsg ensures this before it calls showList.
    static std::vector<Entry> upgradable();

    void loadRes();
    void sendLoadAllEtchedsMsg();
    void loadEquipInfoMsg();
    void showList();
    void choose(int index);
    void OnClick(int) override;
    void upgrade(const Entry& entry);

    CCEtchInfoPanel* m_card = nullptr;
    CCLabel *m_jade = nullptr, *m_coins = nullptr, *m_value = nullptr, *m_nextValue = nullptr;
    CCNode *m_listPanel = nullptr, *m_grid = nullptr;
    std::vector<Entry> m_entries;
    // A copy, not a pointer into m_entries, so it stays valid when showList replaces the vector. A
    // default Entry means that nothing is selected.
    Entry m_selected;
    NextChoice<Etchings::Key> m_next;
};
static const DialogTab<CCEtchedsUpgradeDialog> NAMELESS{Tab::EtchingUpgrade};

void CCEtchedsUpgradeDialog::loadRes() {
    m_card = add(this, make<CCEtchInfoPanel>(), {632, 55});
    CCSprite* panel = addSprite(this, "UI/a/a705.png", {500, 243});
    CCSprite* band = addSpriteFrame(panel, "d733.png", {130, 250}, Middle, 1);
    const auto addLine = [&](const char* key, float y) {
        CCLabel* label = addLabel(panel, game_str(key), {140, y}, Sand, 18);
        panel->reorderChild(label, 1);
        return label;
    };
    addLine("etcheds.upgrade.text4", 300);
    m_value = addLine("etcheds.upgrade.text5", 270);
    addLine("etcheds.upgrade.text6", 240);
    m_nextValue = addLine("etcheds.upgrade.text5", 210);
    const auto addCost = [&](const char* key, float y) {
        CCSprite* row = addSprite(panel, "UI/a/a706.png", {135, y}, Middle, 1);
        addLabel(row, game_str(key), {40, middle(row).y}, {255, 204, 102}, 18);
        // The "100" only fills the label until choose writes the price of the selected etching.
        return addLabel(row, "100", {150, middle(row).y}, White, 18);
    };
    m_jade = addCost("etcheds.upgrade.text7", 160);
    m_coins = addCost("etcheds.upgrade.text8", 120);
    addTextBtn(add(band, make<MyMenuNotPass>(), {}, 10), {0, "c207", "etcheds.upgrade.text9", {120, -80}, Sand, 20});

    m_listPanel = addSprite(this, "UI/a/a208.png", {190, 220});
    addSprite(m_listPanel, "UI/a/a708.png", {178, 50});
    addLabel(m_listPanel, game_str("etcheds.upgrade.text1"), {180, m_listPanel->getContentSize().height - 10}, Sand,
             18);
    addLabel(m_listPanel, game_str("etcheds.upgrade.text2"), {195, 35}, Green, 18);
    addLabel(m_listPanel, game_str("etcheds.upgrade.text3"), {195, 15}, Red, 18);
    // Comes last, because the answer leads to showList and choose, which write to the panels and
    // labels created above.
    sendLoadAllEtchedsMsg();
}

void CCEtchedsUpgradeDialog::sendLoadAllEtchedsMsg() {
    request(Packet_C2S_EtchedHouseInfo(), {S_2_C_ETCHED_HOUSE_MIX}, &CCEtchedsUpgradeDialog::loadEquipInfoMsg);
}
// Fetches the details one piece at a time. Each run sends a request for the first piece without
// details and leaves; when they arrive, the method starts over. With two such pieces it runs three
// times: two requests, then the list.
void CCEtchedsUpgradeDialog::loadEquipInfoMsg() {
    for (const ItemData* item : G::getEtchedHouseItems()) {
        // The waiting condition captures this number and not the item pointer, so it doesn't
        // depend on the item's address later on.
        const uint32_t uniqueId = item->uniqueId;
        if (ItemStore::findDetails(uniqueId)) continue;
        when([uniqueId] { return ItemStore::findDetails(uniqueId) != nullptr; },
             &CCEtchedsUpgradeDialog::loadEquipInfoMsg);
        return send(Packet_C2S_LoadSingleEquipmentInfo{uniqueId});
    }
    showList();
}

std::vector<CCEtchedsUpgradeDialog::Entry> CCEtchedsUpgradeDialog::upgradable() {
    std::vector<Entry> entries;
    // Lets through an etching only if its table row says level 8 or more and plain quality. A
    // plain one of level 7 and a fine one of level 9 are both left out.
    const auto consider = [&](Entry entry) {
        const CCXMLData row = Etchings::rowOf(entry.etching);
        if (row.number("level") >= 8 && row.number("quality") == Etchings::Plain) entries.push_back(std::move(entry));
    };
    // Only the etching is given here, so itemUid stays 0, which marks it as lying in the storage.
    for (const EtchedInfo& one : Etchings::singles()) consider({one});
    for (const ItemData* item : G::getEtchedHouseItems()) {
        const std::string wearer = item->generalId ? CCDataTools::getGeneralInfo(item->generalId).text("name") : "";
        const auto& held = ItemStore::findDetails(item->uniqueId)->etchIds;
        // The position in etchIds determines the kind: the entry at index 2 is an etching of kind
        // First + 2. The piece's id goes along, because the upgrade request must name the piece.
        for (uint32_t i = 0; i < Etchings::Notches; ++i)
            consider({{EtchingKind::First + i, held[i]}, item->uniqueId, wearer});
    }
    return entries;
}
// Replaces the entries before it builds the grid, since both the cells and choose read them by
// index. The old selection is cleared, because it may describe an etching that has just been
// upgraded.
void CCEtchedsUpgradeDialog::showList() {
    m_entries = upgradable();
    m_selected = {};
    const auto fill = [&](IconGrid& grid) {
        for (const Entry& entry : m_entries) {
            CCMenuItem* cell = Etchings::addCell(grid, entry.etching);
            if (entry.itemUid) addLabel(cell, entry.wearer, {middle(cell).x, -8}, White, 15)->setScale(1.4f);
        }
    };
    discard(m_grid);
    IconGrid* grid = IconGrid::replace(nullptr, m_listPanel, itemGridAt({}, {{20, 65}, {350, 335}}, 4, 85, {-2, 10}),
                                       fill, {this, &CCEtchedsUpgradeDialog::choose});
    m_grid = grid;
    grid->choose(0);
    // Reads m_selected after entry 0 has been chosen, so m_next learns which etching the list
    // selected by itself.
    m_next.chosen(Etchings::keyOf(m_selected.etching));
}
void CCEtchedsUpgradeDialog::choose(int index) {
    static constexpr const char* attributes[] = {"etched.text3", "etched.text4", "etched.text5"};
    m_selected = m_entries[size_t(index)];
    // The subtraction is unsigned. A kind below First wraps to a huge number, for example First -
    // 1 to 4294967295, so the single comparison below rejects kinds on both sides of the range and
    // also protects the index into attributes.
    const uint32_t notch = m_selected.etching.kind - EtchingKind::First;
    if (notch >= Etchings::Notches) return void(m_selected = {});
    m_card->showEtchInfo(int(m_selected.etching.kind), int(m_selected.etching.etchId));
    const CCXMLData plain = Etchings::rowOf(m_selected.etching);
    // The fine counterpart has the same notch and the same level: plain notch 1 at level 9 leads
    // to kind FirstFine + 1 at level 9. If the table has no such row, the line for the next value
    // stays empty.
    const CCXMLData fine =
        CCDataTools::getEtchXmlInfoByTypeAndLvl(int(EtchingKind::FirstFine + notch), plain.number("level"));
    m_jade->setString(to_str(plain.number("jade")));
    m_coins->setString(to_str(plain.number("coin")));
    const std::string caption = game_str("etcheds.upgrade.text5") + game_str(attributes[notch]) + "+";
    m_value->setString(caption + plain.text("value"));
    m_nextValue->setString(fine ? caption + fine.text("value") : "");
}

// Ignores the tag, because the dialog has one button. The price is compared before the question
// appears, and having exactly the price is enough. The jades are counted in clientOrangeNum.
void CCEtchedsUpgradeDialog::OnClick(int) {
    static constexpr const char* kinds[] = {"etcheds.upgrade.text13", "etcheds.upgrade.text14",
                                            "etcheds.upgrade.text15"};
    const CCXMLData row = Etchings::rowOf(m_selected.etching);
    if (!row) return;
    const int jade = row.number("jade"), coins = row.number("coin");
    if (jade > G::clientOrangeNum) return refuse("etcheds.upgrade.text11");
    if (uint32_t(coins) > G::charInfo.silver) return refuse("etcheds.upgrade.text12");
    // showList selects entry 0 by itself, so right after an upgrade the selection can be an
    // etching that the player didn't pick. A tap that m_next reports as hasty ends here, before
    // the question.
    if (m_next.noteHastyTap(Etchings::keyOf(m_selected.etching))) return;
    const std::string kind = game_str(kinds[m_selected.etching.kind - EtchingKind::First]);
    // The callback keeps its own copy of the entry. So the upgrade concerns the etching named in
    // the question, even if m_selected changes before the player confirms.
    askOnce(CostNotice::EtchingUpgrade, [this, entry = m_selected] { upgrade(entry); },
            {.z = 60, .checkBox = "wifeandson.nonoitce222"})
        ->setStr1(game_str("etcheds.upgrade.text10", coins, jade, kind));
}
// An itemUid of 0 goes into the packet as it is and stands for the storage. The answer triggers a
// full reload and not just showList, because the entries come from data that the upgrade has
// changed.
void CCEtchedsUpgradeDialog::upgrade(const Entry& entry) {
    request(Packet_C2S_EtchedHouseStampUpgrade{entry.itemUid, entry.etching.kind, entry.etching.etchId},
            {S_2_C_ETCHED_HOUSE_STAMP_UPGRADE}, [this] {
                toast(game_str("etcheds.upgrade.text16"), Leaf);
                sendLoadAllEtchedsMsg();
            });
}
