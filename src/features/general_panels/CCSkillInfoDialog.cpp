/*
 * Shows a skill's name and text in a frame that grows with the text, and requests a sample battle
 * on demand. Once the battle's result arrives, its scene opens, and both the opener and this
 * dialog close.
 */
#include "features/general_panels/CCSkillInfoDialog.h"

#include "engine/CCAction.h"
#include "engine/CCNinePart.h"
#include "features/general_panels/CCGeneralInfoPanelNew.h"
#include "features/general_panels/GeneralDetails.h"
#include "net/messages/battles.h"
#include "scenes/battle/CCPersonerBattleScene.h"

static const Opens<CCSkillInfoDialog> NAMELESS{[] { addToScene(make<CCSkillInfoDialog>(nullptr, 1), 100); }};

CCSkillInfoDialog::CCSkillInfoDialog(CCGeneralInfoPanelNew* panel, int generalId)
    : m_generalId(generalId), m_opener(panel) {
    const GeneralDetails general{uint32_t(generalId)};
    // Without a skill there is nothing to explain, so the dialog removes itself. `m_panel` stays
    // null, and `ccTouchBegan` relies on that.
    if (general.skillName().empty()) {
        runAction(Do::remove());
        return;
    }
    auto* frame = make<CCNinePart>(makeSprite("UI/a/a328.png")->displayFrame(), 3);
    auto* text = make<CCLabel>(general.skillText(), 16, CCSize{385, 0}, AlignLeft);
    const CCSize plain = frame->getContentSize();
    const int height = int(text->getContentSize().height);
    // Heights of 40, 50 and 70 enlarge the frame by 0, 20 and 20, and lower the text by 0, 10 and
    // 20.
    const float more = height > 44 ? 20 : 0, lower = height > 66 ? 20 : more / 2;
    const CCSize size{plain.width, plain.height + more};
    frame->setContentSize(size);
    m_panel = add(this, frame, {400, 240});
    addLabel(m_panel, general.skillName(), {size.width / 2, size.height - 20}, SkillBlue, 18);
    add(m_panel, text, {size.width / 2, size.height - 60 - lower});
    addTextBtn(add(m_panel, make<MyMenuNotPass>(), {}, 2),
               {0, {"c47", 3}, "dialog.general.showSkill", {size.width / 2, 35}, Sand},
               {this, &CCSkillInfoDialog::menuCallBack});
}

bool CCSkillInfoDialog::ccTouchBegan(CCTouch* touch) {
    if (!m_panel) return false;
    if (m_panel->boundingBox().contains(convertToNodeSpace(touch->getLocation()))) return true;
    // A tap beside the frame closes the dialog.
    menuCloseCallback();
    return false;
}

void CCSkillInfoDialog::menuCallBack(CCObject*) {
    request(Protocol::Packet_C2S_GeneralBattleDemo{uint32_t(m_generalId)}, {S_2_C_BATTLE_RES},
            &CCSkillInfoDialog::runBattleSence, Quietly);
}
void CCSkillInfoDialog::runBattleSence() {
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
    // The opener is held weakly, and it is null if none was given.
    if (m_opener) m_opener->closeDialog();
    menuCloseCallback();
}
