/*
 * Turns the state kept in `ChallengeCup` and `G::allGeneralInfo` into nodes on the screen. The
 * list of fights is a snapshot: its layer copies the fights when it is made, and the dialog
 * replaces the whole layer instead of editing rows. A tapped row leads to `replay`, which chooses
 * the report first and then opens the scene that fits the cup. The panel with the general sends a
 * choice to the server and redraws itself from the stored state once the reply has come.
 */
#include "features/challenge_cup/CupDialogs.h"

#include "config/lookups/entries.h"
#include "config/numberedKey.h"
#include "features/arena/CCAthleticsChooseDialog.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/challenge_cup/CupViews.h"
#include "net/messages/generals.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/chooseReport.h"
#include "state/EffectType.h"
#include "state/generals.h"
#include "state/ownGeneral.h"
#include "ui/Captions.h"
#include "ui/eachChange.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;

static const Opens<CCChallengeBattleDialog> NAMELESS;
static const Opens<CCChallengeIntroDialog> NAMELESS;

// The tag of a row is its index in `m_fights`, so the vector must keep its order and size as long
// as the rows exist. Fights are collected round by round, which puts the earliest round at the
// top.
class CCChallengeBattleReportLayer : public CupScrollView {
public:
    explicit CCChallengeBattleReportLayer(int cupType) : CupScrollView(80), m_cupType(cupType) {
        for (int round = 0; round <= ChallengeCup::Final; ++round)
            for (const ChallengeBattleInfo& fight : ChallengeCup::of(cupType)->fightsOf(round))
                m_fights.push_back(fight);
        CCMenu* menu = add(this, make<MyMenu>());
        const int count = int(m_fights.size());
        for (int k = 0; k < count; ++k) {
            const char* plate = k % 2 ? "d701.png" : "d700.png";
            // Rows hang from their top left corner and are 55 apart, counted from the bottom of
            // the content. With 3 fights and a `scaleY` of 1 they start at 165, 110 and 55, so the
            // last one ends at 0.
            CCMenuItem* row =
                addTextBtn(menu, {k, {plate, plate}, "", {130, 55 * float(count - k) - 100 * (G::scaleY - 1)}});
            row->setAnchorPoint(TopLeft);
            getBattleInfo(m_fights[size_t(k)], row);
        }
        setHeight(55 * float(count));
        // The minimum offset shows the top of the list, so the first round is in view at the
        // start.
        setContentOffset(minOffset());
    }

private:
    // Adds the texts about a fight to its row.
    void getBattleInfo(const ChallengeBattleInfo& fight, CCNode* row) {
        // An empty loser name means that the winner had no opponent. The sentence then uses
        // another phrase and leaves out the second name.
        const std::string loser = fight.loserName.str();
        Pieces pieces{
            {fight.winnerName.str(), Leaf},
            {game_str(loser.empty() ? "dialog.challenge.battle.text2" : "dialog.challenge.battle.text9"), Straw}};
        if (!loser.empty()) pieces.emplace_back(loser, Leaf);
        // The texts for the rounds start at number 3, so round 0 reads text3 and round 2 reads
        // text5.
        pieces.emplace_back("," + game_str(numberedKey("dialog.challenge.battle.text%d", fight.round + 3)), Cream);
        addRow(row, pieces, {30, middle(row).y}, 18, 0);
        addLabel(row, game_str("dialog.challenge.battle.text10"), {480, middle(row).y}, Cream, 18);
    }
    void OnClick(int row) override {
        const ChallengeBattleInfo& fight = m_fights[size_t(row)];
        // Ignores taps that land outside the visible part of the list, and rows without an
        // opponent, which have no battle to show.
        if (isTouchInView() && !fight.loserName.str().empty())
            CCChallengeBattleDialog::replay(m_cupType, fight.reportId);
    }

    const int m_cupType;
    ChallengeCup::Fights m_fights;
};

CCChallengeBattleDialog::CCChallengeBattleDialog(int cupType) : m_cupType(cupType) {
    addSprite(this, "UI/a/a151.png", {400, 240});
    addSprite(this, "UI/a/a368.png", {400, 230});
    addLabel(this, game_str("dialog.challenge.battle.text1"), {400, 418}, Cream, 18);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10000), {0, "c52", "", {719, 400}},
               [this] { menuCloseCallback(); });
    showFights();
    // The watched value is just the total number of fights over all rounds. A change inside a
    // fight that leaves this total alone doesn't count as a change.
    const auto countFights = [cupType] {
        size_t count = 0;
        for (int round = 0; round <= ChallengeCup::Final; ++round)
            count += ChallengeCup::of(cupType)->fightsOf(round).size();
        return count;
    };
    eachChange(this, countFights, [this] { showFights(); });
}

// Lists the fights. Keeps the scroll position relative to the top, because later fights are added at the bottom.
void CCChallengeBattleDialog::showFights() {
    // Must be measured before the old list is discarded. With 10 fights at scale 1 the content is
    // 550 high and the minimum offset is -250, so an offset of -195 means 55 below the top. With
    // 12 fights the minimum is -360 and the new offset becomes -305. On the first call there is no
    // list, and 0 selects the top.
    const float scrolled = m_fights ? m_fights->getContentOffset().y - m_fights->minOffset().y : 0;
    discard(m_fights);
    addChild(m_fights = make<CCChallengeBattleReportLayer>(m_cupType), 1);
    m_fights->setContentOffset({0, m_fights->minOffset().y + scrolled});
}

void CCChallengeBattleDialog::replay(int cupType, uint64_t reportId) {
    // Neither scene below is given the report's id, so the report has to be chosen before one of
    // them opens.
    chooseReport(reportId);
    if (cupType == 0)
        CChallengeBattleSence::openChallengeBattleLayer();
    else
        CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}

CCChallengeIntroDialog::CCChallengeIntroDialog() {
    addSprite(this, "UI/a/a366.png", {400, 240});
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10000), {0, "c52", "", {769, 449}},
               [this] { menuCloseCallback(); });
    addSpriteFrame(this, "d610.png", {150, 420});
    addSpriteFrame(this, "d610.png", {150, 140});
    addSpriteFrame(this, "d699.png", {400, 260})->setScaleX(1.2f);
    static constexpr Caption captions[] = {{"dialog.challenge.intro.text1", {200, 420}, Straw, AlignCentre, 18},
                                           {"dialog.challenge.intro.text2", {380, 395}, Cream, AlignCentre, 18},
                                           {"dialog.challenge.intro.text3", {255, 375}, Cream, AlignCentre, 18},
                                           {"dialog.challenge.intro.text4", {200, 140}, Straw, AlignCentre, 18},
                                           {"dialog.challenge.intro.text6", {398, 78}, Cream, AlignCentre, 18},
                                           {"dialog.challenge.intro.text7", {128, 53}, Cream, AlignLeft, 18},
                                           {"dialog.challenge.intro.text8", {128, 33}, Cream, AlignLeft, 18}};
    addCaptions(this, captions);
    addMultiLineLabel(this, game_str("dialog.challenge.intro.text5"), {480, 40}, {403, 104}, Cream, AlignLeft, 18);
    CCNode* table = add(this, make<CCNode>(), {170, 159});
    // Fills the table column by column, 8 cells in each of 6 columns. Cell 10, for example, is in
    // column 1 and row 2: it shows text70 at x 110 and y 138.
    for (int cell = 0; cell < 48; ++cell) {
        const std::string key = numberedKey("dialog.challenge.intro.text%d", 60 + cell);
        addLabel(table, game_str(key), {30 + 80 * float(cell / 8), 188 - 25 * float(cell % 8)}, colorOfText(key), 18);
    }
}

CCSoloGeneral::CCSoloGeneral() {
    CCSprite* frame = addSprite(this, "UI/a/a649.png", {});
    addLabel(frame, game_str("dialog.challenge.text48"), {middle(frame).x, frame->getContentSize().height + 5}, Gold);
    m_valueLabel = addLabel(frame, "", {middle(frame).x, 0}, Sand);
    addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c232", "dialog.challenge.text50", {0, -90}, White}, [this] {
        // The dialog for choosing belongs to the scene, not to this panel, and may outlive it. The
        // weak pointer turns a late choice into a no-op instead of a call on a deleted panel.
        const auto chosen = [panel = Weak<CCSoloGeneral>(this)](int generalId, int) {
            if (panel) panel->chooseSoloGeneral(generalId);
        };
        addToScene(make<CCAthleticsChooseDialog>(CCAthleticsChooseDialog::Once, chosen), 111);
    });
    // Has to come after `m_valueLabel` is created, because the method writes to that label, which
    // has no initial value.
    setSoloGeneral();
}

void CCSoloGeneral::chooseSoloGeneral(int generalId) {
    // The panel doesn't change until the server answers. `setSoloGeneral` then reads the stored
    // main general, not the id requested here.
    request(Packet_C2S_SetMainGeneral{uint32_t(generalId)}, {S_2_C_SET_MAIN_GENERAL}, &CCSoloGeneral::setSoloGeneral,
            Quietly);
}

// Rebuilds the panel from the stored state, so it can be called repeatedly. Without a main general
// there is no portrait and the value is 0; if only the configuration row is missing, the value is
// still computed.
void CCSoloGeneral::setSoloGeneral() {
    discard(m_portrait);
    int64_t value = 0;
    if (auto* general = ownGeneral(G::allGeneralInfo.mainGeneralId)) {
        if (const CCXMLData row = CCDataTools::getGeneralInfo(int(general->generalId)))
            m_portrait = add(this, makeIcon(row));
        value = int64_t(CCDataTools::getGeneralEquipAddition(EffectType::DuelStrength) + general->strength +
                        general->addStrength + G::rankPowerAtriInfo.horseEffect28);
    }
    m_valueLabel->setString(game_str("dialog.challenge.text49", value));
}
