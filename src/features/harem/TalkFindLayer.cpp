/*
 * Draws the current place and its persons from `G::bosomFriendInfo`, and sends searches and the
 * talks with ordinary persons. Functions registered in the constructor handle the replies and
 * redraw from the shared state in `G`: a search rebuilds all cards, and a talk with an ordinary
 * person removes one. The automatic search is a loop driven by replies. `searchForGold` leads to
 * `found`, which fills `G::oneKeyNeedtoTalkids`. `talkWithWanted` then takes the first id, and
 * `oneKeyNext` removes it after the talk. When the list is empty, the next paid search starts.
 */
#include "features/harem/TalkFindLayer.h"

#include <algorithm>
#include <cstdio>
#include <tuple>

#include "features/harem/Announcements.h"
#include "features/harem/BeatyTalkLayer.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "net/messages/overlay.h"
#include "state/CCDataUitls.h"
#include "state/family.h"
#include "state/harem.h"
#include "state/presentation.h"
#include "ui/AutoRun.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"

using namespace Protocol;

static MarkedCoolDown& searchCoolDown() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::FindPerson]; }
// The base price rises by 1 with each paid search already counted: after 3 of them it is 3 + 2 =
// 5, before the discount.
static int64_t searchPrice() {
    return G::s_getDiscountedValue(Discount::AdvancedBeautySearch, int64_t(G::bosomFriendInfo.advancedSearchCount) + 2);
}

TalkFindLayer* TalkFindLayer::open(CCLayer* host) {
    auto* layer = make<TalkFindLayer>(host);
    Harem::putOnSide(host, layer, Harem::SearchTag);
    return layer;
}

TalkFindLayer::TalkFindLayer(CCLayer* host) : m_host(host), m_panel(Harem::addSidePanel(this)) {
    Harem::addGold(*this, this);
    using Harem::button;
    addSprite(m_panel, "UI/a/a473.png", {265, 32}, Middle, 2);
    CCMenu* menu = add(m_panel, make<MyMenu>(), {}, 10);
    m_womenMenu = add(m_panel, make<MyMenu>(), {}, 10);
    addTextBtn(menu, button("c47", "wifeandson.findotherplace", {250, 35}),
               [this] { mindingBeauties([this] { search(); }); });
    addTextBtn(menu, button("c47", "wifeandson.highfind", {410, 35}), [this] { hightFindCallback(); });
    m_skipButton = addTextBtn(menu, {0, "c09", "", {420, 90}}, [this] { countDownCallback(); });
    m_panel->reorderChild(addLabel(m_panel, game_str("wifeandson.findshuoming"), {middle(m_panel).x, 300}, White, 18),
                          2);
    CCNode* texts = add(m_panel, make<CCNode>(), {}, 20);
    addLabel(texts, game_str("wifeandson.talkleft"), {90, 35}, Green);
    m_talkLeftLabel = addLabel(texts, "", {160, 35}, Green);
    m_countDownLabel = addLabel(texts, "", {320, 90}, Red, 18);

    // Opening the layer sends no search, so the first picture comes from the state already in `G`.
    // These calls use the labels, the menu and the button created above, so they must come after
    // them.
    showPlace(false);
    showTalksLeft();
    tick();
    schedule(&TalkFindLayer::tick, 1);
    when([] { return G::s_refreshFriendPersonalInfo; }, &TalkFindLayer::showLevels, EachTime);
    // These functions handle every reply, whichever button has sent the request.
    await({S_2_C_BOSOM_FRIEND_INFO}, &TalkFindLayer::arrived, EachTime);
    await({S_2_C_BOSOM_FRIEND_NPC_REWARD}, &TalkFindLayer::talkedWithOrdinary, EachTime);
}

void TalkFindLayer::showPlace(bool isNew) {
    discard(m_place);
    discard(m_placeName);
    // A place id of 0 is treated as place 1.
    const auto place = CCDataTools::getPlaceUrlById(std::max(1, int(G::bosomFriendInfo.placeId)));
    if (!place.empty()) {
        m_place = Harem::addBackdrop(m_panel, place[0]);
        m_placeName =
            addLabel(m_panel, place[1], {middle(m_panel).x, m_panel->getContentSize().height - (isNew ? 20 : 10)});
        m_panel->reorderChild(m_placeName, 100);
    }

    // Delete all old records except the wife's, because the fight force depends on hers.
    std::erase_if(G::s_idBosomFriendPersonalInfo,
                  [](const auto& one) { return uint32_t(one.first) != G::bosomFriendSysInfo.wifeId; });
    // The labels belong to the cards that the next line removes. Without this, `showLevels` would
    // write to labels of removed cards.
    m_levelLabels.clear();
    m_womenMenu->removeAllChildren();
    for (const uint32_t id : G::bosomFriendInfo.foundIds)
        if (const Harem::Woman person{int(id)}; person.record) addPerson(person);
    lineUp();
}
// The card's tag is the person's id. `found` and `talkedWithOrdinary` depend on that to get from a
// card to a person and back.
void TalkFindLayer::addPerson(const Harem::Woman& person) {
    const int id = person.id;
    CCMenuItem* card = addTextBtn(m_womenMenu, {id, {"d852.png", "d852.png"}, "", {}}, [this, id] { talkWithMan(id); });
    const CCSize size = card->getContentSize();
    addPicture(card, person.icon(), {.scale = 0.8f, .at = middle(card) + CCPoint{0, 10}});
    addLabel(card, person.name(), {size.width / 2, 20}, person.color(), 14);
    if (person.isOrdinary()) return;
    // The label stays empty until the record requested below has arrived and `showLevels` fills it
    // in.
    m_levelLabels[id] = addLabel(card, "", {size.width - 40, size.height - 15}, Green, AlignLeft, 14);
    send(Packet_C2S_BosomFriendPersonalInfo{uint32_t(id)});
}
// Places the cards from left to right, 114 apart: x is 90, 204, 318 and so on. It runs again after
// a card has been removed, to close the gap.
void TalkFindLayer::lineUp() {
    float x = 90;
    for (CCNode* card : m_womenMenu->getChildren()) card->setPosition({std::exchange(x, x + 114), 200});
}
// Clears the flag, because the condition registered in the constructor would otherwise stay true.
// Records without a label, such as that of a wife who isn't at this place, are skipped.
void TalkFindLayer::showLevels() {
    G::s_refreshFriendPersonalInfo = false;
    for (const auto& [id, record] : G::s_idBosomFriendPersonalInfo)
        if (m_levelLabels.contains(id)) m_levelLabels[id]->setString("Lv" + to_str(record.level));
}
// `talkCount` can exceed the number of free talks, so the difference is cut off at 0.
void TalkFindLayer::showTalksLeft() {
    const int64_t left = Harem::FreeTalks - int64_t(G::bosomFriendInfo.talkCount);
    m_talkLeftLabel->setString(outOf(std::max<int64_t>(0, left), Harem::FreeTalks));
}
// Splits the remaining seconds: 3725 becomes "01 : 02 : 05". At 0 both the text and the skip
// button disappear.
void TalkFindLayer::tick(float) {
    const int left = int(searchCoolDown().left());
    char text[48];
    std::snprintf(text, sizeof text, "%02d : %02d : %02d", left / 3600, left % 3600 / 60, left % 60);
    m_countDownLabel->setString(left > 0 ? text : "");
    show(m_skipButton, left > 0);
}

// The question before a search, and the search itself

void TalkFindLayer::mindingBeauties(Callback<> leave) {
    // Runs `leave` at once if no special beauty is here. Otherwise the player has to agree first,
    // because a new search replaces the persons found.
    const auto isSpecial = [](uint32_t id) { return Harem::Woman(int(id)).isSpecial(); };
    if (std::ranges::none_of(G::bosomFriendInfo.foundIds, isSpecial)) return leave();
    askOnce(CostNotice::LeavingBeauty, leave, Harem::Muting)->setStr(game_str("wifeandson.hasfindwoman"));
}
// During the cool-down this offers to skip it instead. Paying for that doesn't start the search,
// so the player has to tap again.
void TalkFindLayer::search() {
    if (!searchCoolDown().allowed() && searchCoolDown().left() > 0) return countDownCallback();
    // Makes a pending answer about a beauty of the old place fail the check in `talkWithMan`, so
    // that her dialog doesn't open after the search.
    m_visited = 0;
    request(Packet_C2S_BosomFriendSearch(), {S_2_C_BOSOM_FRIEND_INFO}, [] {});
}
void TalkFindLayer::countDownCallback() {
    constexpr uint8_t searching = 30;
    // The price depends on the time left, so it is a function and `pay` calculates it again at the
    // moment of payment.
    const auto price = [] {
        return G::s_getDiscountedValue(Discount::BeautySearchCoolDown,
                                       CCDataUitls::killCDGold(searching, int32_t(searchCoolDown().left())));
    };
    const auto pay = [this, price] {
        if (!AutoRun::finding.refusesPrice(price()))
            request(Packet_C2S_DeleteCDTime{searching, 0}, {S_2_C_DELETE_CD_TIME}, [this] { tick(); });
    };
    askOnce(CostNotice::BeautySearchCoolDown, pay, Harem::Muting)
        ->setStr(game_str("wifeandson.needcoins") + to_str(price()) + game_str("error.tufei.jb2") +
                 game_str("wifeandson.needcoins2"))
        ->whilePriced(price, {this, &TalkFindLayer::countDownCallback});
}
// If the flag for the cost notice is set, the question about leaving a beauty is skipped too.
void TalkFindLayer::hightFindCallback() {
    if (G::isHasCostNotice[CostNotice::AdvancedBeautySearch])
        offerSearch();
    else
        mindingBeauties({this, &TalkFindLayer::offerSearch});
}
void TalkFindLayer::offerSearch() {
    const auto pay = [this] {
        if (!AutoRun::finding.refusesPrice(searchPrice())) searchForGold();
    };
    askOnce(CostNotice::AdvancedBeautySearch, pay, Harem::Muting)
        ->setStr(game_str("wifeandson.nonoitce2", searchPrice()))
        ->whilePriced(searchPrice, {this, &TalkFindLayer::offerSearch});
}
// Returns the values that a paid search changes. The reply doesn't say whether the server has accepted the search. If
// it has refused, the values stay the same.
static auto whereabouts() {
    const auto& info = G::bosomFriendInfo;
    return std::tuple(info.advancedSearchCount, info.placeId, std::vector<uint32_t>(info.foundIds));
}
void TalkFindLayer::searchForGold() {
    Harem::expectAnswer(this);
    m_visited = 0;
    // `before` is copied here, ahead of the request, so it holds the values from before the
    // search. If they are unchanged afterwards, the automatic search stops instead of sending the
    // same request again and again.
    const auto searched = [this, before = whereabouts()] {
        if (whereabouts() == before) AutoRun::finding.stop();
        found();
    };
    request(Packet_C2S_BosomFriendAdvancedSearch(), {S_2_C_BOSOM_FRIEND_INFO}, searched);
}
void TalkFindLayer::arrived() {
    showPlace(true);
    showTalksLeft();
    tick();
}
// Collects the persons at this place whom the player has selected in `G::oneKeyIds`. It reads the
// cards, so `arrived` must have rebuilt them for the new place first. With cards 5, 8 and 9 and
// the selection 8 and 9, the list becomes 8, 9.
void TalkFindLayer::found() {
    if (!AutoRun::finding.isOn()) return;
    auto& wanted = G::oneKeyNeedtoTalkids;
    wanted.clear();
    for (const CCNode* card : m_womenMenu->getChildren())
        if (std::ranges::count(G::oneKeyIds, card->getTag())) wanted.push_back(card->getTag());
    talkWithWanted();
}
void TalkFindLayer::oneKeyFindFun() {
    if (AutoRun::finding.isOn() && !AutoRun::finding.refusesPrice(searchPrice())) searchForGold();
}
// The first id is the person just talked to. It is removed even if the automatic search is off,
// but only a running search goes on to the next one.
void TalkFindLayer::oneKeyNext() {
    auto& wanted = G::oneKeyNeedtoTalkids;
    if (!wanted.empty()) wanted.erase(wanted.begin());
    if (AutoRun::finding.isOn()) talkWithWanted();
}
// The id stays at the front of the list during the talk, and `oneKeyNext` removes it.
void TalkFindLayer::talkWithWanted() {
    const auto& wanted = G::oneKeyNeedtoTalkids;
    if (wanted.empty()) return oneKeyFindFun();
    Harem::expectAnswer(this);
    talkWithMan(wanted.front());
}

// Talking

void TalkFindLayer::talkWithMan(int id) {
    // Beauties need their current record before the dialog can open, so the server is asked first.
    // Ordinary persons have no dialog of that kind and are talked to directly.
    if (!Harem::Woman(id).isOrdinary()) {
        m_visited = id;
        return Harem::askAbout(*this, id, [this, id] {
            if (m_visited != id) return;  // the player has selected another beauty or searched again meanwhile
            const auto& record = G::s_idBosomFriendPersonalInfo[id];
            const int level = int(record.level), exp = int(record.experience);
            // A record with level 0 and experience 0 doesn't overwrite the progress already
            // stored.
            if (level || exp) Harem::Woman(id).setProgress(level, exp);
            BeatyTalkLayer* talk = BeatyTalkLayer::open(m_host, {id, level, exp, BeatyTalkLayer::Found});
            if (AutoRun::finding.isOn()) talk->talkCallback();
        });
    }
    const auto talk = [this, id] {
        request(Packet_C2S_BosomFriendNpcReward{uint32_t(id)}, {S_2_C_BOSOM_FRIEND_NPC_REWARD}, [] {});
    };
    const auto price = [] { return Harem::priceOfTalk(20); };
    if (price() == 0) return talk();
    // The automatic search sets the flag for this question beforehand. `pay` still checks the
    // price against the limit of the search.
    if (AutoRun::finding.isOn()) G::isHasCostNotice[CostNotice::BeautyTalk] = true;
    const auto pay = [talk, price] {
        if (!AutoRun::finding.refusesPrice(price())) talk();
    };
    askOnce(CostNotice::BeautyTalk, pay, Harem::Muting)
        ->setStr(game_str("wifeandson.nonoitce3", price()))
        ->whilePriced(price, [this, id] { talkWithMan(id); });
}

// For a famous person's gift, `value` is the id of a property, whose name has to be looked up. If
// there is no such property, nothing is shown.
static void announceMeetingReward(const CCXMLData& reward) {
    if (!reward) return;
    if (reward.number("costType") != Reward::FamousPerson)
        toast(Reward::of(reward).caption());
    else if (const CCXMLData gift = CCDataTools::getFamousProperty(reward.number("value")))
        toast(game_str("dialog.challenge.text26") + " " + gift.text("name"));
}
// The reply names only the person and the event, so the card, the list of persons and the number
// of talks are updated here.
void TalkFindLayer::talkedWithOrdinary() {
    const auto [womanId, eventId] = G::bosomFriendNpcReward;
    const CCXMLData meeting = CCDataTools::talkWithNormalMan(int(womanId), int(eventId));
    if (!Harem::Woman(int(womanId)).isOrdinary()) return AutoRun::finding.stop();
    // The card may be gone if a new place has been shown since the request. Such a reply changes
    // nothing.
    if (!m_womenMenu->getChildByTag(int(womanId))) return;
    announceMeetingReward(meeting.child("Reward"));
    m_womenMenu->removeChildByTag(int(womanId));
    lineUp();
    auto& info = G::bosomFriendInfo;
    // `showPlace` builds the cards from this list, so the person would come back when the layer is
    // opened again.
    if (const auto met = std::ranges::find(info.foundIds, womanId); met != info.foundIds.end())
        info.foundIds.erase(met);
    addToScene(make<showLayer>(int(womanId), meeting.child("Talk").text("TextValue")), 56);
    ++info.talkCount;
    showTalksLeft();
    tick();
    // Comes last, because it may send the next talk or search, which must see the updated list and
    // number of talks.
    if (AutoRun::finding.countStep()) oneKeyNext();
}
