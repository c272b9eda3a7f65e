// The layout of CCTarvernDialog, and its functions that read and show the server's data.
#include <algorithm>
#include <utility>

#include "config/lookups/city.h"
#include "engine/Json.h"
#include "features/tavern/CCTarvernDialog.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/rewards.h"
#include "state/tavern.h"
#include "ui/keepText.h"

using namespace Protocol;

static const Opens<CCTarvernDialog> NAMELESS;

CCTarvernDialog::CCTarvernDialog() {
    addSprite(this, "UI/a/a582.png", {400, 240});
    m_titleLabel = addPlate(this, "UI/a/a584.png", {400, 464}, game_str("dialog.tavern.title"), {243, 231, 129});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 2);
    addBar();
    addProgress();
    m_eventLabel = addLabel(this, "", {370, 150}, White, 18);
    m_eventHint = addLabel(this, game_str("dialog.tavern.text38"), {370, 170}, White, 18);

    if (!G::isloadGenerals) send(Packet_C2S_AllGeneralInfo());
    updateLeftCDTime();
    schedule(&CCTarvernDialog::updateLeftCDTime, 1);
    request(Packet_C2S_loadTavernInfo(), {S_2_C_TAVERN_LOAD_TAVERN_INFO, S_2_C_GENERAL_SOUL_TAVERN_ATTRI},
            &CCTarvernDialog::loaded, Quietly);
    const auto talks = [] { return int32_t(G::charInfo.tavernCount); };
    eachChange(this, talks, [this, talks] { updateTalkNum(talks()); });
}
void CCTarvernDialog::addBar() {
    addSprite(this, "UI/a/a585.png", {400, 50});
    const CCNode* caption = addLabel(this, game_str("dialog.tavern.leftTimes"), {300, 70}, White, 18);
    m_talksLabel = addLabel(this, G::mainLevel() > 270 ? "10" : "6", {265 + caption->getContentSize().width, 70}, White,
                            AlignLeft, 18);
    const CCNode* ingot = addSpriteFrame(this, "d906.png", {400, 70});
    keepText(addLabel(this, "", {400 + ingot->getContentSize().width, 70}, White, AlignLeft, 18),
             [] { return to_str(G::charInfo.gold); });
    addTextBtns(m_menu, std::array<Button, 3>{{{Search, "c47", "dialog.tavern.findother", {300, 30}, Sand},
                                               {Drink, "c47", "dialog.tavern.pleaseDrink", {450, 30}, Sand},
                                               {Close, "c48", "dialog.tavern.close", {720, 30}, Sand}}});
    m_autoButton = addTextBtn(m_menu, {Auto, "c281", "dialog.tavern.text14", {100, 120}, Sand});
    m_freeSearchLabel = addLabel(this, game_str("dialog.tavern.text5"), {240, 30}, White, AlignRight, 15);
    m_freeDrinkLabel = addLabel(this, game_str("dialog.tavern.text5"), {510, 30}, White, AlignLeft, 15);
}
void CCTarvernDialog::addProgress() {
    CCNode* frame = addSpriteFrame(this, "b31.png", {380, 120});
    m_progressBar = addSpriteFrame(frame, "b31_1.png", {29, middle(frame).y}, {0.012f, 0.5f});
    m_progressLabel = addLabel(frame, "", middle(frame), White, 18);
    addMultiLineLabel(this, game_str("dialog.tavern.text3"), {200, 20}, {400, 20}, Yellow, AlignCentre, 18);
    m_immortalButton = addTextBtn(m_menu, {Immortal, "c48", "dialog.tavern.text4", {600, 120}, Sand});
    m_immortalButton->setEnabled(false);
}

CCMenuItem* CCTarvernDialog::addGuest(const TavernNpcInfo& guest, int place) {
    const CCXMLData row = Tavern::rowOf(guest);
    const auto color = [&]() -> ccColor3B {
        if (guest.kind == TavernNpcInfo::General) return {255, 198, 24};
        switch (row.number("npcType")) {
            case 3: return Red;
            case 4: return {138, 43, 226};
            default: return {244, 231, 129};
        }
    };
    constexpr const char* frame = "UI/a/a583.png";
    CCMenuItem* item = addTextBtn(m_menu, {0, {frame, frame}, "", {90 + 110 * float(place), 360}},
                                  [this, place] { menuNPCTalkCallBack(place); });
    if (row.text("icon").empty() || row.text("name").empty()) return item;
    addPicture(item, "Image/" + row.text("icon"))->setPosition(middle(item) + CCPoint{0, 12});
    addLabel(item, row.text("name"), middle(item) - CCPoint{0, 40}, color(), 15);
    return item;
}

void CCTarvernDialog::loaded() {
    const auto& tavern = G::s_tavernLoadTavernInfo;
    updateTalkNum(tavern.talksUsed);
    updateCityName(tavern.cityId);
    showGuests(tavern.progress, tavern.guests);
    createGeneralAtt();
    for (const uint32_t change : {S_2_C_TAVERN_ATTRI_ADD, S_2_C_GENERAL_SOUL_TAVERN_ATTRI})
        await({change}, &CCTarvernDialog::createGeneralAtt, EachTime);
}
void CCTarvernDialog::showGuests(int32_t progress, const TavernGuests& guests) {
    m_guests = guests;
    for (CCMenuItem* item : m_guestItems) item->removeFromParent();
    m_guestItems.clear();
    for (int i = 0; i < int(m_guests.size()); ++i) m_guestItems.push_back(addGuest(m_guests[size_t(i)], i));
    updateProcess(progress);
    if (m_isAuto) autoTalkGoesOn();
}

void CCTarvernDialog::updateProcess(int32_t progress) {
    constexpr int32_t most = 100;
    constexpr float width = 253;
    if (m_progress >= 0 && progress > m_progress) toast(game_str("dialog.tavern.text7", progress - m_progress));
    m_progress = progress;
    const int32_t shown = std::clamp(progress, 0, most);
    m_progressBar->setScaleX(width / m_progressBar->getContentSize().width * float(shown) / float(most));
    m_progressLabel->setString(to_str(shown) + "/" + to_str(most));
    m_immortalButton->setEnabled(progress >= most);
}
void CCTarvernDialog::updateCityName(int32_t cityId) {
    const std::string name = CCDataTools::getTavernCityNameById(cityId);
    if (!name.empty()) m_titleLabel->setString(name);
}
void CCTarvernDialog::updateTalkNum(int32_t used) {
    G::s_tavernLoadTavernInfo.talksUsed = used;
    m_talksLabel->setString(to_str(std::max(0, (G::mainLevel() >= 270 ? 10 : 6) - used)));
}

void CCTarvernDialog::updateLeftCDTime(float) {
    m_freeSearchLabel->setVisible(hasFreeSearch());
    // This label doesn't announce the third free drink, which players of a high level have.
    m_freeDrinkLabel->setVisible(hasFreeDrink() && G::s_tavernFreeExpireTime.drinksUsed < 2);
    // `endTime` is 0 while the details of the event are missing. Don't show the event then.
    const auto endTime = int64_t(G::s_travelActivityInfo.endTime);
    const int64_t left = endTime - CCDataUitls::serverTime();
    if (endTime && left < 1) G::g_tavernActivityState = false;
    const bool isOn = G::g_tavernActivityState && endTime;
    if (isOn && std::exchange(m_rewardsUntil, endTime) != endTime) addActivityNPCInfo();
    for (CCLabel* label : {m_eventLabel, m_eventHint}) label->setVisible(isOn);
    if (isOn) m_eventLabel->setString(game_str("dialog.tavern.text37") + CCDataUitls::getTimeDayStr(int32_t(left)));
}

// Reads the rewards of the event. The text lists them by guest, group and type of reward:
// {"12": {"1": {"6": [{"id": 5}], "7": [[27, 2]]}}}
void CCTarvernDialog::addActivityNPCInfo() {
    m_eventRewards.clear();
    const Json::Value guests = readJson(G::s_travelActivityInfo.text.str());
    if (!guests.isObject()) return;
    for (const std::string& guest : guests.getMemberNames()) {
        const Json::Value& groups = guests[guest];
        auto& rewards = m_eventRewards[std::atoi(guest.c_str())];
        if (!groups.isObject() && !groups.isArray()) continue;
        for (const Json::Value& group : groups) {
            if (!group.isObject()) continue;
            for (const std::string& type : group.getMemberNames()) {
                const Json::Value list = group[type].isArray() ? group[type] : Json::Value(Json::arrayValue);
                const Json::Value first = list.get(0u, Json::Value());
                if (first.isArray())
                    rewards.push_back(
                        {std::atoi(type.c_str()), jsonNumber(first.get(0u, 0)), jsonNumber(first.get(1u, 0))});
                else
                    rewards.push_back({std::atoi(type.c_str()), jsonNumber(jsonField(first, "id")), 1});
            }
        }
    }
}
std::vector<CCTarvernDialog::Reward> CCTarvernDialog::rewardsOf(int npcId) const {
    const auto found = m_eventRewards.find(npcId);
    return found == m_eventRewards.end() ? std::vector<Reward>() : found->second;
}

void CCTarvernDialog::createGeneralAtt() {
    discard(m_pointsButton);
    if (G::s_mapGeneralAttAdd.empty()) return;
    constexpr const char* picture = "UI/a/a587.png";
    m_pointsButton = addTextBtn(m_menu, {Points, {picture, picture}, "", {690, 280}});
    addLabel(m_pointsButton, game_str("dialog.tavern.text1"), {110, 220}, White, 18);
    addLabel(m_pointsButton, game_str("dialog.tavern.text2"), {100, 30}, White, 18);
    float y = 180;
    for (const auto& [attribute, points] : G::s_mapGeneralAttAdd) {
        const CCXMLData kind = CCDataTools::getRewardInfo(attribute == TavernSoldiers ? 46 : attribute + 16);
        if (!kind) continue;
        CCNode* place = add(m_pointsButton, make<CCNode>(), {50, y});
        addPicture(place, kind.text("icon"), 32);
        addLabel(place, kind.text("name") + " " + to_str(points), {20, 0}, White, AlignLeft, 13);
        y -= 35;
    }
}
