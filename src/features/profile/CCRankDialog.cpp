// Ranks the server's players by level, force, prestige or victories, with twenty on each page.
#include "config/lookups/worldMap.h"
#include "state/profile.h"
#include "ui/CCDialogBase1.h"
#include "ui/disableUntilAnswered.h"
#include "ui/Numbers.h"
#include "ui/PanelDialog.h"

using namespace Protocol;

// Holds what differs between the rankings, so that a new one needs a new row in `RankKinds` and no
// new code. `type` goes to the server and is also the tag of the tab.
struct RankKind {
    uint8_t type;
    float tabY;
    const char *name, *first, *second;  // `first` and `second` are captions for the player's own figures
    // Keys for the three labels under the list, in the order of `m_tips`: two plain labels, then a
    // wrapped block.
    std::array<const char*, 3> tips;
};
// The order of the rows doesn't matter: `tabY` places the tab and `rankKind` searches by type.
static constexpr RankKind RankKinds[] = {
    {Packet_C2S_LoadRankInfo::Victories,
     200,
     "dialog.rank.beat",
     "dialog.rank.text1",
     "dialog.rank.text2",
     {"dialog.rank.tip1", "dialog.rank.tip2", ""}},
    {Packet_C2S_LoadRankInfo::Force,
     320,
     "dialog.rank.zhanli",
     "dialog.rank.text3",
     "dialog.rank.text4",
     {"dialog.rank.tip3", "", "dialog.rank.tip4"}},
    {Packet_C2S_LoadRankInfo::Level, 380, "dialog.rank.lvl", "dialog.rank.text5", "dialog.rank.text6", {"", "", ""}},
    {Packet_C2S_LoadRankInfo::Prestige,
     260,
     "dialog.rank.weiwang",
     "dialog.rank.text7",
     "dialog.rank.text8",
     {"", "", ""}}};
// An unknown type yields `none` instead of a null pointer, so callers can use the result without a
// test. Both tables are static, so the reference stays valid after the call.
static const RankKind& rankKind(int type) {
    static constexpr RankKind none{0, 0, "", "", "", {"", "", ""}};
    const auto* kind = std::ranges::find(RankKinds, type, &RankKind::type);
    return kind == std::end(RankKinds) ? none : *kind;
}

// Shows one page as two columns of ten rows. The rows are built once, and `updataList` fills them
// again for each answer. The arrows just pass -1 or 1 to `turn`; the dialog decides whether such a
// page exists and requests it.
class RankShowList : public CCNode, Widgets {
public:
    static constexpr int PerPage = 20;

    explicit RankShowList(Callback<int> turn);
    void updataList(const RankKind& kind, int page);

    // Public so that the dialog can disable the arrows while a page is loading.
    std::vector<CCMenuItem*> pageButtons;

private:
    struct Row {
        CCLabelBMFont* rank;
        CCLabel *name, *country, *value;
    };
    // Filled column by column, so the index follows the ranking: 0 to 9 on the left, 10 to 19 on
    // the right.
    std::vector<Row> m_rows;
    std::array<CCLabel*, 2> m_headers;
    std::array<CCLabel*, 3> m_tips;
    CCLabelBMFont* m_pageLabel;
};

RankShowList::RankShowList(Callback<int> turn) {
    constexpr ccColor3B heading{102, 255, 255}, warning{204, 51, 51};
    CCSprite* back = addSprite(this, "UI/a/a183.png", {}, BottomLeft);
    for (size_t column = 0; column < 2; ++column) {
        const float x = 154 + 290 * float(column);
        CCSprite* header = addSprite(back, "UI/a/a319.png", {x, 365});
        const float y = middle(header).y;
        addLabel(header, game_str("dialog.rank.rank"), {30, y}, heading);
        addLabel(header, game_str("dialog.rank.name"), {120, y}, heading);
        addLabel(header, game_str("dialog.rank.country"), {197, y}, heading);
        m_headers[column] = addLabel(header, game_str("dialog.rank.beat"), {250, y}, heading);
        for (int i = 0; i < PerPage / 2; ++i) {
            // The strip uses the same picture as the header, so `y`, the middle of the header,
            // fits it too. The rows run from 330 down to 330 - 28 * 9 = 78.
            CCSprite* strip = addSprite(back, "UI/a/a319.png", {x, 330 - 28 * float(i)});
            m_rows.push_back({addNumber(strip, {30, y}), addLabel(strip, "", {120, y}), addLabel(strip, "", {197, y}),
                              addLabel(strip, "", {250, y})});
        }
    }
    auto* menu = add(this, make<MyMenu>());
    pageButtons = {addPictureBtn(menu, "c56", "d358_1.png", {420, 30}, [turn](CCObject*) { turn(-1); }),
                   addPictureBtn(menu, "c56", "d359_1.png", {520, 30}, [turn](CCObject*) { turn(1); })};
    m_pageLabel = addNumber(this, {470, 30});
    m_tips = {addLabel(this, "", {15, 54}, {32, 239, 76}, AlignLeft, 15),
              addLabel(this, "", {15, 30}, warning, AlignLeft, 15),
              addMultiLineLabel(this, "", {360, 45}, {15, 50}, warning, AlignLeft, 15, TopLeft)};
}

// Rounds up: 41 players give (41 + 19) / 20 = 3 pages, and none give 0. The sum is made in 64
// bits, so a huge total can't overflow.
static int rankPages() {
    return int((int64_t(G::loadRankInfo.total) + RankShowList::PerPage - 1) / RankShowList::PerPage);
}

// Reads the entries from `G::loadRankInfo`, so call it once the answer is there. Rows without an
// entry are hidden and keep their old text; entries beyond the twentieth are ignored. The first
// three rows of page 1 get a colour of their own.
void RankShowList::updataList(const RankKind& kind, int page) {
    const auto& entries = G::loadRankInfo.entries;
    for (CCLabel* header : m_headers) header->setString(game_str(kind.name));
    for (size_t i = 0; i < m_rows.size(); ++i) {
        const Row& row = m_rows[i];
        for (CCNode* label : std::initializer_list<CCNode*>{row.rank, row.name, row.country, row.value}) {
            label->setVisible(i < entries.size());
            label->setColor(page == 1 && i < 3 ? ccColor3B{255, 255, 99} : White);
        }
        if (i >= entries.size()) continue;
        const auto& entry = entries[i];
        // The rank comes from the position, not from the entry: on page 3, index 4 gives 2 * 20 +
        // 4 + 1 = 45. A wrong `page` would therefore number the whole page wrongly.
        row.rank->setString(to_str((page - 1) * PerPage + int(i) + 1));
        row.name->setString(entry.name.str().c_str());
        row.country->setString(entry.country ? CCDataTools::getCountryTypeXml(int(entry.country)).text("name", "-")
                                             : "-");
        row.value->setString(to_str(entry.value));
    }
    // With no entries, the label keeps its previous text.
    if (!entries.empty()) m_pageLabel->setString(outOf(page, rankPages()));
    for (size_t i = 0; i < m_tips.size(); ++i) m_tips[i]->setString(game_str(kind.tips[i]));
}

// Keeps the current choice in `m_asked`. A tab or an arrow changes it, `load` sends it, and
// `loaded` paints the answer.
class CCRankDialog : public CCDialogBase1 {
public:
    CCRankDialog();
    void OnClick(int type) override;

private:
    void turn(int step);
    void load(const std::vector<CCMenuItem*>& locked);
    void loaded(Packet_C2S_LoadRankInfo asked);

    RankShowList* m_list;
    std::vector<CCMenuItem*> m_tabs;
    CCLabel *m_firstCaption, *m_secondCaption;
    Packet_C2S_LoadRankInfo m_asked{Packet_C2S_LoadRankInfo::Level, 1};
    // Stays 0 until the first answer, so the forward arrow does nothing before then.
    int m_pages = 0;
};
static const DialogTab<CCRankDialog> NAMELESS{Tab::Ranks};

CCRankDialog::CCRankDialog() {
    m_list = add(this, make<RankShowList>(Callback<int>(this, &CCRankDialog::turn)), {168, 15});
    auto* menu = add(this, make<MyMenu>());
    for (const RankKind& kind : RankKinds)
        m_tabs.push_back(addTextBtn(menu, {kind.type, "c47", kind.name, {86, kind.tabY}}));
    m_firstCaption = addLabel(this, "", {86, 160}, Cream);
    m_secondCaption = addLabel(this, "", {86, 100}, Cream);
    CCLabel *first = addLabel(this, "", {86, 130}, Yellow), *second = addLabel(this, "", {86, 70}, Yellow);
    // Captures by value, because the two label pointers are locals of the constructor and the
    // lambda runs after it has returned.
    const auto showOwn = [=] {
        first->setString(to_str(G::selfRankInfo.first));
        second->setString(to_str(G::selfRankInfo.second));
    };
    // The player's own figures come in a separate message. `EachTime` keeps listening after the
    // first one.
    await({S_2_C_RANK_SELF_INFO}, showOwn, EachTime);
    load({});
}

void CCRankDialog::OnClick(int type) {
    m_asked.type = uint8_t(type);
    load(m_tabs);
}
void CCRankDialog::turn(int step) {
    // Ignores a step before page 1 or past the last page.
    if (step < 0 ? m_asked.page <= 1 : m_asked.page >= m_pages) return;
    m_asked.page = uint8_t(m_asked.page + step);
    load(m_list->pageButtons);
}
void CCRankDialog::load(const std::vector<CCMenuItem*>& locked) {
    // Copies `m_asked` into the callback, so the answer is painted with the page that was
    // requested even if the choice has changed since.
    request(
        m_asked, {S_2_C_LOAD_RANK_INFO}, [this, asked = m_asked] { loaded(asked); }, Quietly);
    for (CCMenuItem* button : locked) disableUntilAnswered(button, S_2_C_LOAD_RANK_INFO);
}
void CCRankDialog::loaded(Packet_C2S_LoadRankInfo asked) {
    // The page is sent as a `uint8_t`. With 6000 players there are 300 pages, but `turn` stops at
    // 255 instead of wrapping to 0. The page label still shows 300.
    m_pages = std::min(rankPages(), UINT8_MAX);
    m_list->updataList(rankKind(asked.type), asked.page);
    const RankKind& answered = rankKind(G::loadRankInfo.type);
    m_firstCaption->setString(game_str(answered.first));
    m_secondCaption->setString(game_str(answered.second));
}
