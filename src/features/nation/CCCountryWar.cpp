// Lists the players who have enrolled for the country's wars, and lets some officers declare a plunder war.
#include "engine/Renderer.h"
#include "features/city/CFeudatoryInfoDialog.h"
#include "features/nation/CCChoiceStartTime.h"
#include "features/nation/CCPoliticsDialog.h"
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "state/CCDataUitls.h"
#include "state/event_states.h"
#include "state/isPlayer.h"
#include "state/nation_politics.h"
#include "ui/CCScrollLayer.h"
#include "ui/Countdown.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;

// One page of the list of members. Indexes refer to the whole list, not to the page. One member of each page is marked,
// at first the first one.
class CCCoutryWarLayer : public CCLayer, public Widgets {
public:
    static constexpr int Tiles = 16;
    CCCoutryWarLayer(const std::vector<SuperMember>& roster, int page, Callback<int> chosen);
    void mark(int index);
    int marked() const { return m_marked; }
    void visit() override;

private:
    void OnClick(int index) override { m_chosen(index); }

    CCMenu* m_tiles;
    int m_marked = 0;
    const Callback<int> m_chosen;
};

class CCCountryWar : public CCPoliticsDialog, public OnPageMoved {
public:
    CCCountryWar();
    void onPageMoved(int page) override;

private:
    static constexpr size_t MostMembers = 150;
    static constexpr CCPoint Left{525, 65}, Right{666, 65}, Centre{400, 240};

    void addTarget(CCMenu* menu);
    void chooseTarget(int country);
    void loadRoster();
    void showRoster();
    int rosterPages() const { return pageCount(m_roster.size(), CCCoutryWarLayer::Tiles); }
    void showTimes(float = 0);
    void choose(int index);
    const SuperMember* chosen() const;
    void showEnrolled(bool isEnrolled);
    void join();
    void leave();
    void fire();
    void fired();
    bool isDismissed() const;
    void dismissed();
    void startRefused();

    CCSprite *m_list, *m_dropDown;
    CCMenu* m_targets;
    CCScrollLayer* m_pages = nullptr;
    std::vector<SuperMember> m_roster;  // the members that the pages show
    std::vector<CCCoutryWarLayer*> m_tilePages;
    CCMenuItem *m_join, *m_leave, *m_fire, *m_check;
    CCLabel *m_targetLabel, *m_warCaption, *m_warTime, *m_count, *m_pageLabel, *m_waitCaption;
    CCLabelBMFont* m_wait;
    int m_target = 0;
    int m_marked = 0;  // index in `m_roster` of the member whom the shown page marks
};

static const Opens<CCCountryWar> NAMELESS;
CCPoliticsDialog* makeCountryWar() { return make<CCCountryWar>(); }

static std::string shortNameOf(int country) {
    return game_str(country == 1   ? "politics.country.shu"
                    : country == 2 ? "politics.country.wu"
                                   : "politics.country.wei");
}

CCCountryWar::CCCountryWar() : CCPoliticsDialog(War) {
    constexpr ccColor3B Aqua{51, 255, 255};
    const bool declares = Nation::may(Nation::Declare);
    CCSprite* top = addSprite(this, "UI/a/a390.png", {400, 390});
    m_warCaption = addLabel(top, game_str("politics.wartime"), {declares ? 615.f : 538.f, 45}, Aqua, 21);
    m_warTime = addLabel(
        top, "", m_warCaption->getPosition() + CCPoint{middle(m_warCaption).x + (declares ? 40 : 43), -1}, Aqua, 21);
    m_list = addSprite(this, "UI/a/a172.png", {400, 206});
    m_count = addLabel(m_list, "", {middle(m_list).x, m_list->getContentSize().height - 12}, Straw, 14);
    m_pageLabel = addLabel(this, "", {255, 28}, Straw, 18);
    m_waitCaption = addLabel(this, game_str("politics.joincd"), {600, 26}, Nation::Ice, 19);
    for (CCLabel* label : {m_pageLabel, m_waitCaption}) label->setAnchorPoint(BottomLeft);
    m_wait = addNumber(this, {603 + m_waitCaption->getContentSize().width, 28}, BottomLeft, Nation::Ice);

    auto* menu = add(this, make<MyMenu>());
    addTarget(menu);
    CCMenuItem* declare = addTextBtn(menu, {5, "c48", "politics.beat", {505, 386}},
                                     [this] { addToScene(make<CCChoiceStartTime>(m_target)); });
    declare->setScale(0.9f);
    show(declare, declares);
    Nation::addArrows(this, menu, [this](int step) {
        const int page = m_pages ? m_pages->getCurrentPage() + step : 0;
        if (page >= 1 && page <= rosterPages()) m_pages->moveToPage(page, true);
    });
    m_join = addTextBtn(menu, {3, {"c68", 3}, "politics.join", {525, 41}}, {this, &CCCountryWar::join});
    m_leave = addTextBtn(menu, {4, {"c68", 3}, "politics.leave", {525, 41}}, {this, &CCCountryWar::leave});
    m_leave->setVisible(false);
    m_fire = addTextBtn(menu, {6, {"c68", 3}, "politics.fire", {525, 41}}, {this, &CCCountryWar::fire});
    m_check = addTextBtn(menu, {7, {"c68", 3}, "politics.cheak", {670, 41}}, [this] {
        if (const SuperMember* member = chosen()) addToScene(make<CFeudatoryInfoDialog>(member->name), 100);
    });
    for (CCMenuItem* button : {m_fire, m_check}) button->setVisible(Nation::may(Nation::Fire));
    // An officer who may dismiss members sees the button "dismiss" in place of "join" and "leave".
    m_join->setVisible(!m_fire->isVisible());

    await({S_2_C_FIRE_SUPER_MEMBER}, &CCCountryWar::dismissed, EachTime);
    await({S_2_C_PLUNDER_WAR_START_RET}, &CCCountryWar::startRefused, EachTime);
    await(
        {S_2_C_PLUNDER_WAR_START},
        [this] {  // the server announces later phases of the war with the same message
            if (G::pluderwarStart.preparation.left()) m_notices->showMsg("politics.lootedstart", "0xffff99", Centre);
        },
        EachTime);
    loadRoster();
    showTimes();
    schedule(&CCCountryWar::showTimes, 1);
}
void CCCountryWar::addTarget(CCMenu* menu) {
    CCMenuItem* button = addTextBtn(menu, {0, {"UI/a/a169.png", "UI/a/a169.png"}, "", {240, 386}},
                                    [this] { m_dropDown->setVisible(!m_dropDown->isVisible()); });
    addSpriteFrame(button, "d361.png", {380, middle(button).y});
    addLabel(button, game_str("politics.des"), {55, middle(button).y}, {102, 255, 51}, 21);
    m_targetLabel = addLabel(button, "", {250, middle(button).y}, White, 21);
    m_dropDown = addSprite(this, "UI/a/a171.png", {305, 280}, Middle, 127);
    m_dropDown->setScaleY(0.6f);
    m_targets = add(m_dropDown, make<MyMenuNotPass>());
    const int own = G::charInfo.country, first = own == 1 ? 2 : 1, second = own == 3 ? 2 : 3;
    for (const int country : {first, second}) {
        CCMenuItem* entry = addTextBtn(m_targets, {country, "c59", "", {140, country == first ? 195.f : 80.f}},
                                       [this, country] { chooseTarget(country); });
        entry->setScaleY(1 / 0.6f);
        addLabel(entry, shortNameOf(country), middle(entry), White, 18);
    }
    chooseTarget(first);
}
void CCCountryWar::chooseTarget(int country) {
    m_target = country;
    m_targetLabel->setString(shortNameOf(country));
    m_dropDown->setVisible(false);
}

void CCCountryWar::loadRoster() {
    request(Packet_C2S_LoadMilitary(), {S_2_C_LOAD_MILITARY_BEGIN, S_2_C_LOAD_MILITARY_END}, &CCCountryWar::showRoster,
            Quietly);
}
void CCCountryWar::showRoster() {
    const uint64_t markedId = chosen() ? chosen()->accountId : 0;
    const auto& roster = m_roster = G::superMemberVec;
    m_tilePages.clear();
    for (int page = 0; page < rosterPages(); ++page)
        m_tilePages.push_back(make<CCCoutryWarLayer>(roster, page, Callback<int>(this, &CCCountryWar::choose)));
    discard(m_pages);
    m_pages = add(this, CCScrollLayer::layerWithLayers({m_tilePages.begin(), m_tilePages.end()}, 0), {}, 10);
    m_pages->setLayerRect({m_list->getPosition() - middle(m_list), m_list->getContentSize()});
    m_pages->setPageMoveListener(this);
    // Register the list of countries for touches again. Otherwise the new pages, which lie below it, would get its
    // touches.
    for (const bool isAsked : {false, true}) m_targets->setTouchEnabled(isAsked);
    const auto marked = std::ranges::find(roster, markedId, &SuperMember::accountId);
    choose(marked == roster.end() ? 0 : int(marked - roster.begin()));
    const int page = 1 + m_marked / CCCoutryWarLayer::Tiles;
    if (page > 1) m_pages->moveToPage(page, false);
    onPageMoved(page);
    const bool isEnrolled = std::ranges::count(roster, G::accinfo.roleName, &SuperMember::name),
               isGreat = G::mainLevel() > 129;
    m_join->setVisible(!m_fire->isVisible() && !isEnrolled && (isGreat || Nation::may(Nation::Join)));
    m_leave->setVisible(!m_fire->isVisible() && isEnrolled && (isGreat || Nation::may(Nation::Leave)));
    for (CCMenuItem* button : {m_fire, m_check}) button->setEnabled(!roster.empty());
    m_count->setString(game_str("politics.supermenbernums") + " " + outOf(int(roster.size()), MostMembers));
}
void CCCountryWar::onPageMoved(int page) {
    m_pageLabel->setString(outOf(page, rosterPages()));
    if (!m_tilePages.empty()) choose(m_tilePages[size_t(page - 1)]->marked());
}
void CCCountryWar::showTimes(float) {
    // An officer who may dismiss members has no button to enrol, so he sees no waiting time.
    const int64_t wait = m_fire->isVisible()
                             ? 0
                             : std::max({G::leaveSuperMenber.rejoin.left(), G::fireSuperMember.rejoin.left(),
                                         G::charTimeInfo[Packet_S2C_CharTimeInfo::CountryWar].left()});
    m_join->setEnabled(wait == 0);
    m_waitCaption->setVisible(wait > 0);
    m_wait->setString(wait > 0 ? CCDataUitls::getTimeMiniteStr(int32_t(wait)) : "");

    // Search the list of wars, too: `G::pluderwarStart` misses a war that was announced before the player had chosen
    // his country.
    const auto own = std::ranges::find(G::plunderWars, G::charInfo.country, &Packet_S2C_PlunderWarStart::sponsor);
    const Packet_S2C_PlunderWarStart& war = own == G::plunderWars.end() ? G::pluderwarStart : *own;
    const int64_t start = std::max(war.preparation.left(), G::pluderWarStartRet.wait.left()),
                  plunder = war.duration.left(), dare = war.dare.left();
    m_warTime->setString(countdownText(start));
    if (start > 0 || plunder + dare == 0)
        m_warCaption->setString(game_str("politics.wartime"));
    else if (plunder > 0 && plunder < 60)
        m_warCaption->setString(game_str("politics.lootedwait"));
    else if (dare > 0 && dare < 600)
        m_warCaption->setString(game_str("politics.lootedlast"));
}

void CCCountryWar::choose(int index) {
    G::fireSuperMenberTag = m_marked = index;
    if (!m_tilePages.empty()) m_tilePages[size_t(index / CCCoutryWarLayer::Tiles)]->mark(index);
}
const SuperMember* CCCountryWar::chosen() const {
    return size_t(m_marked) < m_roster.size() ? &m_roster[size_t(m_marked)] : nullptr;
}
// Switches between the buttons "join" and "leave" at once, because the new list of members takes a while to arrive.
void CCCountryWar::showEnrolled(bool isEnrolled) {
    if (!(isEnrolled ? m_join : m_leave)->isVisible()) return;
    m_join->setVisible(!isEnrolled);
    m_leave->setVisible(isEnrolled);
}
void CCCountryWar::join() {
    if (G::superMemberVec.size() >= MostMembers) return m_notices->showMsg("politics.fullmember", "0x00ffff", Right);
    request(
        Packet_C2S_JoinSuperMember(), {S_2_C_JOIN_SUPER_MEMBER},
        [this] {
            if (G::joinSuperMenberRet != 0) return m_notices->showMsg("politics.failth", "0xff0000", Right);
            m_notices->showMsg("politics.joinsuccess", "0xffff99", Left);
            showEnrolled(true);
            loadRoster();
        },
        Quietly);
}
void CCCountryWar::leave() {
    const auto left = [this] {
        if (G::leaveSuperMenber.result != 0) return m_notices->showMsg("politics.failth", "0xff0000", Left);
        m_notices->showMsg("politics.military.leave1", "0xffff99", Left);
        showEnrolled(false);
        showTimes();
        loadRoster();
    };
    ask(
        game_str("politics.military.leave"),
        [this, left] { request(Packet_C2S_LeaveSuperMember(), {S_2_C_LEAVE_SUPER_MEMBER}, left, Quietly); }, 50);
}
void CCCountryWar::fire() {
    if (!chosen()) return;
    ask(
        game_str("politics.firemember"),
        [this, id = chosen()->accountId] {
            request(Packet_C2S_FireSuperMember{id}, {S_2_C_FIRE_SUPER_MEMBER}, &CCCountryWar::fired, Quietly);
            disableUntilAnswered(m_fire, S_2_C_FIRE_SUPER_MEMBER);
        },
        50);
}
void CCCountryWar::fired() {
    if (G::fireSuperMember.result != 0) return m_notices->showMsg("politics.failth", "0xff0000", Right);
    if (!isDismissed()) m_notices->showMsg("politics.firesuccess", "0xffff66", Centre);
    loadRoster();
}
// True if the player himself was dismissed. The server sends the same message to the member and to the officer who
// dismissed him.
bool CCCountryWar::isDismissed() const {
    const auto member = std::ranges::find(m_roster, G::fireSuperMember.accountId, &SuperMember::accountId);
    return G::fireSuperMember.result == 0 && member != m_roster.end() && isPlayer(member->name);
}
void CCCountryWar::dismissed() {
    if (!isDismissed()) return;
    m_notices->showMsg("politics.befired", "0xff0000", Centre);
    showEnrolled(false);
    showTimes();
    loadRoster();
}
void CCCountryWar::startRefused() {
    const auto& [result, wait] = G::pluderWarStartRet;
    const char* const keys[] = {"politics.enemylackres", "politics.hasbeatenemy", "politics.countdownstart",
                                "nation.plunder.requestendtime"};
    if (result >= std::size(keys)) return;
    m_notices->showMsgCont(
        game_str(keys[result]) + (result == 2 ? CCDataUitls::getTimeMiniteStr(int32_t(wait.left())) : ""), "0xff0000",
        Centre);
}

CCCoutryWarLayer::CCCoutryWarLayer(const std::vector<SuperMember>& roster, int page, Callback<int> chosen)
    : m_tiles(add(this, make<MyMenu>())), m_chosen(std::move(chosen)) {
    int place = 0;
    for (const SuperMember& member : pageOf(roster, page + 1, Tiles)) {
        const CCPoint at{114 + 185 * float(place % 4), 285 - 58 * float(place / 4)};
        CCMenuItem* tile =
            addTextBtn(m_tiles, {Tiles * page + place++, {"c59_1.png", "c59_1.png", "c59_2.png"}, "", at});
        addLabel(tile, member.name.str(), middle(tile), Nation::colorOfPost(member.officer), 18);
    }
    mark(Tiles * page);
}
void CCCoutryWarLayer::mark(int index) {
    m_marked = index;
    for (CCNode* tile : m_tiles->getChildren()) static_cast<CCMenuItem*>(tile)->setEnabled(tile->getTag() != index);
}
void CCCoutryWarLayer::visit() {
    const Clip clip({20 * G::scaleX, 0, 760 * G::scaleX, 480 * G::scaleY});
    CCLayer::visit();
}
