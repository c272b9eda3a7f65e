/*
 * Lists the rounds of the red envelope event, with the start, the reward, the envelopes left and
 * what the player got. The position of a round in `G::s_redPacketsConfigInfo` serves as its number
 * in the lookups, as the button's tag and as the argument of `OnClick`. A press opens the envelope
 * of that round and closes the list, unless the round has yet to begin. The dialog also closes
 * when the event is over.
 */
#include "config/numberedKey.h"
#include "features/red_envelopes/RedEnvelope.h"
#include "state/activities.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/rewards.h"
#include "ui/CCDialogViewUiExt.h"

static const Opens<CCRedEnvelopeListDialog> NAMELESS{[] { CCRedEnvelopeListDialog::addDialogToScene(); }};
static constexpr ccColor3B ListPale{248, 244, 144}, ListYellow{248, 254, 0};

class CCRedEnvelopeView : public CCDialogViewUiExt {
    CCSize OnInit() override {
        CCMenu* menu = add(m_content, make<MyMenu>(), {}, 8);
        int round = 0;
        for (const auto& entry : G::s_redPacketsConfigInfo) addRound(menu, round++, entry.first);
        return {0, 75 * float(round)};
    }
    void addRound(CCMenu* menu, int round, int64_t begins) {
        // The values are the reward type, the amount, the number of envelopes and, at the end, the
        // seconds until the round begins.
        const std::vector<int> pot = CCDataTools::getRedEnvelopeConfigByIndex(round);
        const std::string name = CCDataTools::getRewardInfoName(pot[0]);
        const int64_t left = int64_t(pot[2]) - CCDataTools::getRedEnvelopeInfoNumByIndex(round);
        const int got = CCDataTools::getRedEnvelopeRewardInfoByIndex(round);
        // Rows go downwards from 0: for round 2, `y` is -150, the picture is at -230 and the
        // button at -195.
        const float y = -75 * float(round);
        CCSprite* row = addSprite(m_content, "UI/a/a764.png", {40, y - 80}, BottomLeft);
        const auto write = [&](const std::string& text, float x, ccColor3B color, CCTextAlignment side = AlignLeft) {
            addLabel(row, text, {x, 29}, color, side, 18)->setAnchorPoint(BottomLeft);
        };
        const tm date = CCDataUitls::localDate(begins);
        // The hour and the minute are formatted one at a time because each call takes one number:
        // 9:05 becomes "09:" and "05".
        write(numberedKey("%02d:", date.tm_hour) + numberedKey("%02d", date.tm_min), -310, {8, 254, 5}, AlignCentre);
        write(name, 200, ListPale);
        write(CCDataTools::counted(pot[1], name), 300, ListYellow);
        write(game_str("redEnvelopeList:text10", left, pot[2]), 460, left > 0 ? ccColor3B{8, 242, 5} : ListPale);
        write(got > 0 ? to_str(got) : "", 580, ListYellow);
        CCMenuItem* button = addTextBtn(menu, {round, {"d983.png", "d983.png"}, "", {175, y - 45}});
        // The button stays usable if the player got nothing and either envelopes are left or
        // `rounds` has no entry for this round yet. With three entries, round 3 stays usable
        // whatever `left` is. Otherwise the button is disabled, and its picture tells whether the
        // player got something.
        if (got == 0 && (left > 0 || round >= std::ssize(G::s_redPacketsInfo.rounds))) return;
        addSpriteFrame(button, got ? "d985.png" : "d984.png", middle(button));
        button->setEnabled(false);
    }
    void OnClick(int round) override {
        const std::vector<int> pot = CCDataTools::getRedEnvelopeConfigByIndex(round);
        // A positive last value means that the round is still to come. The test for an empty
        // vector must come first, since `back` needs an element.
        if (!pot.empty() && pot.back() > 0) return refuse("redEnvelopeList:text14");
        addToScene(make<RedEnvelopeLayer>(round), 52);
        // The envelope is added to the scene, not to this dialog, so it stays when the list
        // closes.
        CCRedEnvelopeListDialog::pThis->Close();
    }
};

void CCRedEnvelopeListDialog::OnInit() {
    CCSprite* back = addSprite(this, "UI/a/a766.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    addPlate(this, "UI/a/a626.png", {400, height}, game_str("redEnvelope.title"), {248, 254, 144}, 18, {0, 5});
    int column = 0;
    for (const float x : {65.f, 160.f, 240.f, 350.f, 500.f, 620.f})
        addLabel(back, game_str(numberedKey("redEnvelopeList:text%02d", ++column)), {x, 384}, ListPale, 18);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 50), {1, {"c52_1.png", "c52_1.png"}, "", {width, height}});
    AddCmdIdObserver({S_2_C_RED_PACKETS_REWARD_INFO, S_2_C_RED_PACKETS_INFO});
    schedule(&CCRedEnvelopeListDialog::closeRedEnvelope, 1);
}
void CCRedEnvelopeListDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back({make<CCRedEnvelopeView>(), {60, 35}, {685, 350}});
}
void CCRedEnvelopeListDialog::closeRedEnvelope(float) {
    if (RedEnvelope::isOver()) Close();
}
