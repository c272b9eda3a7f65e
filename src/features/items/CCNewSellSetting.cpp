#include "features/items/CCNewSellSetting.h"

#include <json/value.h>

#include "config/numberedKey.h"
#include "state/assistant.h"
#include "state/serverSettings.h"
#include "ui/CCComfirmDialog.h"

static const Opens<CCNewSellSetting> NAMELESS;
static constexpr int DrawFeature = 21, SellingSetting = 2;

int CCNewSellSetting::level() {
    const Json::Value stored = CCDataTools::getAssistantSettingConfigById(DrawFeature, SellingSetting, false);
    if (stored.isNull()) CCDataTools::setAssistantSettingConfigById(DrawFeature, SellingSetting, 0, false);
    return stored.isInt() && stored.asInt() > 0 && stored.asInt() < Levels ? stored.asInt() : 0;
}

CCNewSellSetting::CCNewSellSetting() {
    addSprite(this, "UI/a/a208.png", {400, 240});
    addLabel(this, game_str("dialog.appoint.autosell.text9"), {400, 410}, White, 18);
    m_menu = add(this, make<MyMenuNotPass>());
    addTextBtn(m_menu, {Save, "c47", "dialog.appoint.autosell.text2", {320, 80}});
    addTextBtn(m_menu, {Cancel, "c47", "dialog.appoint.autosell.text10", {480, 80}});
    for (int i = 0; i < Levels; ++i) {
        const float y = 380 - 50 * float(i);
        addTextBtn(m_menu, {FirstLevel + i, {"d658_1.png", "d658_2.png", "d658_2.png"}, "", {330, y}});
        addLabel(this, game_str(numberedKey("dialog.appoint.autosell.text%d", i + 3)), {360, y}, Straw, AlignLeft, 18);
    }
    OnClick(FirstLevel + level());
}
void CCNewSellSetting::OnClick(int tag) {
    if (tag == Save) return save();
    if (tag == Cancel) return removeFromParent();
    m_level = tag - FirstLevel;
    for (int i = 0; i < Levels; ++i)
        static_cast<CCMenuItem*>(m_menu->getChildByTag(FirstLevel + i))->setEnabled(i != m_level);
}
void CCNewSellSetting::save() {
    CCDataTools::setAssistantSettingConfigById(DrawFeature, SellingSetting, m_level, false);
    const Protocol::Packet_C2S_AssistantSetting message{G::assistantSetting_sendData};
    // Don't send a text that was cut short. It would damage all settings of the assistant.
    if (message.settings.length < message.settings.area.size()) {
        Protocol::send(message);
        addToScene(make<CCComfirmDialog>()->setStr(game_str("assistant.dialog.savesuccess")), 100);
    }
    removeFromParent();
}
