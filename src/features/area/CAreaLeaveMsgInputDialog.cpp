#include "features/area/CAreaLeaveMsgInputDialog.h"

#include "app/CCGameSysTools.h"
#include "app/GlobelValue.h"
#include "net/CCCmdManager.h"
#include "net/messages/area.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/MyMenu.h"
#include "ui/Openable.h"
#include "ui/TextFieldTTFDefaultTest.h"

static const Opens<CAreaLeaveMsgInputDialog> opens;

CAreaLeaveMsgInputDialog::CAreaLeaveMsgInputDialog() {
    setTitle(game_str("area.detailInfo"));
    addLabel(this, game_str("area.msg.prompt"), {85, 407}, {240, 240, 153}, 22)->setAnchorPoint(TopLeft);
    addSprite(this, "UI/a/a166.png", {82, 380}, TopLeft, 2);

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 3);
    auto addButton = [&](const char* key, CCPoint at, Callback<CCObject*> pressed) {
        const Frames frames{"c57_1.png", "c57_2.png", "c72_3.png"};
        add(menu, CDialogButtonWidget::getButtonItem(frames, game_str(key), 0, 0, 22), at)
            ->setCallback(std::move(pressed));
    };
    addButton("comfirm", {200, 120}, {this, &CAreaLeaveMsgInputDialog::menuOkCallBack});
    addButton("cancel", {450, 120}, {this, &CAreaLeaveMsgInputDialog::menuCancelCallBack});

    m_input = add(this, make<TextFieldTTFDefaultTest>(CCSize{600, 0}, AlignLeft, 24), {}, 4);
    m_input->place({90, 370}, TopLeft, {90, 160, 630, 217});
    m_input->setTextCount(28);
    m_input->setText(GlobelValue::areaZoneInfo.leaveMessage.str());
}

void CAreaLeaveMsgInputDialog::menuOkCallBack() {
    const std::string& text = m_input->getText();
    if (GlobelValue::s_isSpecialVersion && CCGameSysTools::userJavaMethodEx("getWordsIsIn", text) == "true") {
        tell(game_str("char.error"));
        return;
    }
    const auto& cities = GlobelValue::areaPartInfo.cities;
    if (const size_t city = size_t(GlobelValue::areaIndex); city < cities.size()) {
        GlobelValue::areaZoneInfo.leaveMessage = text;
        Protocol::send(Protocol::Packet_C2S_ChangeLeaveMsg{GlobelValue::currWorldId, GlobelValue::areaPage,
                                                           cities[city].slot, text});
    }
    getParent()->removeChildByTag(50);  // the city's own dialog shows the old text
    removeFromParent();
}
