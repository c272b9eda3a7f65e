// The part of CCAncientCityDialog for the steps of a run, their encounters and battles.
#include "config/CCDataTools.h"
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "features/ancient_city/AncientShop.h"
#include "features/ancient_city/CCAncientCityDialog.h"
#include "features/walkthroughs/CCStrategyDialog.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "net/messages/walkthroughs.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/ancient_city.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"
#include "ui/withIcon.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

// Starts the next step of the run. `step` calls it again for each MOVE message, so the run goes on
// by itself until an encounter stops it.
void CCAncientCityDialog::move() {
    AncientCity::sendMove();
    awaitStep();
}
// Waits for the result of a step without sending anything. `retry` needs this separately from
// `move`, since its own packet has already asked the server for the step.
void CCAncientCityDialog::awaitStep() {
    m_isReady = false;
    ++m_steps;
    schedule(&CCAncientCityDialog::step);
}
// Runs in each frame until the player meets something, and shows the encounter. A chest is shown when GET_REWARD
// arrives, which can be later than MEET_TREASURE.
void CCAncientCityDialog::step(float) {
    using Self = CCAncientCityDialog;
    // Tests for one kind of encounter and, if it is there, ends the polling and clears the screen
    // before the caller builds its layer. The mark is taken before the state is checked, so a
    // secret room whose state isn't 1 doesn't stop the polling.
    const auto meets = [this](uint32_t id, const char* notice = nullptr) {
        if (!takeMark(id) || (id == S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM && G::s_ancientCityMeetSecretRoom.state != 1))
            return false;
        unschedule(&Self::step);
        leaveSence();
        if (notice) toast(game_str(notice));
        return true;
    };
    // Plays an opening animation, removes it and only then sets `m_isReady`, just before the layer
    // is built. The encounters with a player or a merchant have no animation, so they set the flag
    // themselves.
    const auto playThen = [this](const char* prefix, int frames, CCPoint at, Callback<> then) {
        play(m_screen, prefix, frames, at, [this, then](CCNode* animation) {
            animation->removeFromParent();
            m_isReady = true;
            then();
        });
    };
    // Comes before the tests for encounters, because the spoils of a fight and the contents of a
    // chest are both read from `G::s_ancientCityGetReward`.
    bookFight();
    // At most one branch runs in a frame. MOVE is tested first, and since it leads back to
    // `awaitStep`, the polling continues.
    if (takeMark(S_2_C_ANCIENT_CITY_MOVE)) {
        move();
    } else if (meets(S_2_C_ANCIENT_CITY_MEET_NPC)) {
        const auto enter = [=, this] {
            playThen("QT075_00", 10, {380, 220}, [this] { createAncientCityLayer(true); });
        };
        // The backdrop grows to 1.3 and shrinks back, which takes one second in all. Then the
        // second animation plays, and only after that do the garrison and its buttons appear.
        m_backdrop->runAction(Do::sequence({Do::scaleTo(0.5f, 1.3f), Do::scaleTo(0.5f, 1), Do::call(enter)}));
    } else if (meets(S_2_C_ANCIENT_CITY_MEET_PLAYER, "dialog.ancientCity.text85")) {
        m_isReady = true;
        meetPlayer();
    } else if (meets(S_2_C_ANCIENT_CITY_MEET_MERCHANT, "dialog.ancientCity.text86")) {
        m_isReady = true;
        // `move` clears `m_isReady`, so the shop's callback checks `isReady()` first and doesn't
        // send a second move while a step is under way.
        add(m_screen, make<AncientShop>(AncientShop::JadeByHand, Callback<>([this] {
                                            if (isReady()) move();
                                        })));
    } else if (meets(S_2_C_ANCIENT_CITY_MEET_GOLD_MERCHANT, "dialog.ancientCity.text86")) {
        AncientCity::meet(this, make<CCAncientCityMeetGoldMerchantDialog>(Callback<>(this, &Self::move)), 53);
    } else if (meets(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, "dialog.ancientCity.text84")) {
        CCReourceManager::spriteChangeFile(m_backdrop, "UI/a/a556.png");
        playThen("1040101_5_tx2_00", 15, {400, 250}, {this, &Self::secretRoomLayer});
    } else if (meets(S_2_C_ANCIENT_CITY_GET_REWARD, "dialog.ancientCity.text83")) {
        playThen("QT071_00", 10, {430, 250}, {this, &Self::chestLayer});
    }
}

// A garrison, before the battle or after a defeat

void CCAncientCityDialog::createAncientCityLayer(bool isEncounter) {
    using Self = CCAncientCityDialog;
    CCSprite* panel = addSprite(m_screen, "UI/a/a552_6.png", {400, 210});
    addTitle(420);
    addInspiring();
    addArmy(panel);
    auto* menu = add(panel, make<MyMenuNotPass>());
    addTextBtn(menu, {0, {"f59.png", "f59_2.png"}, "", {630, 200}}, [] { CCDialogBase1::openTab(Tab::Generals); });
    addTextBtn(menu, {0, {"f58.png", "f58_2.png"}, "", {630, 130}}, [] { CCDialogBase1::openTab(Tab::Smithy); });
    const auto addAction = [&](const char* key, const char* icon, float x, Callback<> action) {
        addSprite(addTextBtn(menu, {0, "c69", key, {x, 35}, White, 18, {20, 0}}, whenReady(std::move(action))), icon,
                  {40, 33}, Middle, 11);
    };
    // Before the battle the player can detour, attack, read the walkthrough or escape with his
    // rewards. After a defeat he can quit or retry in stage 1, while in the later stages he can
    // only search.
    if (isEncounter) {
        addAction("dialog.ancientCity.text66", "UI/a/a552_8_1.png", 105, {this, &Self::detour});
        addAction("dialog.ancientCity.text6", "UI/a/a552_8_2.png", 240, {this, &Self::attack});
        addAction("dialog.ancientCity.text7", "UI/a/a552_8_3.png", 375, {this, &Self::showWalkthrough});
        addAction("dialog.ancientCity.text8", "UI/a/a552_8_4.png", 510, [this] {
            ask([this] { takeRewards(Packet_C2S_AncientCityEscape()); }, 2048)
                ->setStr1(game_str("dialog.ancientCity.text48"));
        });
    } else if (AncientCity::stage() == 1) {
        // The answer to quitting is the QUEST_TIMES message. Only after it does the dialog ask to
        // enter the city again.
        AncientCity::addButton(this, menu, {"c47", 3}, "dialog.crop.apply.text14", 18, {435, 35}, whenReady([this] {
                                   sendAndWait(Packet_C2S_AncientCityQuitScene(), {S_2_C_ANCIENT_CITY_QUEST_TIMES},
                                               {this, &Self::sendAncientCityEnterMsg});
                               }));
        AncientCity::addButton(this, menu, "c69", "dialog.ancientCity.text89", 18, {165, 35},
                               whenReady({this, &Self::retry}));
    } else {
        addAction("dialog.ancientCity.text5", "UI/a/a552_8_1.png", 310, {this, &Self::search});
    }
}
// Returns empty data for an index out of range, so callers test the result instead of the index.
static CCXMLData nthOrNone(const std::vector<CCXMLData>& all, size_t index) {
    return index < all.size() ? all[index] : CCXMLData();
}
// Stages count from 1 and the children from 0, so stage 1 reads index 0. A stage of 0 becomes a
// huge `size_t` and gives empty data.
CCXMLData CCAncientCityDialog::layer() const {
    return nthOrNone(city().children("Layer"), size_t(AncientCity::stage() - 1));
}
// Unlike the stage, `army` is used as an index from 0 without a shift.
CCXMLData CCAncientCityDialog::garrison() const {
    return nthOrNone(layer().children("Troop"), G::s_ancientCityMeetNpc.army);
}
void CCAncientCityDialog::addArmy(CCSprite* panel) {
    // The first colour is for difficulty 2.
    constexpr ccColor3B difficulties[] = {{0, 0, 255}, Green, Yellow, Red, {160, 32, 240}, {255, 102, 0}};
    const CCXMLData army = garrison();
    // Without data for the garrison the panel stays empty. The rest of the layer, such as the
    // buttons, is still built by the caller.
    if (!army) return;
    // Difficulty 4 gives index 2, which is yellow. A difficulty below 2 wraps to a huge index and
    // one above 7 lies past the table, so both are shown in white.
    const auto difficulty = size_t(army.number("difficulty") - 2);
    addLabel(addSprite(panel, "UI/a/a406.png", {310, 290}), army.text("name"), {220, 20},
             difficulty < std::size(difficulties) ? difficulties[difficulty] : White, 20);
    addPicture(addSprite(panel, "UI/a/a113.png", {230, 200}), "Image/" + layer().text("icon"),
               {.size = {76, 76}, .at = {{50, 50}}});
    CCSprite* formation = addPicture(panel, "UI/a/a552_7_" + army.text("formationId") + ".png",
                                     {.size = {122, 122}, .at = {{400, 200}}, .placeholder = ""});
    // The text is a list of pairs, each a place from 1 to 9 and the label for it. The loop needs
    // both halves, so a single value left at the end is ignored.
    const std::vector<std::string> layout = CCDataTools::mySplit(army.text("armys"), ',');
    for (size_t i = 0; i + 1 < layout.size(); i += 2) {
        // Places run from left to right and from top to bottom on a grid of three by three. Place
        // 5 becomes 4, which is column 1 and row 1, so its label stands at {60, 60}. A place
        // outside 1 to 9 puts its label at the origin of the formation.
        const int place = std::atoi(layout[i].c_str()) - 1;
        addLabel(formation, layout[i + 1],
                 place >= 0 && place < 9 ? CCPoint{20 + 40 * float(place % 3), 100 - 40 * float(place / 3)} : CCPoint{},
                 White, 23);
    }
    // The texts for the stages follow each other from number 69, so stage 1 reads text69 and stage
    // 2 reads text70.
    addMultiLineLabel(addSprite(panel, "UI/a/a417.png", {310, 100}),
                      game_str(numberedKey("dialog.ancientCity.text%d", 68 + AncientCity::stage())), {410, 0},
                      {210, 30}, White, AlignLeft, 20);
}
void CCAncientCityDialog::addInspiring() {
    CCSprite* plate = addSprite(m_screen, "UI/a/a355.png", {120, 297}, Middle, 10);
    for (const size_t i : {0, 1}) {
        const CCPoint at{15 + 90 * float(i), middle(plate).y};
        addSpriteFrame(plate, i ? "d392.png" : "d391.png", at);
        addLabel(plate, game_str(i ? "dialog.pvp.text12" : "dialog.pvp.text11") + ":", at + CCPoint{35, 0});
        // The labels are new each time the layer is built, while `m_bonuses` keeps the levels.
        // That is why the number is filled in from there and doesn't start at zero.
        m_bonusLabels[i] = addNumber(plate, at + CCPoint{65, 0});
        m_bonusLabels[i]->setString(to_str(m_bonuses[i]));
    }
    CCMenuItem* button = withIcon(addTextBtn(add(m_screen, make<MyMenuNotPass>(), {}, -1),
                                             {3, {"c62_1.png", "c62_2.png", "c65_3.png"}, "", {75, 250}},
                                             whenReady({this, &CCAncientCityDialog::inspire})),
                                  "d390.png");
    addMultiLineLabel(button, game_str("dialog.pvp.text14"), {32, 0}, {12, button->getContentSize().height - 8}, Straw,
                      AlignLeft, 16, TopLeft);
}
void CCAncientCityDialog::inspire() {
    if (!AncientCity::hasGold(1)) return refuse("cs.battle.text26");
    sendAndWait(Packet_C2S_AncientCityInspire(), {S_2_C_ANCIENT_CITY_INSPIRE}, [this] {
        // `kind` selects the bonus, 0 or 1, and `level` is its new total, not an increase. Only
        // result 1 counts as success.
        const auto [result, kind, level] = G::s_ancientCityInspire;
        if (result != 1) return refuse("cs.battle.text28");
        // `kind` comes from the server, so it is checked before it is used as an index. The level
        // is stored even if there is no label for it, and `addInspiring` shows it the next time.
        if (kind < m_bonuses.size()) {
            m_bonuses[kind] = level;
            if (m_bonusLabels[kind]) m_bonusLabels[kind]->setString(to_str(level));
        }
        toast(game_str("cs.battle.text27"));
    });
}

void CCAncientCityDialog::showWalkthrough() {
    sendAndWait(Packet_C2S_AncientCityLookUpGuide{uint8_t(G::charInfo.country)}, {S_2_C_ANCIENT_CITY_LOOKUP_GUIDE},
                [] { addToScene(make<CCStrategyDialog>(G::charInfo.country), 2048); });
}
void CCAncientCityDialog::attack() {
    // The battle scene goes on top first, and the dialog then prepares what comes after it. With
    // outcome 1 the run moves on. Any other outcome shows the garrison again, this time with the
    // choices after a defeat.
    const auto fought = onThisStep([this] {
        CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
        leaveSence();
        if (G::s_ancientCityBattleRes.outcome == 1) return move();
        createAncientCityLayer(false);
    });
    sendAndWait(Packet_C2S_AncientCityAttack(), AncientCity::battle(),
                [this, fought] { AncientCity::afterBattle(this, fought); });
}
void CCAncientCityDialog::detour() {
    // The price rises by 10 with each detour already made: the first costs 20, and the third, with
    // two counted, costs 40.
    const int cost = 20 + 10 * G::s_enterAncientCityScene.detours;
    if (refusesPrice(cost)) return;
    askOnce(CostNotice::AncientCityDetour, onThisStep([this] {
                // The counter is raised outside the `onThisStep` wrapper and the move inside it.
                // So an answered detour is counted for the next price, while moving on stays tied
                // to the step in which the player paid.
                sendAndWait(Packet_C2S_AncientCityDetour(), {S_2_C_ANCIENT_CITY_DETOUR},
                            [goOn = onThisStep({this, &CCAncientCityDialog::move})] {
                                // Count the detour here. The server sends the number again only with the next stage.
                                ++G::s_enterAncientCityScene.detours;
                                goOn();
                            });
            }),
            {.z = 1024})
        ->setStr(game_str("dialog.ancientCity.text49", cost));
}
// The server answers a retry with the same messages as a step.
void CCAncientCityDialog::retry() {
    // The prices are 5, 10, 15 and then 20 for each further retry.
    const int cost = std::min(5 * (m_retries + 1), 20);
    if (refusesPrice(cost)) return;
    askOnce(CostNotice::AncientCityRetry, onThisStep([this] {
                // Sends the same packet as `attack` but waits for the messages of an encounter,
                // not for a battle. The retry is counted only when an answer comes, so a request
                // without one doesn't raise the price.
                sendAndWait(Packet_C2S_AncientCityAttack(), AncientCity::meetings(), onThisStep([this] {
                                ++m_retries;
                                awaitStep();
                            }));
            }),
            {.z = 1024})
        ->setStr(game_str("dialog.ancientCity.text90", cost));
}
void CCAncientCityDialog::search() {
    constexpr int cost = 20;
    // If there is no data for the garrison, the search goes on only when the cost notice for it is
    // set.
    if (refusesPrice(cost) || (!G::isHasCostNotice[CostNotice::AncientCitySearch] && !garrison())) return;
    askOnce(CostNotice::AncientCitySearch,
            [this] {
                // The gains are read from the MEET_TREASURE rewards. Afterwards the dialog sends
                // the enter message and doesn't move on in the run.
                sendAndWait(Packet_C2S_AncientCityFindReward(), {S_2_C_ANCIENT_CITY_FIND_REWARD}, [this] {
                    AncientCity::tellGains(G::s_ancientCityMeetTreasure.rewards);
                    sendAncientCityEnterMsg();
                });
            },
            {.z = 1024})
        ->setStr1(game_str("dialog.ancientCity.text61", cost, city().text("name")));
}

// Encounters with other players

void CCAncientCityDialog::meetPlayer() {
    auto* board = add(m_screen, make<CCNode>());
    // `board` holds everything that belongs to this encounter, and the challenge gets it to work
    // on.
    const auto challenge = [this, board] {
        AncientCity::challenge(this, board, onThisStep({this, &CCAncientCityDialog::playerFought}));
    };
    const auto refuse = [this] {
        // A refusal is also sent as a challenge packet, with the value 0, and the run goes on
        // without waiting for an answer.
        send(Packet_C2S_AncientCityChallenge{0});
        move();
    };
    add(board, AncientCity::makeChallenger(this, m_cityId, whenReady(challenge), whenReady(refuse)), {400, 240});
}
// Books what has arrived by now. Anything later is picked up by `step`, which calls `bookFight` in
// each frame.
void CCAncientCityDialog::playerFought() {
    bookFight();
    move();
}
// Updates the rewards after a fight with another player. The server may send the gain or loss when the run has already
// gone on.
void CCAncientCityDialog::bookFight() {
    const auto held = [this](uint16_t id) { return std::ranges::find(m_runRewards, id, &AncientCityReward::id); };
    if (AncientCity::takeJadeLoss()) {
        AncientCity::tellLoss();
        // A loss is always a single piece. With 3 held, 2 remain, and with 1 held the count
        // reaches 0 and the entry is erased, so the list shows no empty rewards. If the reward
        // isn't held, nothing is decremented.
        if (const auto lost = held(G::s_getLoseJade.rewardId); lost != m_runRewards.end() && --lost->count == 0)
            m_runRewards.erase(lost);
    }
    if (AncientCity::takeSpoils())
        for (const AncientCityReward& spoil : G::s_ancientCityGetReward.rewards) {
            // A reward that is new to the run starts at 0, so the addition below works for both
            // cases: 0 + 3 for a new one, 2 + 3 for one already held.
            if (held(spoil.id) == m_runRewards.end()) m_runRewards.push_back({spoil.id, 0, 0});
            // Looks the entry up again, because `push_back` can move the elements and make an
            // earlier iterator invalid.
            held(spoil.id)->count += spoil.count;
            AncientCity::tellGain(spoil.id, spoil.count);
        }
}
