/*
 * Runs the sea event in which players sink pirate ships that sail across the screen in waves.
 * `CCKjhdLayer` checks its pictures, builds the screen once, and then `load` registers for the
 * server's messages and requests the current state. The replies are kept in `G::`, from where
 * `showState`, `showWaves` and `showBattle` draw them. A tap on a ship only sends an attack; the
 * ship sinks when the battle result arrives. The final result sets `m_isOver`, which ends
 * reloading and paid attacks, and opens `CCKjhdResultLayer`.
 */
#include "features/sea_trade/CCKjhdScene.h"

#include <algorithm>
#include <cstdio>

#include "config/CCGameEntityManager.h"
#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "features/chat/CCChatDialog.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "scenes/battle/ReportLink.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/CCDataUitls.h"
#include "state/isPlayer.h"
#include "state/sea_trade.h"
#include "ui/BackKey.h"
#include "ui/BlockTouchLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/colorOfQuality.h"
#include "ui/Dialog.h"
#include "ui/Numbers.h"
#include "ui/ScreenMedia.h"
#include "ui/withIcon.h"

using namespace Protocol;

namespace {
constexpr ccColor3B Lemon{255, 255, 102};
void leavePirates() { enterScene(make<CCMainCtiyScene>()); }
// Rounds to a whole number, so 2.6 gives "3".
std::string wholeNumber(double number) {
    char text[32];
    std::snprintf(text, sizeof text, "%1.0f", number);
    return text;
}

class CCKjhdResultLayer : public Dialog {
public:
    CCKjhdResultLayer() {
        const auto& result = G::seaResult;
        addSprite(this, "UI/a/a399.png", {400, 220});
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c47", "dialog.dynamic.text2", {400, 120}, Lemon},
                   [] { leavePirates(); });
        addSpriteFrame(this, result.outcome > 0 ? "d778_1.png" : "d778_3.png", {400, 320});
        // Fills two columns: even rows on the left, odd rows on the right, each pair 25 lower than
        // the one before. Row 5 stands at 520, 235.
        for (int row = 0; row < 8; ++row) {
            constexpr ccColor3B bright{255, 255, 51};
            const CCPoint at{row % 2 ? 520.f : 290.f, 285 - 25 * float(row / 2)};
            // Caption and value share one point. The caption ends there and the value begins
            // there.
            addLabel(this, game_str("kjhd.text10" + to_str(row)), at, Cream, AlignRight);
            if (row < 6)
                addLabel(this, row ? to_str(result.values[row < 3 ? row - 1 : row]) : wholeNumber(result.outcome), at,
                         bright, AlignLeft);
            else if (const CCXMLData item = CCDataTools::getItemInfo(result.rewards[row - 6].itemId))
                addRow(this,
                       {{item.text("name"), colorOfQuality(item)}, {to_str(result.rewards[row - 6].count), bright}}, at,
                       16, 0);
        }
        // Starts one screen height above its place and drops in.
        setPosition(0, 480 * G::scaleY);
        runAction(Do::elasticOut(Do::moveTo(2, {})));
    }
};

class CCKjhdLayer : public Dialog {
public:
    CCKjhdLayer() {
        add(this, make<BackKey>());
        scheduleOnce(&CCKjhdLayer::checkArt);
    }
    // When the player returns from a replay, the event is loaded again, unless it is over.
    void onEnter() override {
        Dialog::onEnter();
        G::seaIsInAggression = true;
        // On the first entry `m_ships` is still null, because `build` runs only after the art
        // check. `build` then makes the first call to `load` itself.
        if (m_ships && !m_isOver) load();
    }
    void onExit() override {
        Dialog::onExit();
        G::seaIsInAggression = false;
        // Also sent when a replay takes the place of this scene, which is why `onEnter` requests
        // everything again.
        send(Packet_C2S_SeaAggressionCloseMainInfo());
    }

private:
    void checkArt(float) {
        buildWith(
            {"UI/a/a459.png", "UI/a/a327.png", "Image/Anim/zcbz.plist", "Image/kjhdship.plist"}, [this] { build(); },
            [this] { tell(game_str("download.texttext1"), OneLine, 50, [] { leavePirates(); }); });
    }
    void build() {
        // Filled here and not at construction, since `checkArt` first has to make sure of the
        // files.
        m_blasts.emplace("Image/Anim/zcbz.plist");
        m_hulls.emplace("Image/kjhdship.plist");
        addSprite(this, "UI/a/a459.png", {}, BottomLeft);
        m_ships = add(this, make<MyMenuNotPass>());
        CCSprite* log = addSprite(this, "UI/a/a327.png", {0, 350}, BottomLeft);
        log->setScale(0.4f, 0.3f);
        // Has to follow `setScale`, because the covered area is the bounding box of the scaled
        // panel.
        coverShips(log);
        m_log = add(this, make<MyMenuNotPass>(), {0, 350});
        addPlate(this, "d832.png", {680, 450}, game_str("kjhd.text3"), Yellow, 18, {-30, 0});
        m_ranks = add(this, make<CCNode>());
        auto* menu = add(this, make<MyMenuNotPass>());
        addTextBtn(menu, {0, "c47", "seatrade.exit", {730, 45}, Yellow}, [] { leavePirates(); });
        withIcon(addTextBtn(menu, {0, "c210", "", {60, 40}}, [] { addToScene(make<CCChatDialog>(false)); }),
                 "d668.png");
        m_fold = addTextBtn(menu, {0, "c65", "", {760, 450}}, [this] {
            m_showsAll = !m_showsAll;
            showRanks();
        });
        const auto addTimer = [this](CCLabel* caption) {
            return addNumber(this, caption->getPosition() + CCPoint{caption->getContentSize().width + 10, 0},
                             LeftMiddle, Lemon);
        };
        m_lock = addTimer(addLabel(this, game_str("kjhd.text4"), {10, 300}, Lemon, AlignLeft));
        m_cooldown = addTimer(addLabel(this, game_str("kjhd.text5"), {10, 270}, Lemon, AlignLeft));
        m_phase = addTimer(m_phaseCaption = addLabel(this, game_str("kjhd.text6"), {10, 240}, Lemon, AlignLeft));
        // Stays hidden until `updateTimer` has a remaining time to show.
        m_phaseCaption->setVisible(false);
        addSprite(this, "UI/a/a111.png", {90, 210});
        // The flag doubles as the index into `m_inspired`: 0 for inspiring with prestige, 1 for
        // gold.
        for (const bool isForGold : {false, true}) {
            addSpriteFrame(this, isForGold ? "d392.png" : "d391.png", {isForGold ? 100.f : 20.f, 210});
            m_inspired[isForGold] = addLabel(this, "", {isForGold ? 110.f : 30.f, 210}, White, AlignLeft, 15);
            CCNode* button = addTextBtn(menu, {0, isForGold ? "c62" : "c65", "", {isForGold ? 90.f : 5.f, 170}},
                                        [=, this] { inspire(isForGold); });
            button->setAnchorPoint(LeftMiddle);
            const auto [width, height] = button->getContentSize();
            addSpriteFrame(button, isForGold ? "d390.png" : "d389.png",
                           {0.6f * width - (isForGold ? 5 : 3), height / 2});
            addMultiLineLabel(button, game_str(isForGold ? "dialog.pvp.text14" : "dialog.pvp.text13"), {40, 0},
                              {0.4f * width, height / 2}, Lemon, AlignCentre, 15);
        }
        // Clears what an earlier visit left behind, so that `showState` does not draw old ranks
        // before the replies arrive.
        G::seaMainInfo = {};
        G::seaPlayerRank = {};
        showState();
        // Wait for the result here, not in `load`, which also runs after a replay. The result may arrive during the
        // replay, and waiting again would discard it.
        await(
            {S_2_C_SEA_AGGRESSION_RESULT},
            [this] {
                m_isOver = true;
                addToScene(make<CCKjhdResultLayer>());
            },
            Quietly);
        load();
        schedule(&CCKjhdLayer::updateTimer, 1);
        schedule(&CCKjhdLayer::updateGrade, 10);
    }
    // Keeps taps on a panel from reaching the ships behind it.
    static void coverShips(CCSprite* panel) {
        add(panel->getParent(), make<BlockTouchLayer>(ccColor4B{}, panel->boundingBox()));
    }
    void load() {
        // The ships left from before a replay are out of place by now. `showWaves` would also skip
        // any ship whose tag is still there.
        m_ships->removeAllChildren();
        G::seaShipIds.clear();
        await(
            {S_2_C_SEA_AGGRESSION_LOAD_COUNTRY_DEF_RANK},
            [this] { addLine(game_str("kjhd.text16") + wholeNumber(G::seaAggressionDefRank * 100), Red); }, EachTime);
        for (const uint32_t id : {S_2_C_SEA_AGGRESSION_LOAD_MAIN_INFO, S_2_C_SEA_AGGRESSION_UPDATE_GRADE,
                                  S_2_C_SEA_AGGRESSION_LOAD_PLAYER_GRADE_RANK})
            await({id}, &CCKjhdLayer::showState, EachTime);
        await(
            {S_2_C_SEA_AGGRESSION_INSPIRE},
            [this] {
                showState();
                // The state is drawn after each reply, but the message appears only for a result
                // other than 0.
                if (G::seaInspireRes) toast(game_str("kjhd.text10"));
            },
            EachTime);
        await({S_2_C_SEA_AGGRESSION_ATTACK_BATTLE_RESULT}, &CCKjhdLayer::showBattle, EachTime);
        await({S_2_C_SEA_AGGRESSION_WARE_INFO}, &CCKjhdLayer::showWaves, EachTime);
        // Sent after the waits above are in place, so that no reply goes unheard.
        send(Packet_C2S_SeaAggressionLoadMainInfo());
        // Requests the ranks at once. The timer would do so only after ten seconds.
        updateGrade(0);
    }
    void updateGrade(float) {
        send(Packet_C2S_SeaAggressionLoadPlayerGradeRank());
        send(Packet_C2S_SeaAggressionLoadCountryDefRank());
    }
    void updateTimer(float) {
        const auto showTime = [](CCLabelBMFont* label, int32_t left) {
            label->setString(left ? CCDataUitls::getTimeMiniteStr(left) : "");
        };
        constexpr int lastPhase = 360;
        const int32_t left = G::seaMainInfo.phase.left();
        showTime(m_lock, G::seaMainInfo.lock.left());
        showTime(m_cooldown, G::seaMainInfo.cooldown.left());
        // The time left covers two phases, of which the last takes 360 seconds. With 400 left, the
        // label counts the 40 until the last phase; from 360 down it counts to the end. The
        // caption below changes at the same point.
        showTime(m_phase, left > lastPhase ? left - lastPhase : left);
        if (!left) return;
        m_phaseCaption->setString(game_str(left > lastPhase ? "kjhd.text25" : "kjhd.text6"));
        m_phaseCaption->setVisible(true);
    }
    void showState() {
        m_inspired[0]->setString(game_str("dialog.pvp.text11") + ":" + to_str(G::seaMainInfo.inspire1));
        m_inspired[1]->setString(game_str("dialog.pvp.text12") + ":" + to_str(G::seaMainInfo.inspire2));
        showRanks();
    }
    void showRanks() {
        // The arrow shows whether the list is unfolded. Its tag lets the next call find and
        // replace it.
        m_fold->removeChildByTag(325);
        addSpriteFrame(m_fold, m_showsAll ? "d358.png" : "d359.png", middle(m_fold))->setTag(325);
        m_ranks->removeAllChildren();
        CCSprite* panel =
            addSpriteFrame(m_ranks, m_showsAll ? "d834.png" : "d833.png", {675, m_showsAll ? 290.f : 390.f});
        // The cover becomes a child of `m_ranks`, like the panel, so it goes with the old list
        // when that is cleared. Its size thus follows the folded or unfolded panel.
        coverShips(panel);
        const auto addRank = [&](float y, const std::string& rank, const std::string& name, const std::string& score,
                                 ccColor3B color) {
            addNumber(panel, {16, y}, Middle, color)->setString(rank);
            addLabel(panel, name, {110, y}, color);
            addNumber(panel, {213, y}, Middle, color)->setString(score);
        };
        const auto& all = G::seaPlayerRank.grades;
        // Shows ten rows or two. Places that nobody holds yet keep their number, with an empty
        // name and score.
        for (size_t i = 0; i < (m_showsAll ? 10u : 2u); ++i)
            addRank((m_showsAll ? 265 : 65) - 25.5f * float(i), to_str(i + 1), i < all.size() ? all[i].name.str() : "",
                    i < all.size() ? to_str(all[i].score) : "", i < 3 ? Yellow : White);
        // The player's own row is always at the bottom. A rank of 0 means that he has none and
        // appears as "-".
        addRank(13, G::seaMainInfo.ownRank ? to_str(G::seaMainInfo.ownRank) : "-", G::accinfo.roleName.str(),
                to_str(G::seaMainInfo.ownScore), White);
    }
    CCMenuItem* addLine(const std::string& text, ccColor3B color) {
        // The log holds five lines. The oldest is the first child; it goes, the others move up by
        // 25, and the new line takes the bottom place.
        if (m_log->getChildren().size() == 5) m_log->getChildren().front()->removeFromParent();
        for (CCNode* line : m_log->getChildren()) line->setPosition(line->getPosition() + CCPoint{0, 25});
        CCMenuItem* line = addLabelBtn(m_log, 0, text, {5, 13}, color);
        line->setAnchorPoint(LeftMiddle);
        return line;
    }
    // Packs row and index into one tag, with the index in the lower 16 bits. Row 2 and index 3
    // give 131075. `showBattle` finds the ship again by the same formula.
    static int tagOf(uint32_t row, uint32_t index) { return int(index | row << 16); }
    void showWaves() {
        // The position in this list selects the picture: 1292 is the third entry and uses
        // ZC003_1.png. Changing the order changes the ships' looks.
        static constexpr int kinds[] = {1286, 1495, 1292, 1288, 1293, 1496, 1289, 1290, 1287};
        for (const WareInfo& wave : G::seaWareInfo.waves)
            for (uint32_t i = 0; i < 5; ++i) {
                const int* kind = std::ranges::find(kinds, wave.kinds[i]);
                // Skips kinds without a picture and ships that are already sailing, so a repeated
                // message adds no ship twice.
                if (kind == std::end(kinds) || m_ships->getChildByTag(tagOf(wave.row, i))) continue;
                const std::string frame = "ZC00" + to_str(kind - kinds + 1) + "_1.png";
                // All ships move at the same speed, 520 units in 18 seconds, so the remaining time
                // sets the start. With 18 seconds a ship starts at 750, with 9 at 490.
                const float seconds = float(wave.travelSeconds), y = 320 - 55 * float(i);
                auto* ship = addTextBtn(
                    m_ships, {tagOf(wave.row, i), {frame.c_str(), frame.c_str()}, "", {230 + 520 * seconds / 18, y}},
                    [this, row = wave.row, i] {
                        shipClick({row, i});
                    });
                ship->getLook(CCMenuItemSprite::Selected)->setOpacity(150);
                ship->setScale(0.55f);
                // A ship that reaches 230 has got through and disappears. A later battle result
                // for it finds no ship.
                ship->runAction(Do::sequence({Do::moveTo(seconds, {230, y}), Do::remove()}));
            }
    }
    void shipClick(Packet_C2S_SeaAggressionAttackPirate attack) {
        // The lock cannot be bought off, unlike the cool-down below.
        if (G::seaMainInfo.lock.left()) return refuse("kjhd.text17");
        const int32_t left = G::seaMainInfo.cooldown.left();
        if (!left) return send(attack);
        const int32_t cost = CCDataUitls::killCDGold(30, left);
        if (int64_t(G::charInfo.gold) < cost) return refuse("kjhd.text18");
        askOnce(CostNotice::PirateCoolDown,
                [this, attack] {
                    // The event may have ended while the question was open. Then neither message
                    // is sent and nothing is paid.
                    if (m_isOver) return;
                    G::seaMainInfo.cooldown = {};  // otherwise the next tap could pay again to end the cool-down
                    // Must go out before the attack, which would otherwise reach the server during
                    // the cool-down.
                    send(Packet_C2S_DeleteCDTime{25, 0});
                    send(attack);
                },
                {.z = 50})
            ->costNotice(cost);
    }
    void showBattle() {
        const auto& battle = G::seaBattles.back();
        auto* ship = static_cast<CCMenuItem*>(m_ships->getChildByTag(tagOf(battle.row, battle.index)));
        const auto& kinds = G::seaShipIds[int32_t(battle.row)];
        // Without the ship or its kind there is nothing to sink and no name for the log, so the
        // battle is passed over.
        if (!ship || battle.index >= kinds.size()) return;
        const bool isSunk = battle.outcome == 0;
        if (isSunk) {
            CDialogButtonWidget::playAnimal(ship, middle(ship) - CCPoint{0, 10}, 10, "zcbz_", 0.8f)->setScale(1.3f);
            // The ship stays for the 0.8 seconds of the explosion, but must not be attacked again
            // in that time.
            ship->setEnabled(false);
            ship->runAction(Do::sequence({Do::wait(0.8f), Do::remove()}));
            m_blast.play();
        }
        const std::string pirate =
            CCGameEntityManager::getCampaignMap(59).map.child("Troop", "ident", kinds[battle.index]).text("name");
        // The player's own battles are green, those of others yellow. A tap on the line replays
        // the battle.
        addLine("[" + battle.attacker.str() + "]" + game_str(isSunk ? "kjhd.text14" : "kjhd.text12") + "[" + pirate +
                    "]" + (isSunk ? "" : game_str("kjhd.text13")) + game_str("kjhd.text15"),
                isPlayer(battle.attacker) ? Green : Lemon)
            ->setCallback([id = battle.reportId] { replayBattle(id); });
    }
    void inspire(bool isForGold) {
        // Refuses here only when both kinds have reached five. The cost is checked for the chosen
        // kind alone.
        if (G::seaMainInfo.inspire1 >= 5 && G::seaMainInfo.inspire2 >= 5) return toast(game_str("kjhd.text7"), Yellow);
        if (!isForGold && G::charInfo.prestige < 200) return refuse("kjhd.text9");
        if (isForGold && G::charInfo.gold == 0) return refuse("kjhd.text8");
        // While a reply is still awaited, further taps send nothing, so a quick double tap
        // inspires only once.
        if (!isAsking(S_2_C_SEA_AGGRESSION_INSPIRE))
            request(Packet_C2S_SeaAggressionInspire{isForGold}, {S_2_C_SEA_AGGRESSION_INSPIRE});
    }

    const SoundInUse m_blast{"Sound/Special Attack 3.mp3"};
    std::optional<SheetInUse> m_blasts, m_hulls;
    CCMenu *m_ships = nullptr, *m_log = nullptr;
    CCNode *m_ranks = nullptr, *m_fold = nullptr;
    CCLabel *m_phaseCaption = nullptr, *m_inspired[2]{};
    CCLabelBMFont *m_lock = nullptr, *m_cooldown = nullptr, *m_phase = nullptr;
    bool m_showsAll = false, m_isOver = false;
};
}  // namespace

static const Opens<CCKjhdScene> NAMELESS;

CCKjhdScene::CCKjhdScene() {
    addChild(make<CCKjhdLayer>());
    addChild(make<CCSocketErrorLayer>());
}
