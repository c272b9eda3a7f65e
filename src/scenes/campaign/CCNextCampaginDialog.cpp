#include "scenes/campaign/CCNextCampaginDialog.h"

#include "config/CCDataTools.h"
#include "config/lookups/campaigns.h"
#include "scenes/CCGameCampainSence.h"
#include "ui/MyMenu.h"
#include "ui/Openable.h"

static const Opens<CCNextCampaginDialog> opens{[] {
    addToScene(make<CCNextCampaginDialog>(std::vector{2, 3}, CCGameCampainSence::Normal));
}};

CCNextCampaginDialog::CCNextCampaginDialog(const std::vector<int>& campaigns, int mode) : m_mode(mode) {
    addSprite(this, "UI/a/a317.png", {400, 240});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {629, 339}}, {this, &CCNextCampaginDialog::menuCloseCallback});
    addLabel(this, game_str("lk.nextcam.text1"), {400, 290}, White, 18);
    float x = 335;
    for (const int campaign : campaigns) {
        CCNode* button =
            addTextBtn(menu, {campaign, "c55", "", {x, 220}}, {this, &CCNextCampaginDialog::menuCamEnterCallback});
        x += 120;
        const CCPoint centre = middle(button);
        addSpriteFrame(button, "f96.png", centre + CCPoint{0, 15});
        // "Chapter-place"
        const auto title = CCDataTools::mySplit(CCDataTools::getCampaginTitle(campaign), '-');
        if (!title.empty()) addLabel(button, title[0], centre - CCPoint{0, 10}, {255, 255, 111}, 15);
        if (title.size() > 1) addLabel(button, title[1], centre - CCPoint{0, 28}, White, 13);
    }
}
void CCNextCampaginDialog::menuCamEnterCallback(CCObject* button) {
    CCGameCampainSence::enter(static_cast<CCNode*>(button)->getTag(), m_mode);
}
