/*
 * Plays a run through one city by polling for the server's answers. Once the player agrees to the
 * price, `start` gets the run accepted and `enterStage` opens stage 1. From then on `move` sends a
 * move and schedules `step`, which takes the mark of the answer that has arrived and picks the
 * reaction. Encounters stop this polling, and leaving them resumes it through `move` or
 * `enterStage`. A chest completes a stage; the last chest, or a secret room left without a repair,
 * ends the run. The dialog then stays open until `m_choice` or the close button calls `end`.
 */
#include "features/ancient_city/CCAncientCityAutoBattleDialog.h"

#include "config/lookups/campaigns.h"
#include "features/ancient_city/AncientCity.h"
#include "features/ancient_city/AncientShop.h"
#include "features/ancient_city/RewardChoice.h"
#include "net/Mark.h"
#include "state/ancient_city.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

class CCAncientCityRewardList : public CCDialogViewUiExt {
public:
    explicit CCAncientCityRewardList(std::vector<std::pair<int, std::string>> found) : m_found(std::move(found)) {
        setInitInfo(true, {}, {0, 70}, {421, 300});
    }
    // Rows are 75 apart. Up to four rows report a height of 0, because 4 * 75 = 300 is just the
    // height given to `setInitInfo`; five rows report 375.
    CCSize OnInit() override {
        int row = 0;
        for (const auto& [stage, rewards] : m_found) {
            CCSprite* plate = addSprite(m_content, "UI/a/a615.png", {160, float((row < 5 ? -60 : -65) - 75 * row)});
            addMultiLineLabel(plate, game_str("dialog.ancientCity.text101", stage), {100, 20}, {75, 45},
                              AncientCity::Citron, AlignLeft, 18);
            addMultiLineLabel(plate, rewards, {400, 20}, {213, 15}, AncientCity::Citron, AlignLeft, 18);
            ++row;
        }
        return {0, row > 4 ? 75 * float(row) : 0};
    }

private:
    const std::vector<std::pair<int, std::string>> m_found;
};

// Shows the gain or loss of a fight with another player. The server may send it when the run has already gone on.
static void tellFight() {
    if (takeMark(S_2_C_ANCIENT_CITY_GET_LOSE_JADE)) AncientCity::tellLoss();
    if (AncientCity::takeSpoils()) AncientCity::tellGains(G::s_ancientCityGetReward.rewards);
}

class CCAncientCityMeetPlayerDialog : public Dialog {
public:
    CCAncientCityMeetPlayerDialog(int cityId, Callback<> left) {
        // `left` runs first, because closing may destroy this dialog together with the callbacks
        // it holds.
        const auto goOn = [=, this] {
            left();
            menuCloseCallback();
        };
        const auto challenge = [=, this] { AncientCity::challenge(this, this, goOn); };
        const auto refuse = [=] {
            send(Packet_C2S_AncientCityChallenge{0});
            goOn();
        };
        add(this, AncientCity::makeChallenger(this, cityId, challenge, refuse), {400, 240});
    }
};

class CCAncientCityMeetSecretRoomDialog : public Dialog {
public:
    // Calls `left` when the player leaves the room, with true if he has repaired its door.
    explicit CCAncientCityMeetSecretRoomDialog(Callback<bool> left) {
        using AncientCity::RepairCost;
        const auto leave = [=, this](bool isRepaired) {
            left(isRepaired);
            menuCloseCallback();
        };
        // Leaves the room only when the answer has arrived, so the run doesn't enter the next
        // stage before the server has handled the repair.
        const auto repair = [=, this] {
            request(Packet_C2S_AncientCityRepairSecretRoom(), {S_2_C_ANCIENT_CITY_REPAIR_SECERT_ROOM},
                    [=] { leave(true); });
        };
        const auto offer = [=, this] {
            AncientCity::askToPay(this, CostNotice::SecretRoom, RepairCost, "rider.label.goldNotEnough", repair)
                ->setStr(game_str("dialog.ancientCity.text62", RepairCost));
        };
        add(this, AncientCity::makeSecretRoom(this, offer, [=] { leave(false); }), {400, 240});
    }
};

static const Opens<CCAncientCityAutoBattleDialog> NAMELESS{
    [] { addToScene(make<CCAncientCityAutoBattleDialog>(1, nullptr), 51); }};

CCAncientCityAutoBattleDialog::CCAncientCityAutoBattleDialog(int cityId, Callback<> ended)
    : m_cityId(cityId), m_ended(std::move(ended)) {
    using Self = CCAncientCityAutoBattleDialog;
    addSprite(this, "UI/a/a555.png", {400, 240});
    m_leftPanel = addSprite(this, "UI/a/a552_10.png", {210, 220});
    m_choice = add(this, make<RewardChoice>(RewardChoice::Places{{580, 220}, {585, 165}, {705, 165}, {580, 90}},
                                            Callback<>(this, &Self::end)));
    // The rate stays hidden during the run; `autoBattleEnd` shows it.
    m_choice->setRewardRateVisiable(false);
    addPlate(this, "UI/a/a552_5.png", {400, 430},
             game_str("dialog.ancientCity.text96", CCDataTools::getAncientCityInfoByCityId(cityId).text("name")), White,
             20);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    addTextBtn(menu, {0, "c52", "", {725, 425}}, {this, &Self::close});
    m_start = AncientCity::addButton(this, menu, "c281", "dialog.ancientCity.text97", 15, {580, 240}, [this] {
        askOnce(CostNotice::AncientCityRun, {this, &Self::start}, {.z = 60, .checkBox = "wifeandson.nonoitce222"})
            ->costNotice1("dialog.ancientCity.text100", 5, 1);
    });
}

void CCAncientCityAutoBattleDialog::start() {
    if (m_isSweeping) return;  // a late reply has started the run while the player was asked again
    if (!AncientCity::hasGold(5)) return refuse("rider.label.goldNotEnough");
    // Hidden before the request goes out, so that a second tap can't order another run. `close`
    // also reads this visibility to tell whether a run may be going on.
    show(m_start, false);
    request(
        Packet_C2S_AncientCitySweep{uint32_t(m_cityId)}, {S_2_C_ANCIENT_CITY_SWEEP},
        [this] {
            // Only the first answer starts the run. A repeated one would otherwise throw the
            // player back to stage 1.
            if (std::exchange(m_isSweeping, true)) return;
            // The button may be visible again by now, if the wait below ended before this answer
            // came.
            show(m_start, false);
            enterStage(1);
        },
        Quietly);
    // If the server hasn't accepted the run, show the button again so that the player can retry.
    when([this] { return !isAsking(S_2_C_ANCIENT_CITY_SWEEP); }, [this] { show(m_start, !m_isSweeping); }, Quietly);
}
// Polling stops first, so that `step` doesn't react to marks of the old stage while the entry is
// pending. The answer calls `move`, which schedules `step` again.
void CCAncientCityAutoBattleDialog::enterStage(int stage) {
    stop();
    request(Packet_C2S_EnterAncientCityScene{uint16_t(m_cityId), uint8_t(stage), 0}, {S_2_C_ANCIENT_CITY_ENTER_SCENE},
            &CCAncientCityAutoBattleDialog::move, Quietly);
}
void CCAncientCityAutoBattleDialog::move() {
    tellFight();
    AncientCity::sendMove();
    schedule(&CCAncientCityAutoBattleDialog::step);
}
void CCAncientCityAutoBattleDialog::stop() { unschedule(&CCAncientCityAutoBattleDialog::step); }
// Handles at most one answer per call. An answer that isn't here yet leaves the marks as they are,
// and the next call looks again.
void CCAncientCityAutoBattleDialog::step(float) {
    using AncientCity::sendMove;
    // Stops the run until the player has left the encounter.
    const auto meet = [this](Dialog* encounter, int z) {
        // Without this, `step` would go on taking marks behind the open dialog. The encounter's
        // `goOn` callback schedules it again through `move`.
        stop();
        AncientCity::meet(this, encounter, z);
    };
    const Callback<> goOn(this, &CCAncientCityAutoBattleDialog::move);
    tellFight();
    if (takeMark(S_2_C_ANCIENT_CITY_MOVE))
        sendMove();
    else if (takeMark(S_2_C_ANCIENT_CITY_MEET_NPC))
        request(
            Packet_C2S_AncientCityDetour(), {S_2_C_ANCIENT_CITY_DETOUR}, [] { sendMove(); }, Quietly);
    else if (G::s2c_msg[S_2_C_ANCIENT_CITY_MEET_TREASURE] && takeMark(S_2_C_ANCIENT_CITY_GET_REWARD))
        treasureFound();
    else if (takeMark(S_2_C_ANCIENT_CITY_MEET_MERCHANT))
        meet(make<CCAncientCityMeetMerchantDialog>(goOn), 53);
    else if (takeMark(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM))
        G::s_ancientCityMeetSecretRoom.state == 1 ? meetSecretRoom() : autoBattleEnd();
    else if (takeMark(S_2_C_ANCIENT_CITY_MEET_GOLD_MERCHANT))
        meet(make<CCAncientCityMeetGoldMerchantDialog>(goOn), 51);
    else if (takeMark(S_2_C_ANCIENT_CITY_MEET_PLAYER))
        meet(make<CCAncientCityMeetPlayerDialog>(m_cityId, goOn), 53);
}
void CCAncientCityAutoBattleDialog::treasureFound() {
    // `step` has only looked at this mark. If it stayed set, the next reward message would pass
    // for another chest.
    takeMark(S_2_C_ANCIENT_CITY_MEET_TREASURE);
    // The reference stays valid because nothing is added to `m_found` while the text is built. Two
    // rewards give " A*3 B*1", with a space before each name.
    std::string& rewards = m_found.emplace_back(AncientCity::stage(), "").second;
    for (const AncientCityReward& reward : G::s_ancientCityGetReward.rewards)
        rewards += " " + AncientCity::nameOf(reward.id) + "*" + to_str(reward.count);
    // The list keeps its own constant copy of the finds, so a new chest needs a new list.
    discard(m_list);
    m_list = make<CCAncientCityRewardList>(m_found);
    m_list->InitUi();
    m_leftPanel->addChild(m_list, 1);
    m_choice->updateRightPanelInfo(1);
    // `enterStage` has to come last, since `stage()` must still name the stage of this chest when
    // the text above is built.
    AncientCity::stage() >= AncientCity::LastStage ? autoBattleEnd() : enterStage(AncientCity::stage() + 1);
}
void CCAncientCityAutoBattleDialog::meetSecretRoom() {
    // The weak pointer turns the callback into a no-op if the run's dialog is gone by the time the
    // player leaves the room. Unlike other encounters, the room leads to the next stage or to the
    // end, not back to `move`.
    const auto left = [run = Weak<CCAncientCityAutoBattleDialog>(this)](bool isRepaired) {
        if (run) isRepaired ? run->enterStage(AncientCity::stage() + 1) : run->autoBattleEnd();
    };
    stop();
    AncientCity::meet(this, make<CCAncientCityMeetSecretRoomDialog>(left), 53);
}
void CCAncientCityAutoBattleDialog::autoBattleEnd() {
    stop();
    m_choice->setRewardRateVisiable(true);
}

void CCAncientCityAutoBattleDialog::close() {
    // A visible start button means that no run is accepted or being requested, so there is nothing
    // to quit and `m_ended` isn't called. After the run has ended the button is still hidden, and
    // the question appears.
    if (m_start->isVisible()) return menuCloseCallback();
    ask(
        [this] {
            send(Packet_C2S_AncientCityQuitScene());
            end();
        },
        2048)
        ->setStr1(game_str("dialog.ancientCity.text65"));
}
void CCAncientCityAutoBattleDialog::end() {
    // Called before closing, which may destroy this dialog and `m_ended` with it.
    m_ended();
    menuCloseCallback();
}
