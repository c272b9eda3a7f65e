/*
 * Shows the ships of a port sailing from left to right and lets the player send his own ship,
 * accelerate other ships and rob them. The layer keeps the visible ships in a map by player id: a
 * full load rebuilds it, single updates go through `showShip`, and `arrived` takes ships out.
 * Acceleration and robbery start as requests for the selected ship, and their counters change only
 * when the server's answer arrives. The player's own id comes in a separate message, so the code
 * accepts it before or after the ships. Scheduled functions refresh stocks and times and reload
 * everything after a pause.
 */
#include "scenes/CCSeaTradeSence.h"

#include <map>
#include <vector>

#include "config/lookups/sea_trade.h"
#include "engine/CCAction.h"
#include "features/chat/CCChatDialog.h"
#include "features/newbie_guides/NewBieGuideDialog.h"
#include "features/sea_trade/Cargo.h"
#include "features/sea_trade/GoodWharfDialog.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "scenes/CCSeaCityScene.h"
#include "state/isPlayer.h"
#include "state/rewards.h"
#include "state/sea_trade.h"
#include "ui/BackKey.h"
#include "ui/Dialog.h"
#include "ui/FrameAnimation.h"
#include "ui/NumberTexts.h"
#include "ui/ScreenMedia.h"

using namespace Protocol;

namespace {
// Minutes are not split into hours: 3700 seconds give 61 minutes and 40 seconds.
std::string voyageTime(int64_t seconds) { return twoDigits(seconds / 60) + " : " + twoDigits(seconds % 60); }

class CCSeaTradeLayer : public Dialog {
public:
    CCSeaTradeLayer() {
        addSprite(this, "UI/a/a448.png", {}, BottomLeft);
        add(this, make<BackKey>());
        auto* menu = add(this, make<MyMenu>(), {}, 2);
        const auto addButton = [&](const Button& button, CCPoint captionAt, Callback<CCObject*> pressed) {
            getTextBtnLabel(addTextBtn(menu, button, std::move(pressed)))->setPosition(captionAt);
        };
        addText(this, game_str("seatrade.remainvoyageNums"), {5, 370}, 18);
        m_voyages.label = addText(this, "", {160, 370}, 18);
        addLabel(this, game_str("seatrade.remainaccelerateNums"), {120, 45}, Cream, 18);
        // The first label shows the count, the second the waiting time, in the order of the fields
        // of `Allowance`.
        m_accelerations = {addLabel(this, "", {180, 45}, Leaf, 18), addLabel(this, "", {250, 80}, Cream, 18)};
        addButton({0, "c47", "seatrade.addspeed", {250, 45}, Yellow}, {60, 28}, [this] { addSpeedShip(); });
        // In the special version `m_robs` keeps null labels. `Allowance` checks for that, so the
        // rest of the layer can update it without asking for the version.
        if (!G::s_isSpecialVersion) {
            addLabel(this, game_str("seatrade.remainrobNums"), {350, 45}, Cream, 18);
            m_robs = {addLabel(this, "", {400, 45}, Leaf, 18), addLabel(this, "", {470, 80}, Cream, 18)};
            addButton({1, "c47", "seatrade.robber", {465, 45}, Yellow}, {60, 28}, [this] { robShip(); });
        }
        addButton({2, "c47", "seatrade.exit", {730, 45}, Yellow}, {60, 28}, [] {
            send(Packet_C2S_SeaTradeLeavePort{uint16_t(G::portId)});
            CCSeaCityScene::enter();
        });
        addTextBtn(menu, {3, "c251", "", {42, 220}}, [this] { sail(); });
        addButton({4, "c210", "seatrade.chat", {40, 40}, Yellow}, {35, 35},
                  [] { addToScene(make<CCChatDialog>(false), 55); });
        addStock("seatrade.goldmoney", {540, 450}, 590, Yellow, G::charInfo.gold);
        addStock("seatrade.seedmoney", {680, 450}, 740, White, G::charInfo.silver);
        addStock("seatrade.food", {540, 420}, 600, {255, 255, 154}, G::charInfo.food);
        addStock("seatrade.sool", {680, 420}, 740, {51, 204, 255}, G::charInfo.souls);
        m_arrival = addTimeRow("seatrade.arrived", 410);
        // The parent is the row that holds both caption and time, so hiding it hides both.
        // `showTimes` shows it again while a voyage is running.
        m_arrival->getParent()->setVisible(false);
        m_protection = addTimeRow("seatrade.protected", 430);
        m_shipMenu = add(this, make<MyRadioMenu>(), {}, 2);

        // Both maps are global. Entries left from an earlier visit would otherwise be shown again
        // here if they were still marked as new.
        G::m_gAddShipMap.clear();
        G::m_gRobBattleMap.clear();
        await({S_2_C_SEA_TRADE_LOAD_SELF_INFO}, &CCSeaTradeLayer::loadSelfInfo, EachTime);
        awaitShips();
        await(
            {S_2_C_SEA_TRADE_SHIP_INFO},
            [this] {
                // Entries stay in the map after they are shown. Clearing the flag keeps an old
                // ship from being handled again when the next message comes.
                for (auto& [ship, isNew] : G::m_gAddShipMap)
                    if (std::exchange(isNew, false)) showShip(ship);
            },
            EachTime);
        await(
            {S_2_C_SEA_TRADE_START},
            [this] {
                if (G::getTradeStartRet == 0) askForState();  // updates the number of voyages that are left
                if (G::getTradeStartRet == 1) refuse("seatrade.enterinerror2");
                if (G::getTradeStartRet == 2) refuse("seatrade.enterinerror1");
            },
            EachTime);
        // The player's ship may have been robbed while he was elsewhere. Tell him a moment later, because the server
        // may not have sent the ships yet.
        if (takeMark(S_2_C_SEA_TRADE_ROB) && G::robShipInfo.kind == Packet_S2C_SeaTradeRob::WasRobbed)
            scheduleOnce(&CCSeaTradeLayer::tellOldRobbery, 1.5f);
        await({S_2_C_SEA_TRADE_ROB}, &CCSeaTradeLayer::robbed, EachTime);
        await({S_2_C_SEA_TRADE_ROB_BATTLE}, &CCSeaTradeLayer::robBattles, EachTime);
        schedule(&CCSeaTradeLayer::showStocks);
        schedule(&CCSeaTradeLayer::catchUp);
        schedule(&CCSeaTradeLayer::showTimes, 1);
    }
    void ccTouchEnded(CCTouch*) override { closeInfo(); }

private:
    // Time differences up to this number of seconds are ignored, because times are rounded and messages are delayed.
    static constexpr int Tolerance = 2;
    using Timers = Packet_S2C_CharTimeInfo;
    // A number of remaining uses together with the labels that show it. Either label may be null:
    // `m_voyages`, for example, has no timer.
    struct Allowance {
        CCLabel *label = nullptr, *timer = nullptr;
        uint32_t left = 0;
        void set(uint32_t count) {
            left = count;
            if (label) label->setString(to_str(left));
        }
        // The count is unsigned, so it must stop at 0; subtracting 1 from 0 would give 4294967295.
        void use() { set(left ? left - 1 : 0); }
        // A running waiting time takes precedence over the count. When it is over, the text is
        // `ready` if uses are left, and otherwise says that there are none.
        void showTime(Timers::Timer which, const char* ready) const {
            const int64_t seconds = G::charTimeInfo[which].left();
            if (timer)
                timer->setString(seconds ? voyageTime(seconds) : game_str(left ? ready : "seatrade.alreadynotimes"));
        }
    };
    // The menu holds the item as its child, and this entry only points to it. `arrivesAt` is on
    // the clock of `Arrived::now()`, which makes later messages comparable with earlier ones.
    struct Ship {
        CCMenuItemSprite* item = nullptr;
        int64_t arrivesAt = 0;
        bool isFast = false;
    };
    // `value` points at the live number, so that number must outlive the layer; `shown` is what
    // the label displays at present.
    struct Stock {
        CCLabel* label;
        const uint32_t* value;
        uint32_t shown;
    };

    CCLabel* addText(CCNode* parent, const std::string& text, CCPoint at, float size, ccColor3B color = Cream) {
        CCLabel* label = addLabel(parent, text, at, color, size);
        label->setAnchorPoint(TopLeft);
        return label;
    }
    CCLabel* addTimeRow(const char* key, float y) {
        CCNode* row = add(this, make<CCNode>());
        addText(row, game_str(key), {5, y}, 18);
        return addText(row, "", {100, y}, 18);
    }
    void addStock(const char* key, CCPoint at, float valueX, ccColor3B color, const uint32_t& value) {
        addLabel(this, game_str(key), at, color, 18);
        m_stocks.push_back({addLabel(this, to_str(value), {valueX, at.y}, color), &value, value});
    }
    // Runs every frame, so a label is rebuilt only when its number has changed.
    void showStocks(float) {
        for (Stock& stock : m_stocks)
            if (stock.shown != *stock.value) stock.label->setString(to_str(stock.shown = *stock.value));
    }
    // The ships on the screen stop during a replay, or while the game is in the background. On the server they sail on.
    // So load them again if this function last ran more than `Tolerance` seconds ago.
    void catchUp(float) {
        const int64_t now = Arrived::now();
        // The time is stored on every run, whether or not a reload follows. If the last run was at
        // 100, a run at 102 does nothing and one at 103 loads the ships again.
        if (now <= std::exchange(m_seenAt, now) + Tolerance) return;
        awaitShips();
        askForState();
    }
    void askForState() { send(Packet_C2S_SeaTradeLoadSelfInfo{uint16_t(G::portId)}); }
    void loadSelfInfo() {
        const auto& self = G::tradeLoadSelfInfo;
        m_ownId = self.ownPlayerId;
        markOwnShip();  // the server may have sent the ships before the player's id
        m_voyages.set(self.voyagesLeft);
        m_accelerations.set(self.accelerationsLeft);
        m_robs.set(self.robsLeft);
        m_ownVoyage = self.secondsToArrival;
        showTimes();
    }
    // Runs every second and after each change that affects a time. The open information panel
    // comes first because it does not depend on the player's own data; the rest waits until
    // `m_ownId` is known.
    void showTimes(float = 0) {
        const int64_t protection = m_infoProtection.left();
        if (m_info) m_infoTime->setString(protection ? voyageTime(protection) : game_str("seatrade.noprotected"));
        if (!m_ownId) return;
        m_accelerations.showTime(Timers::SeaAcceleration, "seatrade.canaddspeed");
        m_robs.showTime(Timers::SeaRob, "seatrade.canrob");
        // Each row is visible only while its time is running.
        for (const auto& [label, seconds] : {std::pair{m_arrival, m_ownVoyage.left()},
                                             {m_protection, G::charTimeInfo[Timers::SeaProtection].left()}}) {
            label->setString(voyageTime(seconds));
            label->getParent()->setVisible(seconds > 0);
        }
    }
    // These checks use the local state and open the dialog only if a voyage is left, the player's
    // ship is not on the screen, and no other port is recorded in `G::s_tradeEnter`. A port of -1
    // does not restrict him.
    void sail() {
        if (!m_voyages.left) return refuse("seatrade.saliover");
        if (m_ships.contains(m_ownId)) return refuse("seatrade.cannotsail");
        if (G::s_tradeEnter.port != -1 && G::s_tradeEnter.port != G::portId) return refuse("seatrade.otherport");
        addToScene(make<GoodWharfDialog>(), 55);
    }

    // Plays only every second picture of the animation.
    static void animate(CCNode* sprite, int set) {
        // Eight pictures are used, with the numbers 1, 3, 5 and so on up to 15. The old animation
        // is stopped first, so that updating a ship does not leave two running on one sprite. This
        // also ends any movement of the sprite itself, so callers must start that afterwards.
        auto* round = make<CCAnimation>(std::vector<CCSpriteFrame*>(), 0.03f);
        for (int number = 1; number <= 15; number += 2)
            round->add(
                SpriteFrameCache::shared().find("haiganghy_" + to_str(set) + "_00" + twoDigits(number) + ".png"));
        sprite->stopAllActions();
        sprite->runAction(Do::forever(Do::animate(round)));
    }
    // Registered without `EachTime`, unlike the lasting handlers in the constructor, so `catchUp`
    // calls it again before each new load. The old ships are all removed first, because some may
    // have arrived in the meantime and be absent from the new list. `removeShip` erases the entry,
    // which ends the loop.
    void awaitShips() {
        await(
            {S_2_C_SEA_TRADE_LOAD_SHIPS_END},
            [this] {
                while (!m_ships.empty()) removeShip(m_ships.begin()->first);
                for (const SeaShip& ship : G::tradeLoadShips.ships) showShip(ship);
            },
            Quietly);
    }
    // Called whenever either the id or a ship becomes known. The tag keeps a second call from
    // adding another mark. As a child of the hull, the mark moves and disappears with the ship.
    void markOwnShip() {
        constexpr int markTag = 1;
        if (!m_ships.contains(m_ownId)) return;
        CCNode* hull = m_ships[m_ownId].item->getLook(CCMenuItemSprite::Normal);
        if (hull->getChildByTag(markTag)) return;
        auto* mark = add(hull, make<CCSprite>(), middle(hull) + CCPoint{15, 50}, 1);
        mark->setTag(markTag);
        mark->runAction(loopFrames("GZTX_", 20, 1));
    }
    // The id must be in the map, because `[]` would otherwise create an entry with a null item.
    // The node goes first, since `arrived` erases the only pointer to it kept here.
    void removeShip(uint64_t id) {
        m_ships[id].item->removeFromParent();
        arrived(id);
    }
    // Adds or updates a ship. If a visible ship will arrive earlier than expected, it has been accelerated. If it will
    // arrive later, it has started a new voyage.
    void showShip(const SeaShip& ship) {
        // Lanes 0 to 4 are drawn from y = 325 down to y = 125; ships in other lanes are not shown.
        if (ship.lane > 4) return;
        const uint64_t id = ship.playerId;
        const float y = 325 - 50 * float(ship.lane);
        const int64_t seconds = ship.secondsToArrival.left(), newArrival = Arrived::now() + seconds;
        // With an expected arrival at 1000, a new value of 1300 removes the ship, so that it
        // starts again at the position the server gives. A value of 1001 is within the tolerance
        // and keeps it.
        if (m_ships.contains(id) && newArrival > m_ships[id].arrivesAt + Tolerance) removeShip(id);
        // For a new or just removed ship this creates an entry with a null item, which is how the
        // code below recognises that it must build one.
        auto& [item, arrivesAt, isFast] = m_ships[id];
        // Once fast, a ship stays fast until its entry is erased. If arrival was expected at 1000
        // and is now at 900, it counts as accelerated even without the server's flag.
        isFast = isFast || ship.accelerated || (item && newArrival < arrivesAt - Tolerance);
        arrivesAt = newArrival;
        // Each model has a normal set and a fast one right after it: 1 and 2 for model 1, 3 and 4
        // for model 2, 5 and 6 for the others.
        const int set = (ship.model == 1 ? 1 : ship.model == 2 ? 3 : 5) + isFast;
        if (!item) {
            CCSprite* hull = makeSprite("haiganghy_" + to_str(set) + "_0001.png");
            // Progress runs from 0 to 820 and is scaled to x from 130 to 750; 410 gives 130 + 310
            // = 440. Only a new ship is placed this way. An existing one continues from where it
            // is drawn.
            item =
                add(m_shipMenu, make<CCMenuItemSprite>(hull, nullptr, Callback<CCObject*>([this, id] { select(id); })),
                    {float(130 + int64_t(ship.progress) * 620 / 820), y}, 2);
            // `item` must be assigned before this call, which reads it through the map.
            markOwnShip();
        }
        // The animation runs on the hull and the movement on the item, so each can be restarted
        // without stopping the other.
        animate(item->getLook(CCMenuItemSprite::Normal), set);
        item->stopAllActions();
        // The ship covers the remaining distance in the remaining time, so a shorter time makes it
        // faster. On arrival the entry is erased before the node is removed, so the map does not
        // keep a pointer to a removed item.
        item->runAction(
            Do::sequence({Do::moveTo(float(seconds), {750, y}), Do::call([this, id] { arrived(id); }), Do::remove()}));
        if (id == m_ownId) m_ownVoyage = ship.secondsToArrival;
        showTimes();
    }
    // Only does the bookkeeping; the caller or the running sequence removes the node. The marker
    // is a child of that node and goes with it, so clearing the pointer is enough.
    void arrived(uint64_t id) {
        m_ships.erase(id);
        if (id == m_selectedId) m_selectedId = 0, m_marker = nullptr, m_shipMenu->resetMenu();
        if (id == m_ownId) m_ownVoyage = {};
        showTimes();
    }
    void select(uint64_t id) {
        // Tapping another player's selected ship again is allowed and asks for its information
        // once more. For the player's own ship a repeated tap does nothing.
        if (!m_ships.contains(id) || (id == m_selectedId && id == m_ownId)) return;
        discard(m_marker);
        m_marker = addSpriteFrame(m_ships[id].item, "d815.png", {75, 35});
        m_selectedId = id;
        request(
            Packet_C2S_SeaTradeOtherInfo{id}, {S_2_C_SEA_TRADE_OTHER_INFO},
            [this, id] {
                // An answer for a ship that is no longer the selected one is dropped. If the ship
                // has arrived meanwhile and nothing is selected, the information is still shown,
                // but without a picture.
                if (!m_selectedId || id == m_selectedId) showOtherInfo();
            },
            Quietly);
    }
    // `m_infoTime` belongs to the panel, so `showTimes` may use it only while `m_info` is set.
    void closeInfo() { discard(m_info); }
    void showOtherInfo() {
        if (m_info) return;
        m_info = addSprite(this, "UI/a/a219.png", {380, 435}, Middle, 100);
        // `at` finds the ship because a selected id is always in the map: `select` checks this,
        // and `arrived` clears the selection when it erases the ship.
        if (m_selectedId)
            add(m_info,
                make<CCSprite>(static_cast<CCSprite*>(m_ships.at(m_selectedId).item->getLook(CCMenuItemSprite::Normal))
                                   ->displayFrame()),
                {40, 40});
        addText(m_info, game_str("seatrade.mingcheng"), {90, 75}, 16, White);
        addLabel(m_info, G::otherShipInfo.name.str(), {200, 65});
        addText(m_info, game_str("seatrade.dengji"), {90, 52}, 16, White);
        addLabel(m_info, to_str(G::otherShipInfo.level), {200, 42});
        addText(m_info, game_str("seatrade.baohu"), {90, 25}, 16, White);
        m_infoTime = addLabel(m_info, "", {200, 15});
        m_infoProtection = G::otherShipInfo.protectionSeconds;
        showTimes();
    }

    // Gives the origin if the ship is not on the screen.
    CCPoint placeOf(uint64_t id) const { return m_ships.contains(id) ? m_ships.at(id).item->getPosition() : CCPoint{}; }
    void addSpeedShip() {
        if (!m_selectedId) return toast(game_str("seatrade.nochoose"));
        if (m_selectedId == m_ownId) return refuse("seatrade.noagreeaddself");
        request(
            Packet_C2S_SeaTradeAccelerate{uint16_t(G::portId), m_selectedId}, {S_2_C_SEA_TRADE_ACCELERATE},
            [this] {
                static constexpr const char* refusals[] = {"seatrade.addspeedcd", "seatrade.addspeedover",
                                                           "seatrade.trade.beaccerlatelimit",
                                                           "seatrade.trade.notinchannel"};
                const uint8_t result = G::addShipSpeedInfo.result;
                // Result 0 means success, and 1 to 4 select a refusal at index 0 to 3. Larger
                // values must be dropped before the array is read.
                if (result > 4) return;
                if (result) return refuse(refusals[result - 1]);
                // The amount is worked out here from the player's main level: level 30 shows 3000.
                toast(game_str("seatrade.addspeedreward") + to_str(100 * G::mainLevel()));
                m_accelerations.use();
                showTimes();
            },
            Quietly);
    }
    void robShip() {
        if (!m_selectedId) return toast(game_str("seatrade.nochoose"));
        if (m_selectedId == m_ownId) return refuse("seatrade.noagreerobself");
        if (!m_robs.left) return toast(game_str("seatrade.robover"));
        // The position is remembered now, because the ship may have left the screen when the
        // answer comes. While a robbery is pending, another tap must not change it, or the raider
        // would appear at the wrong ship.
        if (!isAsking(S_2_C_SEA_TRADE_ROB)) m_robTarget = placeOf(m_selectedId);
        request(Packet_C2S_SeaTradeRob{uint16_t(G::portId), m_selectedId}, {S_2_C_SEA_TRADE_ROB});
    }
    // Gives `robbed` the signature that the scheduler needs.
    void tellOldRobbery(float) { robbed(); }
    void robbed() {
        static constexpr const char* refusals[] = {"seatrade.rodcd", "seatrade.protectshow", "seatrade.norobnumshow"};
        const auto& rob = G::robShipInfo;
        if (rob.result >= 1 && rob.result <= 3) return refuse(refusals[rob.result - 1]);
        if (rob.result != 0 || rob.kind > rob.WasRobbed) return;
        // The same message reports both directions: the player has robbed someone, or someone has
        // robbed him. This decides the raider's place, the wording and the colour.
        const bool isOwn = rob.kind == rob.HasRobbed;
        CCSprite* raider = addSpriteFrame(this, "haiganghy_7_0001.png",
                                          (isOwn ? m_robTarget : placeOf(m_ownId)) + CCPoint{100, 0}, Middle, 100);
        animate(raider, 7);
        // The raider starts 100 to the right of the ship, reaches it after one second and is
        // removed. The movement has to follow `animate`, which stops all actions of the sprite.
        raider->runAction(Do::sequence({Do::moveBy(1, {-100, 0}), Do::remove()}));
        if (isOwn) m_robs.use();
        showTimes();
        const auto words = [isOwn](const char* own, const char* other) { return game_str(isOwn ? own : other); };
        const ccColor3B color = isOwn ? Green : Red;
        // A negative number means that the robbed ship carried no goods. This case must leave
        // before the number is used as an index below.
        if (rob.goods < 0)
            return toast(words("seatrade.atted", "seatrade.robbed4") + rob.name.str() +
                             words("seatrade.shipnogoods", "seatrade.robbed5"),
                         color);
        // Goods 0 to 3 are workshop products with their own names; from 4 on, the name comes from
        // the trade configuration.
        toast(words("seatrade.atted", "seatrade.robbed1") + rob.name.str() +
                  words("seatrade.rob1", "seatrade.robbed2") +
                  (rob.goods < 4 ? game_str(Cargo::workshopNames[rob.goods])
                                 : CCDataTools::getSeaTradeGoodName(rob.goods)) +
                  words("seatrade.rob2", "seatrade.robbed3") +
                  CCDataTools::getRewardInfo(int(rob.rewardType)).text("name") + "*" + to_str(rob.amount),
              color);
    }
    // If the player's ship was robbed, shows its new protection time at once. If the player has robbed a ship, hides
    // the protection time of his own ship. Later, `showTimes` updates the display every second.
    void robBattles() {
        for (auto& [battle, isNew] : G::m_gRobBattleMap) {
            // The flag is cleared before the result is checked, so battles with another result are
            // also passed over only once.
            if (!std::exchange(isNew, false) || battle.result != 0) continue;
            const bool isVictim = isPlayer(battle.defenderName);
            if (isVictim) m_protection->setString("10:0");
            if (isVictim || isPlayer(battle.attackerName)) m_protection->getParent()->setVisible(isVictim);
        }
    }

    const SheetInUse m_hulls{"Image/Anim/haiganghy.plist"}, m_ownMark{"Image/Anim/gztx.plist"};
    MyRadioMenu* m_shipMenu;
    std::map<uint64_t, Ship> m_ships;
    std::vector<Stock> m_stocks;
    Allowance m_voyages, m_accelerations, m_robs;
    // 0 means that the id is not known yet, or that no ship is selected.
    uint64_t m_ownId = 0, m_selectedId = 0;
    CoolDown m_ownVoyage, m_infoProtection;
    CCNode *m_marker = nullptr, *m_info = nullptr;
    CCLabel *m_arrival, *m_protection, *m_infoTime = nullptr;
    CCPoint m_robTarget;
    // Starts at the present time, so that the first run of `catchUp` does not take the opening of
    // the layer for a pause.
    int64_t m_seenAt = Arrived::now();
};
}  // namespace

// The player's data is requested first; the layer that `enter` then builds registers the handler
// for the answer in its constructor.
static const Opens<CCSeaTradeSence> NAMELESS{[] {
    send(Packet_C2S_SeaTradeLoadSelfInfo());
    CCSeaTradeSence::enter();
}};

void CCSeaTradeSence::enter() {
    auto* scene = make<CCSeaTradeSence>();
    scene->addChild(make<CCSeaTradeLayer>(), 0, MapTag);
    // The guide lies above the layer, at the same height as the chat and wharf dialogs.
    scene->addChild(make<NewBieGuideDialog>(scene), 55);
    scene->addChild(make<CCSocketErrorLayer>());
    enterScene(scene);
}
