#include "features/arena/CCAthleticsHistoryDialog.h"

#include <algorithm>

#include "engine/Json.h"
#include "features/arena/Arena.h"
#include "features/arena/CCAthleticsDialog.h"
#include "features/arena/CCAthleticsTipsDialog.h"
#include "net/messages/character.h"
#include "scenes/battle/CCItemReportArea.h"
#include "state/arena.h"
#include "ui/keepText.h"
#include "ui/ScrollPage.h"
#include "ui/TextLines.h"

using namespace Protocol;

static const Opens<CCAthleticsHistoryDialog> NAMELESS;

namespace {

// The player's own battles.
class CCAthleticsHistoryInfoView : public ScrollPage, public Widgets {
public:
    explicit CCAthleticsHistoryInfoView(CCAthleticsHistoryDialog* dialog);
    void OnClick(int tag) override;

private:
    enum Action { Opponent, Duel, Battle, Share, Actions };
    static constexpr float RowHeight = 210;

    void addBattle(const AthleticsBattleInfo& battle, float y, int tag);

    CCAthleticsHistoryDialog* m_dialog;
    const std::vector<AthleticsBattleInfo> m_battles;  // newest first
    CCMenu* m_menu;
};

// The battles of the three best players.
class CCAthleticsTopThreeInfoView : public ScrollPage, public Widgets {
public:
    CCAthleticsTopThreeInfoView();
    void OnClick(int tag) override;

private:
    enum Action { First, Second, Replay, Actions };
    static constexpr float RowHeight = 100;

    std::vector<AthleticsBattleResult> m_battles;  // newest first
};

int64_t latestOwnBattle() {
    const auto& battles = G::s_loadAthleticsInfo.battles;
    return battles.empty() ? 0 : battles.back().battleTime;
}
void addTimeSince(Widgets* list, CCNode* parent, int32_t battleTime, CCPoint at) {
    keepText(list->addLabel(parent, "", at), [battleTime] { return Arena::timeSince(battleTime); });
}

}  // namespace

CCAthleticsHistoryDialog::CCAthleticsHistoryDialog(CCAthleticsDialog* arena)
    : m_arenaDialog(arena), m_reportArea(make<CCItemReportArea>()) {
    dimScreen();
    addFrame({513, 245}, "athletics.res.text43");
    CCSprite* frame = addFrame({170, 245}, "athletics.history.text1");
    const auto [width, height] = frame->getContentSize();
    addSpriteFrame(frame, "d933.png", {width + 337, height + 1.5f}, TopLeft);
    addTextBtn(add(frame, make<MyMenuNotPass>()), {0, "c316", "", {width + 360, height - 25}},
               {this, &CCAthleticsHistoryDialog::menuCloseCallback});
    addChild(make<CCAthleticsTopThreeInfoView>(), 1000);
    listOwnBattles();
    eachChange(this, latestOwnBattle, [this] { listOwnBattles(); });

    m_reportArea->setTitle(game_str("chat.show_athletics_report"));
    m_reportArea->setVisible(false);
    add(this, m_reportArea, {385, 100}, 1500);
}
void CCAthleticsHistoryDialog::listOwnBattles() {
    discard(m_ownBattles);
    m_ownBattles = make<CCAthleticsHistoryInfoView>(this);
    addChild(m_ownBattles, 1000);
}
CCSprite* CCAthleticsHistoryDialog::addFrame(CCPoint at, const char* titleKey) {
    CCSprite* frame = addSprite(this, "UI/a/a651.png", at);
    addPlate(frame, "d726.png", {middle(frame).x, frame->getContentSize().height}, game_str(titleKey), Sand, 18,
             {0, -1});
    return frame;
}
void CCAthleticsHistoryDialog::menuCloseCallback(CCObject*) {
    if (m_arenaDialog) m_arenaDialog->showHistoryExpandBtn(true, false);
    removeFromParent();
}
void CCAthleticsHistoryDialog::share(const AthleticsBattleInfo& battle) {
    m_reportArea->showReport();
    std::string attacker = G::accinfo.roleName.str(), defender = battle.opponent.name.str();
    if (!battle.isAttacker) std::swap(attacker, defender);
    m_reportArea->setAthleticsReportInfo(CCDataUitls::convertReportIdToStr(battle.battleReportId), attacker, defender);
}

CCAthleticsHistoryInfoView::CCAthleticsHistoryInfoView(CCAthleticsHistoryDialog* dialog)
    : ScrollPage({0, 58, 350, 360}, {0, RowHeight * float(G::s_loadAthleticsInfo.battles.size())}),
      Widgets(300),
      m_dialog(dialog),
      m_battles(G::s_loadAthleticsInfo.battles.rbegin(), G::s_loadAthleticsInfo.battles.rend()),
      m_menu(addMenu<MyMenu>(50)) {
    float y = height() - 18;
    for (size_t i = 0; i < m_battles.size(); ++i, y -= RowHeight) addBattle(m_battles[i], y, Actions * int(i));
}

static bool hadDuel(const AthleticsBattleInfo& battle) { return battle.hasDuel && battle.duelCode != 5; }

static Widgets::Pieces whoOf(const AthleticsBattleInfo& battle) {
    const Widgets::Piece name{battle.opponent.name.str(), Lime};
    if (battle.isAttacker) return {{game_str("athletics.history.text12"), White}, name};
    return {name, {game_str("athletics.history.text13"), White}};
}
static std::string duelOf(const AthleticsBattleInfo& battle) {
    if (!hadDuel(battle)) return game_str("athletics.history.text15") + game_str("athletics.history.text18");
    if (battle.duelCode == 3)
        return game_str("athletics.history.text14") + game_str("athletics.history.text17", battle.duelValue);
    return battle.duelCode == 4 ? game_str("athletics.history.text16") + game_str("athletics.history.text18") : "";
}

// Writes `head` and as much of `text` as fits on the first line, and the rest on the second. If the text contains
// spaces, it breaks only at a space.
static void addTwoLines(CCNode* row, float y, Widgets::Pieces head, const std::string& text) {
    const float room = 250 - labelWithString(head, 16)->getContentSize().width;
    const bool hasWords = text.find(' ') != std::string::npos;
    const auto mayBreakAt = [&](size_t at) {
        return at == text.size() || (hasWords ? text[at] == ' ' : (text[at] & 0xc0) != 0x80);
    };
    size_t end = text.size();
    while (end > 0 && !(mayBreakAt(end) && make<CCLabel>(text.substr(0, end), 16.f)->getContentSize().width < room))
        --end;
    head.push_back({text.substr(0, end), White});
    addLabelLine(row, {60, y}, 16, LeftMiddle, head);
    addLabelLine(row, {60, y - 30}, 16, LeftMiddle, {{text.substr(end), White}});
}

// Returns a text like "You won the battle for 20 points and rose by 5."
static std::string gainsOf(const AthleticsBattleInfo& battle) {
    if (battle.result > 1) return "";
    const bool isWon = battle.result == 1;
    std::string text = game_str(isWon ? "athletics.history.text19" : "athletics.history.text21");
    if (battle.isAttacker) {
        const Json::Value config = Arena::config();
        const int points = jsonNumber(jsonField(jsonField(config, "free_integral"), isWon ? "win" : "failed"));
        text += game_str("athletics.history.text22", points);
    }
    const int change = battle.rankChange;
    return text + (change > 0   ? game_str("athletics.history.text23", change)
                   : change < 0 ? game_str("athletics.history.text25", -change)
                                : game_str("athletics.history.text24"));
}

void CCAthleticsHistoryInfoView::addBattle(const AthleticsBattleInfo& battle, float y, int tag) {
    G::s_athleticsReportIdMap[CCDataUitls::convertReportIdToStr(battle.battleReportId)] =
        CCDataUitls::convertReportIdToStr(battle.duelReportId);

    auto* row = add(page(), make<CCNode>(), {20, y});
    const int change = battle.rankChange;
    addSpriteFrame(row, battle.result == 1 ? "d936_1.png" : "d936_2.png", {20, 0});
    addLabel(row,
             change > 0   ? game_str("athletics.history.text9", change)
             : change < 0 ? game_str("athletics.history.text11", -change)
                          : game_str("athletics.history.text10"),
             {155, -35}, change > 0 ? Green : Red, AlignLeft);
    addTimeSince(this, row, int32_t(battle.battleTime), {20, -65});
    addTwoLines(row, 10, whoOf(battle), duelOf(battle));
    addTwoLines(row, -57, {}, gainsOf(battle));
    addLabel(row, game_str("athletics.history.text8"), {140, -140}, White, AlignLeft);

    // This invisible button shows the opponent's details. Its caption consists of spaces.
    addLabelBtn(m_menu, tag + Opponent, std::string(30, ' '), {168, y}, White, 18);
    if (hadDuel(battle)) addLabelBtn(m_menu, tag + Duel, game_str("athletics.history.text6"), {305, y - 30}, Green, 18);
    addLabelBtn(m_menu, tag + Battle, game_str("athletics.history.text6"), {305, y - 98}, Green, 18);
    addLabelBtn(m_menu, tag + Share, game_str("athletics.history.text7"), {305, y - 148}, Green, 18);
}

void CCAthleticsHistoryInfoView::OnClick(int tag) {
    const AthleticsBattleInfo& battle = m_battles[size_t(tag / Actions)];
    switch (tag % Actions) {
        case Opponent: return CCAthleticsTipsDialog::openFor(this, battle.opponent);
        case Duel: return Arena::replayDuel(battle.duelReportId);
        case Battle: return Arena::replayBattle(battle.battleReportId);
        case Share: return m_dialog->share(battle);
    }
}

CCAthleticsTopThreeInfoView::CCAthleticsTopThreeInfoView()
    : ScrollPage({343, 58, 350, 360}, {0, RowHeight * float(G::s_athleticsBattleSaveList.battles.size())}),
      Widgets(300),
      m_battles(G::s_athleticsBattleSaveList.battles) {
    std::ranges::stable_sort(m_battles, std::greater(), &AthleticsBattleResult::battleTime);
    static constexpr const char* results[] = {"", "athletics.topthree.text2", "athletics.topthree.text3",
                                              "athletics.topthree.text4"};
    constexpr ccColor3B orange{255, 153, 0};
    CCMenu* menu = addMenu<MyMenu>(50);
    float y = height() - 18;
    int tag = 0;
    for (const AthleticsBattleResult& battle : m_battles) {
        addTimeSince(this, page(), battle.battleTime, {35, y});
        addLabelBtn(menu, tag + First, battle.name1.str(), {170, y}, Green, 18);
        addLabel(page(), game_str("athletics.topthree.text1"), {170, y - 23}, orange, 18);
        addLabelBtn(menu, tag + Second, battle.name2.str(), {170, y - 46}, Green, 18);
        addLabelBtn(menu, tag + Replay, game_str("athletics.topthree.text5"), {290, y - 34.5f}, Green, 18);
        addLabel(page(), game_str(results[battle.result <= 3 ? battle.result : 0]), {170, y - 69}, orange, 18);
        y -= RowHeight;
        tag += Actions;
    }
}

void CCAthleticsTopThreeInfoView::OnClick(int tag) {
    const AthleticsBattleResult& battle = m_battles[size_t(tag / Actions)];
    switch (tag % Actions) {
        case First: return CCAthleticsTipsDialog::openFor(this, {battle.serverId1, battle.name1});
        case Second: return CCAthleticsTipsDialog::openFor(this, {battle.serverId2, battle.name2});
        case Replay: return Arena::replay(this, battle.duelReportId, battle.battleReportId);
    }
}
