/*
 * Builds what the lobby shows from the current state of `m_lobby`. `OnInit` creates the header,
 * the player's own team and the shortcuts, and between them the parts that depend on the stage.
 * `OnInitScrollView` supplies the matching list, either teams or matches, and remembers how far
 * the old one was scrolled. These functions run again at each rebuild, so whatever must outlast
 * one is kept in members such as `m_typed` and `m_list`. The buttons share `m_menu`, and their
 * tags lead to `OnClick`.
 */
#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/CCMultiBattleScheduleView.h"
#include "features/team_battle/CCMultiBattleTeamView.h"
#include "features/team_battle/TeamBattle.h"
#include "state/fightForce.h"
#include "ui/CheckBox.h"
#include "ui/eachChange.h"
#include "ui/Numbers.h"
#include "ui/TextFieldTTFDefaultTest.h"

static constexpr ccColor3B Apricot{255, 204, 102};

void CCMultiBattleDialog::OnInit() {
    // Register before the early return below, because the replies that reveal the stage must also
    // reach a lobby that is still empty.
    AddCmdIdObserver({S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, S_2_C_CROSS_SERVER_ALL_CORPS_INFO,
                      S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, S_2_C_CROSS_SERVER_CORPS_RECORD,
                      S_2_C_CROSS_SERVER_CORPS_INFO, S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO,
                      S_2_C_CROSS_SERVER_CORPS_CD_INFO, S_2_C_CROSS_SERVER_CORPS_DISS,
                      S_2_C_CROSS_SERVER_CORPS_MATCH_LIST, S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK,
                      S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, S_2_C_BATTLE_FAILED, S_2_C_CROSS_SERVER_CORPS_OTHER});
    if (!m_lobby.stage) {
        when([this] { return m_lobby.stage.has_value(); }, [] {});  // shows the wait indicator until the stage is known
        return m_backdrop->setVisible(false);
    }

    TeamBattle::darken(m_backdrop);
    // Create the menu before the parts below, because they add their buttons to it.
    m_menu = add(this, make<MyMenuNotPass>(), {}, 50);
    addSprite(this, "UI/a/a699.png", {400, 240});
    addHeader();
    addOwnTeam();
    if (m_lobby.stage == LobbyModel::SignUp) {
        addTeamList();
    } else {
        addPanel("UI/a/a691.png", {520, 262}, "multibattle.text25", Sand);
        addTextBtn(m_menu, {RulesBelow, "c48", "multibattle.text26", {70, 122}, Yellow, 16});
        addTextBtn(m_menu, {Ranking, "c48", "multibattle.text27", {190, 122}, Yellow, 16});
    }
    addShortcuts();
}

void CCMultiBattleDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    if (!m_lobby.stage) return;
    const bool isSignUp = m_lobby.stage == LobbyModel::SignUp;
    const std::pair listed{isSignUp, m_lobby.pageOrder};
    // Keep the scroll position only if the same kind of list shows the same page again.
    // `std::exchange` comes first in the condition, so that `m_listed` is updated even when
    // `m_list` is null.
    if (std::exchange(m_listed, listed) == listed && m_list) {
        // `m_list` is still the old list here. With a minimum offset of -300 and an offset of
        // -250, the distance is 50. If the new list has a minimum of -400, the `Scrolled` trigger
        // moves it to -350.
        m_scrolled = m_list->getContentOffset().y - m_list->minOffset().y;
        AddTrigger(Scrolled, true);
    }
    if (isSignUp)
        views.push_back({m_list = make<CCMultiBattleTeamView>(*this), {274, 174}, {495, 224}});
    else
        views.push_back({m_list = make<CCMultiBattleScheduleView>(*this), {262, 99}, {520, 300}});
}

void CCMultiBattleDialog::addHeader() {
    static constexpr const char* banners[] = {"d945_1.png", "d945_2.png", "d945_4.png", "d945_5.png"};
    addSprite(this, "UI/a/a572.png", {420, 450});
    addSpriteFrame(this, "d947.png", {250, 450});
    // The stage is the index, so `banners` needs a picture for each stage, in the order of the
    // enum.
    addSpriteFrame(this, banners[*m_lobby.stage], {400, 450});
    addSpriteFrame(this, "d944.png", {610, 460});
    // The label stays empty until `OnTick` fills it. `load` also uses this pointer to tell a
    // visible lobby from an empty one.
    m_countdownLabel = addLabel(this, "", {555, 440}, Sand);
    // In the later stages, `OnInit` offers the same rules through `RulesBelow`.
    if (m_lobby.stage == LobbyModel::SignUp)
        addTextBtn(m_menu, {Rules, "c63", "multibattle.text1", {675, 452}, White, 16});
    addTextBtn(m_menu, {CloseButton, "c63", "multibattle.text2", {760, 452}, White, 16});
}

CCSprite* CCMultiBattleDialog::addPanel(const char* picture, CCPoint at, const char* titleKey, ccColor3B color) {
    CCSprite* panel = addSprite(this, picture, at);
    addLabel(panel, game_str(titleKey), {middle(panel).x, panel->getContentSize().height - 15}, color);
    return panel;
}

void CCMultiBattleDialog::addOwnTeam() {
    const auto& team = m_lobby.signedInfo;
    addLabel(this, game_str(team ? "multibattle.text21" : "multibattle.text29"), {130, 435}, Green);
    CCSprite* panel = addPanel("UI/a/a687.png", {130, 288}, "multibattle.text3", White);
    // Without a team there are no figures to show and no button to open the team's dialog.
    if (!team) {
        addLabel(panel, game_str("multibattle.text28"), middle(panel) - CCPoint{0, 5}, Apricot);
        return;
    }
    const auto addFigure = [&](const char* key, float y, const std::string& value, ccColor3B color = Apricot) {
        addLabel(panel, game_str(key), {-240, y}, White, AlignRight);
        addLabel(panel, value, {460, y}, color, AlignLeft);
    };
    addFigure("multibattle.text4", 212, team->leaderName.str());
    addFigure("multibattle.text5", 184, to_str(team->teamId));
    // The number of members is red until the team is full.
    addFigure("multibattle.text6", 156, outOf(team->memberCount, team->MostMembers),
              team->memberCount == team->MostMembers ? Apricot : Red);
    addFigure("multibattle.text7", 128, to_str(team->power));
    addFigure("multibattle.text8", 100, to_str(team->score));
    addFigure("multibattle.text9", 72, to_str(team->rank));
    addTextBtn(m_menu, {OwnTeam, "c208", "multibattle.text10", {130, 193}, White, 16});
}

void CCMultiBattleDialog::addTeamList() {
    const auto addFilter = [&](Tag tag, const char* key, float x, bool isOn) {
        CCMenuItem* box = addCheckBox(*this, m_menu, {tag, "c206", "", {x, 153}});
        addLabel(box, game_str(key), {399, middle(box).y}, {102, 204, 255}, AlignLeft, 14);
        tick(box, isOn);
        return box;
    };
    const auto addArrow = [&](Tag tag, const char* arrow, float x) {
        CCMenuItem* button = addTextBtn(m_menu, {tag, "c209", "", {x, 153}});
        button->setScale(0.5f);
        addSpriteFrame(button, arrow, {35, 35});
    };
    CCSprite* panel = addPanel("UI/a/a684.png", {520, 262}, "multibattle.text12", Sand);
    addFilter(OwnCountry, "multibattle.text15", 300, m_lobby.ownCountryOnly);
    addLabel(panel, game_str("multibattle.text18"), {400, 20}, White, AlignLeft);
    m_searchField =
        addTextField(panel, {.at = {192, 20}, .touchArea = {130, 5, 125, 30}, .text = m_typed, .size = 12, .most = 9});
    addTextBtn(m_menu, {Search, {"c232", 3}, "multibattle.text19", {575, 113}, White, 16});
    // A player who already has a team can't found another one, so leave the button out.
    if (!m_lobby.signedInfo) addTextBtn(m_menu, {Create, "c208", "multibattle.text20", {700, 113}, White, 16});
    addMultiLineLabel(this, game_str("multibattle.text11"), {210, 0}, {25, 150}, Lime, AlignLeft, 14, TopLeft);
    // Create the label before the call below, which writes the page number into it.
    m_pageLabel = addPlate(panel, "d938.png", {265, 59}, "", White, 16);
    refreshPageOrderInfo();
    addArrow(PreviousPage, "d724.png", 455);
    addArrow(NextPage, "d725.png", 583);
    // Keep this box, because `OnClick` ticks it without a rebuild. The other filter rebuilds the
    // lobby, which draws its box anew.
    m_ownListBox = addFilter(OwnList, "multibattle.text45", 625, m_lobby.ownListOnly);
    // A better formation or a higher level may allow the player to join more teams.
    eachChange(
        this, [] { return std::pair(CCDataTools::resetFormationPower(), G::mainLevel()); }, [this] { rebuild(); });
}

void CCMultiBattleDialog::refreshPageOrderInfo() {
    // An empty list has 0 pages, but the label then shows 1 as the total.
    m_pageLabel->setString(outOf(m_lobby.pageOrder, std::max(1, m_lobby.totalPage)));
}

void CCMultiBattleDialog::addShortcuts() {
    static constexpr struct {
        const char *frames, *icon;
    } looks[] = {
        {"c286", "d900.png"}, {"c287", "d901.png"}, {"c288", "d902.png"}, {"c289", "d903.png"}, {"c290", "d904.png"}};
    // The tags from `Formation` to `Record` must stay consecutive and in the order of `looks`,
    // because the tag is computed from the index. The buttons stand 128 apart, from x = 145 to 145
    // + 4 * 128 = 657. `OnClick` handles the last one, `Record`, itself and passes the other four
    // to `openShortcut`.
    for (int i = 0; i < 5; ++i) {
        CCMenuItem* button = addTextBtn(m_menu, {Formation + i, looks[i].frames, "", {145 + 128 * float(i), 47}});
        addSpriteFrame(button, looks[i].icon, {54, 20}, BottomMiddle);
    }
}
