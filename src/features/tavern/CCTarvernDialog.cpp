#include "features/tavern/CCTarvernDialog.h"

#include <algorithm>

#include "features/tavern/CCAutoTavernDialog.h"
#include "features/tavern/TalkDialogExt.h"
#include "features/tavern/TavernAddAttr.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/events.h"
#include "state/GameConfig.h"
#include "state/ownGeneral.h"
#include "state/tavern.h"
#include "ui/CCOKDialog.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

static int64_t searchCost() { return G::s_getDiscountedValue(Discount::Tavern, 10); }
static int64_t drinkCost() { return G::s_getDiscountedValue(Discount::Tavern, 50); }
static bool refusesCost(int64_t cost) {
    if (int64_t(G::charInfo.gold) >= cost) return false;
    refuse("rider.label.goldNotEnough");
    return true;
}

bool CCTarvernDialog::hasFreeSearch() {
    return G::s_tavernFreeExpireTime.searchesUsed < (G::mainLevel() > 209 ? 6 : 3);
}
bool CCTarvernDialog::hasFreeDrink() {
    const int level = G::mainLevel();
    return G::s_tavernFreeExpireTime.drinksUsed < (level < 240 ? 1 : level < 290 ? 2 : 3);
}

void CCTarvernDialog::OnClick(int tag) {
    if (tag == Close) return menuCloseCallback();
    if (tag == Auto) {
        if (G::charInfo.vipLevel < 8) return refuse("dialog.tavern.text30");
        if (m_isAuto) return stopAutoTalkWithNPC();
        addToScene(make<CCAutoTavernDialog>(this), 100);
        return;
    }
    // Ignore the following buttons during automatic talks. Also ignore them while the guests are loading. Otherwise
    // the player could replace guests whom he has never seen.
    if (m_isAuto || isAsking(S_2_C_TAVERN_LOAD_TAVERN_INFO)) return;
    const Callback<> search = [this] { leaveGuests({this, &CCTarvernDialog::lookForOtherCity}); };
    const Callback<> drink = [this] { leaveGuests({this, &CCTarvernDialog::inviteForDrink}); };
    // While this box is open, the server may report that no free search or drink is left.
    const auto askFree = [this, tag](const char* key, bool (*isFree)(), const Callback<>& then) {
        ask(then, 2048)
            ->setStr2(game_str(key))
            ->whilePriced([isFree] { return isFree() ? 0 : 1; }, [this, tag] { OnClick(tag); });
    };
    switch (tag) {
        case Search:
            if (hasFreeSearch()) return askFree("dialog.tavern.text8", hasFreeSearch, search);
            return pay(CostNotice::GuestSearch, "dialog.tavern.lookForOtherCity", searchCost, search);
        case Drink:
            if (hasFreeDrink()) return askFree("dialog.tavern.text9", hasFreeDrink, drink);
            return pay(CostNotice::Drink, "dialog.tavern.drink", drinkCost, drink);
        case Points: addToScene(make<TavernAddAttrExt>(), 100); return;
        case Immortal: return requestImmortal();
    }
}
void CCTarvernDialog::menuCloseCallback(CCObject* sender) {
    if (m_isAuto) return refuse("dialog.tavern.text34");
    Dialog::menuCloseCallback(sender);
}
void CCTarvernDialog::pay(CostNotice notice, const char* key, std::function<int64_t()> cost, Callback<> then) {
    const auto paid = [cost, then] {
        if (!refusesCost(cost())) then();
    };
    askOnce(notice, Callback<>(paid), {.z = 100031, .checkBox = "wifeandson.nonoitce222"})
        ->costNotice1(key, cost(), 1)
        ->whilePriced(cost, [=, this] { pay(notice, key, cost, then); });
}

// New guests

bool CCTarvernDialog::hasSpecialGuest() const {
    return std::ranges::any_of(m_guests, [this](const TavernNpcInfo& guest) {
        return guest.kind == TavernNpcInfo::General || Tavern::rowOf(guest).number("npcType") == 3 ||
               (G::g_tavernActivityState && m_eventRewards.contains(int(guest.id)));
    });
}
void CCTarvernDialog::leaveGuests(Callback<> then) {
    if (!hasSpecialGuest()) return then();
    askOnce(CostNotice::LeavingGuests, std::move(then), {.z = 100031, .checkBox = "wifeandson.nonoitce222"})
        ->setStr1(game_str("dialog.recruit.teshurenwu"));
}
void CCTarvernDialog::lookForOtherCity() {
    const auto arrived = [this] {
        const auto& city = G::s_tavernLookForOtherCity;
        updateCityName(city.cityId);
        showGuests(city.progress, city.guests);
    };
    request(Packet_C2S_lookForOtherCity(), {S_2_C_TAVERN_LOOK_FOR_OTHER_CITY}, arrived, howToWait());
}
void CCTarvernDialog::inviteForDrink() {
    const auto arrived = [this] { showGuests(G::s_tavernInviteForDrink.progress, G::s_tavernInviteForDrink.guests); };
    request(Packet_C2S_InviteForDrink(), {S_2_C_TAVERN_INVITE_FOR_DRINK}, arrived, howToWait());
}
void CCTarvernDialog::requestImmortal() {
    const auto arrived = [this] {
        m_progress = 0;
        showGuests(G::s_tavernRequestImmortal.progress, G::s_tavernRequestImmortal.guests);
    };
    request(Packet_C2S_TavernRequestImmortal(), {S_2_C_TAVERN_REQUEST_IMMORTAL}, arrived, Quietly);
}

// Talks

void CCTarvernDialog::menuNPCTalkCallBack(int place) {
    if (m_isAuto || isAsking(S_2_C_TAVERN_TALK_WITH_NPC, S_2_C_TAVERN_ALLOCATE_POINTS, S_2_C_TAVERN_REQUEST_IMMORTAL))
        return;
    const TavernNpcInfo guest = m_guests[size_t(place)];
    const auto cost = [] { return Tavern::talkCost(G::s_tavernLoadTavernInfo.talksUsed); };
    if (cost() == 0) return talk(size_t(place), guest);
    pay(CostNotice::GuestTalk, "dialog.tavern.talkNpc", cost, [this, place, guest] { talk(size_t(place), guest); });
}
bool CCTarvernDialog::sitsAt(size_t place, const TavernNpcInfo& guest) const {
    return place < m_guests.size() && m_guests[place].kind == guest.kind && m_guests[place].id == guest.id;
}
void CCTarvernDialog::talk(size_t place, const TavernNpcInfo& guest) {
    if (!sitsAt(place, guest)) return;  // the guest has left while the player was asked to pay
    m_talkedTo = guest;
    m_talkedToPlace = place;
    request(Packet_C2S_TavernTalkWithNpc{m_talkedTo}, {S_2_C_TAVERN_TALK_WITH_NPC}, &CCTarvernDialog::talked, Quietly);
}
void CCTarvernDialog::talked() {
    updateTalkNum(G::s_tavernTalkWithNpc.talksUsed);
    m_lastTalk = G::s_tavernTalkWithNpc.result;
    // Keep a teacher on the screen until a general has learnt his lesson.
    const bool isTeacher = m_lastTalk.kind == TavernNpcInfo::Teacher;
    if (!isTeacher) seeOff();
    if (m_isAuto && isTeacher) return m_pupil ? sendAddAttrMsg(m_pupil) : stopAutoTalkWithNPC();
    auto* result = addToScene(make<TalkDialogExt>(m_lastTalk, this), 100);
    if (!m_isAuto) return;
    m_autoPopup = result;
    --G::s_autoTavernConfigInfo.count;
    autoTalkGoesOn();
}
void CCTarvernDialog::seeOff() {
    if (!sitsAt(m_talkedToPlace, m_talkedTo)) return;
    m_guests[m_talkedToPlace] = {};
    show(m_guestItems[m_talkedToPlace], false);
}

void CCTarvernDialog::sendAddAttrMsg(uint32_t generalId) {
    request(Packet_C2S_TavernAllocatePoints{generalId, m_lastTalk.id, m_lastTalk.kind}, {S_2_C_TAVERN_ALLOCATE_POINTS},
            &CCTarvernDialog::taught, Quietly);
    tellForceChange();
}
void CCTarvernDialog::taught() {
    const auto& lesson = G::s_tavernAllocatePoints;
    updateTalkNum(lesson.talksUsed);
    seeOff();
    if (m_isAuto) {
        auto* general = ownGeneral(lesson.generalId);
        toast(game_str("dialog.tavern.text25", general ? general->name.str() : "",
                       Tavern::rowOf(m_lastTalk).text("name"), Tavern::lessonOf(int(m_lastTalk.id)).text()));
        --G::s_autoTavernConfigInfo.count;
        autoTalkGoesOn();
    } else {
        toast(game_str("dialog.recruit.addSuccess"));
    }
}

// Automatic talks

void CCTarvernDialog::autoTalkWithNPCExt() {
    getTextBtnLabel(m_autoButton)->setString(game_str("dialog.tavern.text26"));
    autoTalkWithNPC();
}
void CCTarvernDialog::stopAutoTalkWithNPC(const std::string& reason) {
    if (!reason.empty()) toast(reason, Red);
    getTextBtnLabel(m_autoButton)->setString(game_str("dialog.tavern.text14"));
    unschedule(&CCTarvernDialog::autoTalkWithNPC);
    m_autoPopup = nullptr;
    m_isAuto = false;
    G::s_autoTavernConfigInfo.count = 0;
}
void CCTarvernDialog::autoTalkGoesOn() { scheduleOnce(&CCTarvernDialog::autoTalkWithNPC, 0.8f); }

void CCTarvernDialog::autoTalkWithNPC(float) {
    discard(m_autoPopup);
    const AutoTavernConfig& settings = G::s_autoTavernConfigInfo;
    if (settings.count < 1) return stopAutoTalkWithNPC(game_str("dialog.tavern.text33"));
    m_isAuto = true;
    m_pupil = 0;
    if (isAsking(S_2_C_TAVERN_LOAD_TAVERN_INFO)) return autoTalkGoesOn();
    const auto payOrStop = [this](int64_t cost, const Callback<>& then) {
        refusesCost(cost) ? stopAutoTalkWithNPC() : then();
    };
    for (size_t place = 0; place < m_guests.size(); ++place) {
        const TavernNpcInfo guest = m_guests[place];
        const bool isTeacher = guest.kind == TavernNpcInfo::Teacher && Tavern::rowOf(guest) &&
                               std::ranges::count(settings.nNpc, int32_t(guest.id));
        if (isTeacher) {
            const Tavern::Lesson lesson = Tavern::lessonOf(int(guest.id));
            m_pupil = getAutoTalkGeneralId(lesson);
            if (m_pupil == 0)
                return stopAutoTalkWithNPC(game_str("dialog.tavern.text35", Tavern::attributeName(lesson.attribute)));
        }
        if (isTeacher || (guest.kind == TavernNpcInfo::General && settings.isGeneral))
            return payOrStop(Tavern::talkCost(G::s_tavernLoadTavernInfo.talksUsed), [&] { talk(place, guest); });
    }
    if (m_immortalButton->isEnabled()) return requestImmortal();
    if (settings.isDrink) return payOrStop(drinkCost(), {this, &CCTarvernDialog::inviteForDrink});
    payOrStop(searchCost(), {this, &CCTarvernDialog::lookForOtherCity});
}
// Returns the first selected general who can learn the whole lesson, or 0.
uint32_t CCTarvernDialog::getAutoTalkGeneralId(const Tavern::Lesson& lesson) const {
    for (const int32_t id : G::s_autoTavernConfigInfo.gList) {
        auto* general = ownGeneral(uint32_t(id));
        if (general && lesson.suits(*general)) return uint32_t(id);
    }
    return 0;
}
