/*
 * Shows the rules in a scrolling list and adds the countdown when the server has sent the time.
 * `addCountdown` builds a row of texts and numbers, which `updateTime` refills and lays out once a
 * second. The button below the rules starts `askToLeave`, which checks whether the player can
 * leave and asks him; `leaveLord` then closes the dialogs, resets the map and tells the server.
 */
#include "features/war_fight/WarFightIntro.h"

#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightResScene.h"
#include "state/war_fight.h"
#include "ui/Captions.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"
#include "ui/NumberTexts.h"

using namespace Protocol;
using namespace WarFight;

// Each departure makes the next one dearer by 50: after 2 departures, the price is 150.
static int64_t priceOfLeaving() { return 50 * (int64_t(G::s_worldCityPlayerInfo.betrayalCount) + 1); }

WarFightIntro::WarFightIntro(CCNode* owner) : m_owner(owner) {
    addSprite(this, "UI/a/a200.png", {400, 240});
    addLabel(this, game_str("worldfight.label.text16"), {400, 418}, Straw, 15);
    addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c52", "", {700, 420}}, {this, &Dialog::menuCloseCallback});
    ScrollList::addTo(this, {113, 60, 580, 290}, [this](ScrollList& list, CCNode* top) { return addRules(list, top); });
    request(Packet_C2S_WorldCityCountDown{}, {S_2_C_WORLD_CITY_COUNT_DOWN}, &WarFightIntro::addCountdown, Quietly);
}
CCSize WarFightIntro::addRules(ScrollList& list, CCNode* top) {
    float height = 0;
    for (const char* key : {"worldfight.explain.intro1", "worldfight.explain.intro2"})
        height +=
            addMultiLineLabel(top, game_str(key), {580, 0}, {5, -height}, colorOfText(key), AlignLeft, 18, TopLeft)
                ->getContentSize()
                .height;
    // The button needs 65 below the texts, and the content must fill at least the 290 of the view.
    // Texts 200 high give 290, which puts the button at -260.
    height = std::max(height + 65, 290.f);
    addTextBtn(add(top, make<MyMenu>()), {0, "c48", "worldfight.label.text301", {285, 30 - height}, Cream},
               list.inView({this, &WarFightIntro::askToLeave}));
    return {580, height};
}

void WarFightIntro::addCountdown() {
    std::string rest = game_str("worldfight.label.text17");
    const auto addText = [this](const std::string& text) {
        m_pieces.push_back(addLabel(this, text, {}, Amber, 24));
        m_pieces.back()->setAnchorPoint(BottomLeft);
    };
    for (const char* mark : {"{0}", "{1}", "{2}"}) {
        // If a mark is missing, `at` is `npos`: the whole rest becomes this text, and the later
        // ones are empty. There are still three numbers, one for each value in `updateTime`.
        const size_t at = rest.find(mark);
        addText(rest.substr(0, at));
        rest.erase(0, at == rest.npos ? at : at + 3);
        m_numbers.push_back(addDigits(this, "", YellowFont, {}, 1, {0, 0.2f}));
        m_pieces.push_back(m_numbers.back());
    }
    addText(rest);
    updateTime();
    schedule(&WarFightIntro::updateTime, 1);
}
void WarFightIntro::updateTime(float) {
    // 3725 seconds become 1, 2 and 5.
    const int64_t left = G::s_worldCityCountDown.time.left(), values[] = {left / 3600, left % 3600 / 60, left % 60};
    for (size_t i = 0; i < m_numbers.size(); ++i) m_numbers[i]->setString(twoDigits(values[i]));
    // The row is laid out anew each time, because the width of the digits can change.
    float x = 108;
    for (CCNode* piece : m_pieces) {
        piece->setPosition(x, 360);
        x += piece->getContentSize().width * piece->getScaleX();
    }
}

void WarFightIntro::askToLeave() {
    if (!G::s_worldCityArmyInfo.armies.empty() || !G::s_worldCityReserveArmyInfo.armies.empty())
        return tell(game_str("worldfight.label.text334"), Wrapped, 50);
    const auto isRivals = [](const WorldCityInfo& city) { return city.ownerLord != 0 && city.ownerLord != ownLord(); };
    if (std::ranges::none_of(G::s_worldCityList.cities, isRivals))
        return toast(game_str("worldfight.label.text336"), Yellow);
    if (const std::string lord = lordName(ownLord()); !lord.empty())
        ask({this, &WarFightIntro::leaveLord}, 50)
            ->setStr(game_str("worldfight.label.text302", lord, priceOfLeaving()));
}
void WarFightIntro::leaveLord() {
    if (gold() < priceOfLeaving()) return tell(game_str("dialog.workshop.error1"), Wrapped, 50);
    if (dynamic_cast<WarFightResScene*>(CCDirector::shared().getRunningScene())) CCDirector::shared().popScene();
    if (m_owner) m_owner->removeFromParent();
    removeFromParent();
    // The map forgets its old state before the message is sent, so the reset can't wipe an answer
    // to it.
    if (WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer()) {
        CCProgress::openProgress(map->scene());
        map->reloadMap();
    }
    send(Packet_C2S_WorldCityBetrayalMaster{});
}
