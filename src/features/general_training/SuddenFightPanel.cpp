/*
 * Lets the player pay merit or gold to give a general in land training the experience he lacks for
 * his next level. OnClick() remembers the held button and calls flight(), which checks the
 * conditions and sends the request. The answer arrives in waitRes(), which calls flight() again
 * while the button is held, so levels follow one another until a check refuses. A general who has
 * reached his reincarnation level leads to a question first.
 */
#include "features/general_training/SuddenFightPanel.h"

#include <algorithm>

#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/character.h"
#include "net/messages/general_training.h"
#include "net/messages/soldiers.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"
#include "state/ownGeneral.h"
#include "ui/CCOKDialog.h"
#include "ui/FadingText.h"
#include "ui/keepText.h"

using namespace Protocol;

static const Until forgetWhoWasAsked(AnotherRole, SuddenFightPanel::s_curGeneralInfo);

static int32_t missingExp(const SGeneralInfo& general) {
    return CCDataUitls::getGeneralLvlUpExp(general.level) - general.exp;
}
// Rounds down: 1199 missing experience costs 9 merit, and less than 120 costs none.
static int32_t meritFor(int32_t exp) { return exp / 120; }
// Each time that the player pays with gold, the price rises by one. The maximum is ten gold, and less during a
// discount.
static int64_t goldForFlight() {
    constexpr int most = 10;
    // After 3 purchases the price is 4. After 12 the sum would be 13, so the maximum applies.
    return std::min(int64_t(G::allGeneralInfo.goldFlightCount) + 1,
                    G::s_getDiscountedValue(Discount::TrainingLeap, most));
}

SuddenFightPanel::SuddenFightPanel(CCGeneralsPanel* column) : m_column(column) {
    const CCSprite* back = addSprite(this, "UI/a/a225.png", {}, BottomLeft);
    addLabel(this, game_str("train.tufei.titlelabel"), {middle(back).x, back->getContentSize().height - 12}, Straw, 14);
    const auto addRow = [this](const char* key, float y, std::function<std::string()> value) {
        addSprite(this, "UI/a/a223.png", {125, y});
        addLabel(this, game_str(key), {60, y}, Cream, 14);
        keepText(addNumber(this, {160, y}, Middle, Leaf), std::move(value));
    };
    addRow("train.tufei.zgowned", 128, [] { return to_str(G::charInfo.merit); });
    // The value is a function that looks up the selected general itself, so it follows the
    // selection. Without a general, this row and the next show what the level of the drill ground
    // yields.
    addRow("train.tufei.zgcost", 83, [column] {
        const auto* general = ownGeneral(column->getSelected());
        return to_str(general ? meritFor(missingExp(*general))
                              : CCDataUitls::StrideNeedExploit(G::buildingLevel(Building::DrillGround)));
    });
    addRow("train.tufei.tufeiexp", 38, [column] {
        const auto* general = ownGeneral(column->getSelected());
        return to_str(general ? missingExp(*general)
                              : CCDataUitls::StrideGainExperience(G::buildingLevel(Building::DrillGround)));
    });
    m_menu = add(this, make<MyTouchEventMenu>(), {}, 10000);
    addTextBtn(m_menu, {ForMerit, "c47", "train.tufei.labeltufei", {375, 120}});
    addTextBtn(m_menu, {ForGold, "c48", "train.tufei.labelgoldtufei", {375, 50}});
}

void SuddenFightPanel::OnClick(int tag) {
    // Ignore taps until the server has answered. Otherwise the player could pay twice, with merit and with gold.
    const bool isAnswered = !isAsking(S_2_C_SUDDLEN_RES, S_2_CREINCARNATION_RES);
    // A call without a begun touch sets this to 0, which keeps waitRes() from starting another
    // round. So does a tap that comes before the answer.
    m_held = m_menu->getIsTouchBegin() && isAnswered ? tag : 0;
    if (m_held) flight(tag);
}
void SuddenFightPanel::flight(int payment) {
    const auto refuse = [](const char* key) { showFadingText(game_str(key), Red); };
    auto* general = ownGeneral(m_column->getSelected());
    if (!general) return;
    if (!trainingOf(*general, LandTraining).timeLeft.left()) return refuse("error.train.error4");
    // Comes before the check of the main building, so a general at that limit can still be offered
    // a reincarnation. Once the question has been asked, s_curGeneralInfo isn't 0, and the next
    // call passes on to the checks below.
    if (s_curGeneralInfo == 0 && general->level >= general->reincarnationLevel) return showRestructionDlg(*general);
    if (general->level >= G::mainLevel()) return refuse("error.train.error1");
    if (payment == ForMerit) {
        if (G::charInfo.merit < uint32_t(meritFor(missingExp(*general)))) return refuse("error.train.error5");
        return send(general->generalId, payment);
    }
    if (int64_t(G::charInfo.gold) < goldForFlight()) return refuse("error.train.error3");
    askOnce(CostNotice::SuddenFlight,
            [this, id = general->generalId] {
                // Read again on confirmation, and before the count changes. Otherwise the toast
                // would name the price of the next purchase: with a count of 3 the player pays 4,
                // and the count becomes 4.
                const int64_t price = goldForFlight();
                // Until the price reaches its maximum, it equals the number of purchases.
                G::allGeneralInfo.goldFlightCount = uint32_t(price);
                send(id, ForGold);
                toast(game_str("error.tufei.jb1") + to_str(price) + game_str("error.tufei.jb2"));
            })
        ->setStr(game_str("dialog.force.suddenfly.riben", goldForFlight()))
        ->whilePriced(goldForFlight, [this] { flight(ForGold); });
}
void SuddenFightPanel::send(uint32_t generalId, int payment) {
    request(Packet_C2S_SuddenFlight{generalId, LandTraining, payment == ForGold}, {S_2_C_SUDDLEN_RES},
            &SuddenFightPanel::waitRes, Quietly);
}
void SuddenFightPanel::waitRes() {
    // Refreshes the column before the next round. flight() then repeats all its checks with the
    // general selected at that moment.
    m_column->updateGeneralInfo();
    if (m_held) flight(m_held);
}

void SuddenFightPanel::showRestructionDlg(const SGeneralInfo& general) {
    // Set before the player answers. If he declines, the id stays, and further taps raise the
    // level without asking again.
    s_curGeneralInfo = general.generalId;
    // Copies the id, because the selection may change while the question is open.
    const auto reincarnate = [this, id = general.generalId] {
        s_curGeneralInfo = 0;
        request(
            Packet_C2S_Reincarnation{id, Packet_C2S_Reincarnation::FromLevelOne}, {S_2_CREINCARNATION_RES},
            [this] { m_column->updateGeneralInfo(); }, Quietly);
    };
    ask(Callback<>(reincarnate))->setStr1(game_str("train.auto.train.text6", general.name.str()));
}
