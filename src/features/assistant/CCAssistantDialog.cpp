#include "features/assistant/CCAssistantDialog.h"

#include "features/assistant/CCAssistantScroll.h"
#include "state/assistant.h"

static const Opens<CCAssistantDialog> NAMELESS;

CCAssistantDialog::CCAssistantDialog() {
    buildWith({"UI/a/a458.png", "UI/a/jzomsketshu.png", "UI/a/jz020_1.png", "UI/a/jz015_1.png", "UI/a/jz012_1.png",
               "UI/a/jz003_1.png"},
              {this, &CCAssistantDialog::waitRes}, [this] { giveUp(100); });
}

void CCAssistantDialog::waitRes() {
    const CCPoint half = middle(addSprite(this, "UI/a/a151.png", {400, 240}));
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10), {0, "c52", "", {405 + half.x, 210 + half.y}},
               [this] { menuCloseCallback(); });
    addSprite(this, "UI/a/a458.png", {398, 225});
    addLabel(this, game_str("assistant.title"), {397, 419}, Straw, 18);
    addLabel(this, game_str("assistant.girl1"), {141, 245}, Leaf, 18);
    addLabel(this, game_str("assistant.girl2"), {206, 245});
    addMultiLineLabel(this, game_str("assistant.tip"), {170, 98}, {182, 168}, White, AlignLeft);
    addTextBtn(add(this, make<MyMenu>()), {26, "c48", "assistant.save.config", {172, 86}, Straw, 20},
               {this, &CCAssistantDialog::menuSaveConfig});
    m_list = addList(make<CCAssistantScroll>(), {267, 56}, {442, 340});
}

void CCAssistantDialog::menuSaveConfig() {
    const std::string& text = G::assistantSetting_sendData_Temp;
    const Protocol::Packet_C2S_AssistantSetting message{text};
    // Don't save settings that are too long for the message. They would be cut off, and the game couldn't read them at
    // the next login.
    if (text.size() > message.settings.area.size()) return askToDiscard();
    G::assistantSetting_sendData = text;
    request(
        message, {S_2_C_ASSISTANT_SETTING}, [] {}, Quietly);
    m_list->markSaved();
    tell(game_str("assistant.dialog.savesuccess"), OneLine, 100);
}

void CCAssistantDialog::menuCloseCallback(CCObject*) {
    if (m_list && !m_list->isSaved()) return askToDiscard();
    for (size_t entry : {25, 26})
        if (G::vec2.size() > 26 && G::s_tempVec2.size() > 26) G::vec2[entry] = G::s_tempVec2[entry];
    if (m_list) m_list->takeBackUnsaved();
    removeFromParent();
}
void CCAssistantDialog::askToDiscard() {
    ask(game_str("assistant.dialog.config"), {this, &CCAssistantDialog::discard}, 50);
}
void CCAssistantDialog::discard() {
    G::s_tempSwitchFlag = G::switchMap;
    G::s_tempVec2 = G::vec2;
    G::s_tempVec3 = G::vec3;
    m_list->takeBackUnsaved();
    removeFromParent();
}
