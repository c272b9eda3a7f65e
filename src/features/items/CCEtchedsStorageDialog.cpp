// Shows the etchings in the player's storage. He can join equal ones, or split one.
#include "features/items/CCEtchInfoPanel.h"
#include "features/items/Etchings.h"
#include "state/etchings.h"
#include "state/smithy.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/ScreenMedia.h"

using namespace Protocol;

class CCEtchedsStorageDialog : public CCDialogBase1 {
public:
    CCEtchedsStorageDialog();

private:
    enum { JoinPlain = Etchings::Plain, JoinFine = Etchings::Fine, Split };

    void load(Waiting how);
    void updateEtchedList();
    void choose(int index);
    void OnClick(int tag) override { tag == Split ? askToSplit() : askToJoin(tag); }
    void askToJoin(int quality);
    void join(int quality);
    void askToSplit();
    void decompose(const EtchedInfo& etching);
    void degrade(const EtchedInfo& etching, int cost);

    const SoundInUse m_joinSound{"Sound/20-Reincarnation.mp3"};
    CCEtchInfoPanel* m_card;
    CCNode* m_panel;
    IconGrid* m_grid = nullptr;
    CCMenuItem* m_splitButton;
    std::vector<EtchedInfo> m_stacks;
    EtchedInfo m_selected;
    int m_selectedIndex = 0;
};
static const DialogTab<CCEtchedsStorageDialog> NAMELESS{Tab::EtchingStorage};

CCEtchedsStorageDialog::CCEtchedsStorageDialog() {
    m_card = add(this, make<CCEtchInfoPanel>(), {632, 59});
    m_panel = add(this, make<CCNode>(), {12, 22});
    addSprite(m_panel, "UI/a/a183.png", {}, BottomLeft);
    addSprite(this, "UI/a/a177.png", {305, 57})->setScale(3.5f, 0.6f);
    addLabel(this, game_str("etched.storage.text1"), {85, 72}, Yellow);
    addMultiLineLabel(this, game_str("etched.storage.text2"), {370, 33}, {213, 48}, White, AlignLeft, 15);
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {JoinFine, "c48", "etched.storage.text12", {450, 57}, Cream, 15});
    addTextBtn(menu, {JoinPlain, "c48", "etched.storage.text11", {560, 57}, Cream, 15});
    m_splitButton = addTextBtn(menu, {Split, "c48", "etched.storage.text8", {715, 35}, Cream});
    load(WithIndicator);
}

void CCEtchedsStorageDialog::load(Waiting how) {
    request(Packet_C2S_EtchedHouseInfo(), {S_2_C_ETCHED_HOUSE_MIX}, &CCEtchedsStorageDialog::updateEtchedList, how);
}
void CCEtchedsStorageDialog::updateEtchedList() {
    m_stacks = G::etchedsStorageAll;
    m_selected = {};
    const auto fill = [&](IconGrid& grid) {
        for (const EtchedInfo& stack : m_stacks) {
            CCMenuItem* cell = Etchings::addCell(grid, stack);
            addLabel(cell, "*" + to_str(stack.count), {cell->getContentSize().width - 20, 20}, Yellow, 30);
        }
    };
    m_grid = IconGrid::replace(m_grid, m_panel, itemGridAt({12, 22}, {{15, 65}, {590, 335}}, 7, 85, {3, 6}), fill,
                               {this, &CCEtchedsStorageDialog::choose});
    m_grid->choose(m_selectedIndex);
}
void CCEtchedsStorageDialog::choose(int index) {
    m_selectedIndex = index;
    m_selected = m_stacks[size_t(index)];
    m_card->showEtchInfo(int(m_selected.kind), int(m_selected.etchId));
    m_splitButton->setEnabled(m_selected.etchId >= 2);
}

void CCEtchedsStorageDialog::askToJoin(int quality) {
    const bool isPlain = quality == Etchings::Plain;
    const auto canJoin = [&](const EtchedInfo& stack) {
        const CCXMLData row = Etchings::rowOf(stack);
        const int other = isPlain ? Etchings::Fine : Etchings::Plain;
        return row && row.number("quality") != other && row.number("level") <= 17 && stack.count >= 2;
    };
    if (std::ranges::none_of(G::etchedsStorageAll, canJoin))
        return refuse(isPlain ? "etched.storage.text5" : "etched.storage.text13");
    ask([this, quality] {
        join(quality);
    })->setStr(game_str(isPlain ? "etched.storage.text3.confirm" : "etched.storage.text14.confirm"));
}
void CCEtchedsStorageDialog::join(int quality) {
    const auto joined = [this, quality] {
        if (quality == Etchings::Plain) m_joinSound.play();
        toast(game_str("etched.storage.text4"), Leaf);
        load(Quietly);
    };
    request(Packet_C2S_EtchedHouseAutoUpgrade{uint32_t(quality)}, {S_2_C_ETCHED_HOUSE_AUTO_UPGRADE}, joined, Quietly);
}

void CCEtchedsStorageDialog::askToSplit() {
    const CCXMLData row = Etchings::rowOf(m_selected);
    const int kind = int(m_selected.kind), id = int(m_selected.etchId), level = row.number("level");
    const std::string name = CCDataTools::getEtchName(kind, id), lower = CCDataTools::getEtchName(kind, id - 1);
    if (row.number("quality") == Etchings::Plain) {
        if (level <= 1) return refuse("etched.storage.text15");
        ask([this, etching = m_selected] {
            decompose(etching);
        })->setStr(game_str("etched.storage.text9", name, lower));
    } else if (row.number("quality") == Etchings::Fine) {
        if (level <= 8) return refuse("etched.storage.text16");
        const auto jadeAt = [&](int at) { return CCDataTools::getEtchXmlInfoByTypeAndLvl(kind, at).number("jade"); };
        const int cost = 2 * jadeAt(level - 1) - jadeAt(level);
        ask([this, etching = m_selected, cost] {
            degrade(etching, cost);
        })->setStr1(game_str("etched.storage.text17", name, lower, cost));
    }
}
void CCEtchedsStorageDialog::decompose(const EtchedInfo& etching) {
    request(Packet_C2S_EtchedHouseDecompose{etching.kind, etching.etchId}, {S_2_C_ETCHED_HOUSE_MIX}, [this] {
        updateEtchedList();
        toast(game_str("etched.storage.text10"), Leaf);
    });
}
void CCEtchedsStorageDialog::degrade(const EtchedInfo& etching, int cost) {
    if (cost < 0 || cost > G::clientOrangeNum) return refuse("etched.zhuzao.text12");
    request(Packet_C2S_EtchedHouseStampDegrade{etching.kind, etching.etchId}, {S_2_C_ETCHED_HOUSE_STAMP_DEGRADE},
            [this, cost] {
                toast(game_str("etched.storage.text18", cost), Leaf);
                load(Quietly);
            });
}
