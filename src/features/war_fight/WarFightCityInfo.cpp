/*
 * Runs the dialog of one city: its facts, the player's armies, and the actions on it. The
 * constructor builds the frame and asks the server for the city, and cityInfoArrived adds the rest
 * when the matching reply comes. From then on, watchers redraw the facts, the action buttons and
 * the purchase buttons when their values change. Presses come to OnClick by tag. Sending armies,
 * applying for a battle and leaving a message each check their conditions first, ask the player
 * where needed, and then send their packet.
 */
#include "features/war_fight/WarFightCityInfo.h"

#include "config/lookups/entries.h"
#include "engine/liesOn.h"
#include "features/war_fight/CCMsgInputBox.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "features/war_fight/WarFightCityArmyInfoView.h"
#include "features/war_fight/WarFightMaxComfirm.h"
#include "features/war_fight/WarFightPage.h"
#include "features/war_fight/WarFightResScene.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/isPlayer.h"
#include "state/war_fight.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/FetchedPictures.h"
#include "ui/NumberTexts.h"

using namespace Protocol;
using namespace WarFight;

namespace {

// These values are the tags by which OnClick tells the buttons apart. BattleTimes also serves to
// find its button in `m_menu`, so tags must stay distinct within that menu.
enum CityButton {
    Garrison = 1,
    Attack,
    Battlefield,
    Resources,
    Apply,
    LeaveMessage,
    BattleTimes,
    BuyBoosts = 9,
    BuyWins,
    ChooseAll
};

// The price rises by 50 with each paid application: 100 after none, 150 after one, 250 after
// three.
int64_t applicationPrice() { return 100 + 50 * int64_t(G::s_worldCityPlayerInfo.paidApplications); }
const std::vector<WorldCityBattleApplyInfo>& battlesAt(uint32_t cityId) {
    return G::s_worldCityBattleApplyInfo[cityId].applications;
}
// Finds the player's message by his name and server. It may belong to another city than the one in
// the dialog, which is why leaveCityMsg compares the city. Null if he has none.
const WorldCityMsgInfo* ownCityMessage() {
    for (const WorldCityMsgInfo& message : ownMessages())
        if (isPlayer(message.senderName, message.senderServer)) return &message;
    return nullptr;
}

// Lists the times of the battles that lords have declared for this city.
class WarFightCityBattleTimeInfoPanel : public Popup {
public:
    WarFightCityBattleTimeInfoPanel(CCPoint at, uint32_t cityId, const CCNode* button) : Popup(true), m_button(button) {
        setScale(1);  // the dialog around this panel is already scaled
        m_panel = addSized(this, "UI/a/a467.png", {236, 367}, at, BottomLeft);
        addLabel(m_panel, game_str("worldfight.label.text29"), {118, 349}, Straw, 18);
        const auto fill = [this, cityId](ScrollList&, CCNode* top) {
            // `height` is raised before it is used, so the rows start at y = -100, -200 and so on,
            // and its final value is the height of the content.
            float height = 0;
            for (const WorldCityBattleApplyInfo& battle : battlesAt(cityId))
                addBattle(add(top, make<CCNode>(), {3, -(height += 100)}), battle, cityId);
            return CCSize{236, height};
        };
        // The start times stand for the list of battles: when they change, the panel fills its
        // rows again.
        const auto starts = [cityId] {
            std::vector<uint32_t> times;
            for (const WorldCityBattleApplyInfo& battle : battlesAt(cityId)) times.push_back(battle.startTime);
            return times;
        };
        ScrollList::addTo(this, {at, {236, 330}}, fill, CCScrollView::Vertical, false)->follow(starts);
    }
    // Ignores touches on the button that opened the panel, because the button closes it, too. Otherwise the touch would
    // close the panel, and the button would open it again.
    bool ccTouchBegan(CCTouch* touch) override {
        return !liesOn(m_button, touch->getLocation()) && Popup::ccTouchBegan(touch);
    }

private:
    void addBattle(CCNode* row, const WorldCityBattleApplyInfo& battle, uint32_t cityId) {
        addSized(row, "UI/a/a545_3.png", {222, 3}, {115, 1.5f});
        addLabel(row, game_str("worldfight.label.text81", lordName(battle.lordId), cityName(cityId)), {10, 85}, Cream,
                 AlignLeft);
        const tm day = CCDataUitls::localDate(battle.startTime);
        // `tm_mon` counts the months from 0, so 1 is added for display.
        addLabel(row, game_str("worldfight.label.text82", twoDigits(day.tm_mon + 1), twoDigits(day.tm_mday)), {10, 55},
                 Cream, AlignLeft);
        for (int i = 0; const std::string& slot : battleSlots(battle.startTime)) {
            // Lays the slots out in two columns. Slots 0 and 1 stand at (80, 55) and (140, 55),
            // slots 2 and 3 at (80, 30) and (140, 30).
            addLabel(row, slot, {80 + 60 * float(i % 2), 55 - 25 * float(i / 2)}, Cream, AlignLeft);
            ++i;
        }
    }

    const CCNode* const m_button;
};

}  // namespace

WarFightCityInfo::WarFightCityInfo(uint32_t cityId, bool enemyActionsEnabled)
    : m_cityId(cityId), m_enemyActionsEnabled(enemyActionsEnabled) {
    addSprite(this, "UI/a/a114.png", {400, 240});
    addSized(this, "UI/a/a545_1.png", {724, 86}, {400, 380});
    addSized(this, "UI/a/a545.png", {724, 232}, {400, 147});
    m_strip = addSized(this, "UI/a/a522.png", {750, 36}, {400, 245});
    constexpr const char* captions[] = {"worldfight.label.text18", "worldfight.label.text19",
                                        "worldfight.label.text20", "worldfight.label.text21",
                                        "worldfight.label.text22", "worldfight.label.text23"};
    // Captions and values alternate: an even cell shows caption i / 2, the odd cell after it holds
    // value i / 2. Cell 7, for example, is the second one in the lower row and holds value 3.
    for (size_t i = 0; i < 12; ++i) {
        CCSprite* cell =
            addSized(this, "UI/a/a545_2.png", {106, 30}, {105 + 112 * float(i % 6), 400 - 39 * float(i / 6)});
        if (i % 2)
            m_values[i / 2] = addLabel(cell, "", middle(cell));
        else
            addLabel(cell, game_str(captions[i / 2]), middle(cell), {204, 255, 153});
    }
    // There are two menus because showActions empties `m_actions` completely. Buttons that have to
    // last as long as the dialog belong in `m_menu`.
    m_actions = add(this, make<MyMenuNotPass>(), {}, 1);
    m_menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(m_menu, {0, "c52", "", {765, 445}}, {this, &Dialog::menuCloseCallback});
    addTextBtn(m_menu, {BattleTimes, "c208", "worldfight.label.text29", {700, 205}, Cream});
    addLabel(this, game_str("worldfight.label.text107"), {700, 170}, Yellow, 18);
    // The purchase buttons stay hidden until cityInfoArrived finds that the player has an army.
    show(m_buyBoosts = addTextBtn(m_menu, {BuyBoosts, "c208", "worldfight.label.text102", {700, 140}, Cream}), false);
    show(m_buyWins = addTextBtn(m_menu, {BuyWins, "c208", "worldfight.label.text101", {700, 95}, Cream}), false);
    m_chooseAll = addCheckBox(*this, m_menu, {ChooseAll, "c206", "", {680, 55}});
    addLabel(this, game_str("worldfight.label.text373"), {720, 55}, Cream, 18);

    // The wait is set up before the request goes out, so that the reply finds its handler. The
    // battle list needs no handler here, because battlesAt reads it from the global state when it
    // is needed.
    await({S_2_C_WORLD_CITY_INFO}, &WarFightCityInfo::cityInfoArrived, Quietly);
    request(Packet_C2S_WorldCityInfo{cityId}, {S_2_C_WORLD_CITY_BATTLE_APPLY_INFO}, [] {});
}

void WarFightCityInfo::cityInfoArrived() {
    if (G::s_worldCityInfo.cityId != m_cityId)
        // This reply is about another city. Wait for the next one.
        return await({S_2_C_WORLD_CITY_INFO}, &WarFightCityInfo::cityInfoArrived, Quietly);
    // Without an entry for the city in the configuration, the dialog keeps its bare frame, with no
    // armies, facts or actions.
    if (!CCDataTools::getWorldMapCityItem(int(m_cityId))) return;
    addLabel(this, cityName(m_cityId), {400, 440}, Straw, 22);
    addLabel(m_strip, game_str("worldfight.label.text24", cityName(m_cityId)), middle(m_strip), Cream, 18);
    // Has to exist before showActions offers the attack and garrison buttons, because
    // askToDispatch uses `m_armies` without a check.
    m_armies = add(this, make<WarFightCityArmyInfoView>(m_cityId, m_chooseAll));
    showFacts();
    eachChange(
        this, [this] { return facts(); }, [this] { showFacts(); });
    showActions();
    // A new owner can swap the buttons for an own city with those for a foreign one, and gaining
    // or losing the message changes the caption of its button.
    eachChange(
        this, [this] { return std::pair(owner(), ownCityMessage() != nullptr); }, [this] { showActions(); });
    const auto haveArmies = [] { return !G::s_worldCityArmyInfo.armies.empty(); };
    const auto offerPurchases = [this, haveArmies] {
        for (CCMenuItem* button : {m_buyBoosts, m_buyWins}) show(button, haveArmies());
    };
    offerPurchases();
    eachChange(this, haveArmies, offerPurchases);
}
// Prefers the map's record of the city. If the city is conquered, only that record changes.
uint32_t WarFightCityInfo::owner() const {
    const WorldCityInfo* known = city(m_cityId);
    return known ? known->ownerLord : G::s_worldCityInfo.ownerLord;
}
// The order has to match the captions in the constructor, because showFacts assigns the pieces by
// index. Defence and battle state come from the map's record if there is one, while the two counts
// come from the server's reply about this city.
Widgets::Pieces WarFightCityInfo::facts() const {
    const CCXMLData row = CCDataTools::getWorldMapCityItem(int(m_cityId));
    const Packet_S2C_WorldCityInfo& details = G::s_worldCityInfo;
    const WorldCityInfo* known = city(m_cityId);
    return {{lordName(owner()), Cream},
            defenceOf(known ? known->defence : int32_t(details.defence), row.number("defend")),
            stateOf(known ? known->inBattle == 1 : details.state == 1),
            {Power().ration(row), Cream},
            {to_str(details.armyCount), Cream},
            {to_str(details.baseCount), Cream}};
}
void WarFightCityInfo::showFacts() {
    for (size_t i = 0; const auto& [text, color] : facts()) {
        m_values[i]->setString(text);
        m_values[i++]->setColor(color);
    }
}
void WarFightCityInfo::showActions() {
    // Starts from an empty menu, because the buttons for an own and a foreign city share the
    // places at x = 133 and x = 463.
    m_actions->removeAllChildren();
    const auto addAction = [this](int tag, float x, const char* key, const char* icon) {
        CCMenuItem* button = addTextBtn(
            m_actions, {tag, {"c279_2.png", "c279_1.png", "c279_3.png"}, key, {x, 300}, Cream, 18, {-25, 0}});
        addSpriteFrame(button, icon, middle(button) + CCPoint{45, 0});
        return button;
    };
    addAction(Battlefield, 298, "worldfight.label.text28", "d888_1.png");
    if (isOwn()) {
        addAction(Garrison, 133, "worldfight.label.text25", "d888_5.png");
        addAction(Resources, 463, "worldfight.label.text26", "d888_2.png");
    } else {
        // In a foreign city, both actions remain visible but disabled if the dialog was opened
        // without enemy actions.
        addAction(Attack, 133, "worldfight.label.text86", "d888.png")->setEnabled(m_enemyActionsEnabled);
        addAction(Apply, 463, "worldfight.label.text87", "d888_4.png")->setEnabled(m_enemyActionsEnabled);
    }
    if (G::s_worldCityPlayerInfo.flag2 && (isOwn() || m_enemyActionsEnabled))
        addAction(LeaveMessage, 628, ownCityMessage() ? "worldfight.label.text374" : "worldfight.label.text88",
                  "d888_3.png");
}

void WarFightCityInfo::OnClick(int tag) {
    constexpr int timesTag = 1004;
    switch (tag) {
        case Garrison:
        case Attack: return askToDispatch();
        case Battlefield:
            CCDirector::shared().pushScene(make<WarFightBattleFieldScene>(m_cityId));
            TextureCache::shared().removeUnused();
            // The dialog may be destroyed by this call, so it comes last, after the city id has
            // been used.
            return removeFromParent();
        case Resources: WarFightResScene::open(m_cityId); return removeFromParent();
        case Apply: return applyForBattle();
        case LeaveMessage: {
            const WorldCityMsgInfo* own = ownCityMessage();
            addToScene(make<CCMsgInputBox>(game_str("worldfight.label.text228"),
                                           own ? own->msgText.str() : game_str("worldfight.label.text231"),
                                           Callback<std::string>(this, &WarFightCityInfo::leaveCityMsg)));
            return;
        }
        case BattleTimes:
            // The same button opens and closes the panel: if a child with this tag exists, the
            // press removes it.
            if (getChildByTag(timesTag)) return removeChildByTag(timesTag);
            return addChild(
                make<WarFightCityBattleTimeInfoPanel>(CCPoint{410, 80}, m_cityId, m_menu->getChildByTag(BattleTimes)),
                1, timesTag);
        case BuyBoosts:
        case BuyWins: return WarFightMaxComfirm::offerForArmies(tag == BuyBoosts);
        case ChooseAll:
            // The box can be pressed before the city's reply has created the army view. chooseAll
            // sets the tick of the box itself, so it is given the opposite of the current one.
            if (m_armies) m_armies->chooseAll(!isTicked(m_chooseAll));
    }
}

void WarFightCityInfo::askToDispatch() {
    const std::vector<uint32_t> chosen = m_armies->chosenArmies();
    if (chosen.empty()) return toast(game_str("worldfight.label.text136"), Yellow);
    std::string names;
    // army(id) needs no check here, because chosenArmies has just left out the ids without a
    // record.
    for (const uint32_t id : chosen) names += (names.empty() ? "" : ",") + army(id)->armyName.str();
    // The question keeps its own copy of the ids, so the armies sent are those it names, even if
    // the ticks change while it is open.
    ask([this, chosen] { dispatch(chosen); }, 50)
        ->setStr(game_str("worldfight.label.text137") + "[" + names + "]" + game_str("worldfight.label.text138") + "[" +
                 cityName(m_cityId) + "]?");
}
void WarFightCityInfo::dispatch(const std::vector<uint32_t>& armyIds) {
    // An application of the player's own lord counts until WorldCityBattleSeconds after its start,
    // so armies can still be sent during the battle.
    const bool hasApplied = std::ranges::any_of(battlesAt(m_cityId), [](const WorldCityBattleApplyInfo& battle) {
        return battle.lordId == ownLord() && CCDataUitls::serverTime() < battle.startTime + WorldCityBattleSeconds;
    });
    for (const uint32_t id : armyIds) {
        const WorldCityArmyInfo* one = army(id);
        // The army may have disappeared while the question was open, so its record is looked up
        // again.
        if (!one) continue;
        if (one->cityId == m_cityId) {
            toast(game_str("worldfight.label.text139", CCDataTools::getGeneralInfo(int(id)).text("name"),
                           cityName(m_cityId)),
                  Yellow);
            continue;
        }
        const auto route = routeBetween(one->cityId, m_cityId);
        if (!route) {
            refuse("worldfight.label.text330");
            continue;
        }
        // This ends the whole loop, unlike the cases above, which skip one army. The missing
        // application concerns the city and would stop the remaining armies, too.
        if (!isOwn() && !hasApplied) return refuse("worldfight.label.text178");
        order(*this, Packet_C2S_WorldCityDispatchArmy{0, id, *route}, {S_2_C_WORLD_CITY_ARMY_MOVE}, [] {});
    }
}

void WarFightCityInfo::applyForBattle() {
    const auto& battles = battlesAt(m_cityId);
    // Refuses if a battle already listed here would end, by the local clock, before 4:00 or from
    // 22:00 on. An end at 21:59 passes, and one at 22:00 doesn't.
    for (const WorldCityBattleApplyInfo& battle : battles)
        if (const int hour = CCDataUitls::localDate(battle.startTime + WorldCityBattleSeconds).tm_hour;
            hour < 4 || hour > 21)
            return tell(game_str("worldfight.label.text270"), Wrapped, 50);
    const auto& player = G::s_worldCityPlayerInfo;
    // By this test, a free application is available while the counter is at 0 or below.
    const bool hasFreeOne = player.freeApplications <= 0;
    // The free one is sent without a question if `flag1` is set, or if the city has no lord and no
    // battle is listed. Otherwise the player needs a VIP level of at least 2 and goes on to the
    // price, through one of two dialogs.
    if (hasFreeOne && (player.flag1 || (owner() == 0 && battles.empty()))) return sendApplication(false);
    if (G::charInfo.vipLevel <= 1) return toast(game_str("worldfight.label.text232"), Yellow);
    const Callback<> agreed(this, &WarFightCityInfo::askPrice);
    if (!hasFreeOne) return ask(game_str("worldfight.label.text84"), agreed, 50);
    addToScene(make<CCOKDialog>([agreed] { agreed(); }, game_str("worldfight.label.text268"),
                                game_str("worldfight.label.text267"), game_str("dialog.cg.text5"))
                   ->setStr2(game_str("worldfight.label.text266")));
}
void WarFightCityInfo::askPrice() {
    const auto pay = [this] {
        // The price is worked out again when the player agrees, so the check uses the count of
        // paid applications at that moment.
        gold() < applicationPrice() ? tell(game_str("worldfight.label.error3"), Wrapped, 50) : sendApplication(true);
    };
    ask(pay, 50)
        ->setStr2(game_str("worldfight.label.text85", applicationPrice(), 2 * applicationPrice()))
        ->whilePriced(applicationPrice, {this, &WarFightCityInfo::askPrice});
}
void WarFightCityInfo::sendApplication(bool isPaid) {
    order(*this, Packet_C2S_WorldCityBattleApply{m_cityId, isPaid}, {S_2_C_WORLD_CITY_BATTLE_APPLY},
          {this, &WarFightCityInfo::battleApplyRes});
}
void WarFightCityInfo::battleApplyRes() {
    if (!takeMark(S_2_C_WORLD_CITY_BATTLE_APPLY)) return;  // the server refused
    std::string slots;
    // Each slot brings its own leading space, so the joined text can follow the name of the city
    // directly.
    for (const std::string& slot : battleSlots(G::s_worldBattleApplyRes.startTime)) slots += " " + slot;
    toast(game_str("worldfight.label.text83", cityName(G::s_worldBattleApplyRes.cityId), slots));
}

void WarFightCityInfo::leaveCityMsg(std::string text) {
    // The text is copied into the function, because the player may confirm long after leaveCityMsg
    // has returned.
    const auto leave = [this, text] {
        send(Packet_C2S_WorldCityLeaveMsgAdd{m_cityId, text});
        G::s_isMyChangeLeaveMsg = true;
    };
    const WorldCityMsgInfo* own = ownCityMessage();
    // With no earlier message there is nothing to replace, so the new one goes out without a
    // question. Otherwise the question depends on whether the old message is in this city or in
    // another, and for another it names both cities.
    if (!own) return leave();
    ask(own->cityId == m_cityId ? game_str("worldfight.label.text375")
                                : game_str("worldfight.label.text229", cityName(own->cityId), cityName(m_cityId)),
        leave, 50);
}
