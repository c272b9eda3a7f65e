/*
 * Makes one button for each campaign number it is given; a tap enters the campaign that the button
 * carries as its tag, in the mode stored by the constructor.
 */
#include "scenes/campaign/CCNextCampaginDialog.h"

#include "scenes/campaign/CampaginDialog.h"
#include "scenes/CCGameCampainSence.h"

static const Opens<CCNextCampaginDialog> NAMELESS{[] {
    addToScene(make<CCNextCampaginDialog>(std::vector{2, 3}, CCGameCampainSence::Normal));
}};

CCNextCampaginDialog::CCNextCampaginDialog(const std::vector<int>& campaigns, int mode) : m_mode(mode) {
    addSprite(this, "UI/a/a317.png", {400, 240});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {629, 339}}, {this, &CCNextCampaginDialog::menuCloseCallback});
    addLabel(this, game_str("lk.nextcam.text1"), {400, 290}, White, 18);
    // The exchange returns the old x and then moves it on, so two buttons stand at 335 and 455.
    float x = 335;
    for (const int campaign : campaigns)
        addCampaignButton(this, menu, campaign, {std::exchange(x, x + 120), 220},
                          {this, &CCNextCampaginDialog::menuCamEnterCallback});
}
void CCNextCampaginDialog::menuCamEnterCallback(CCObject* button) {
    CCGameCampainSence::enter(static_cast<CCNode*>(button)->getTag(), m_mode);
}
