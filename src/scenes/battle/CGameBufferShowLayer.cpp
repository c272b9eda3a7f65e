/*
 * Builds a dialog that lists the configured buffs with icon, name and explanation. The constructor
 * asks for the pictures of the frame first, and build() is the callback that puts the panel, its
 * close button and the list together. CGameBufferShow fills the list from top to bottom and
 * returns the height it used.
 */
#include "scenes/battle/CGameBufferShowLayer.h"

#include "config/lookups/types.h"
#include "ui/CCDialogViewUiExt.h"

static const Opens<CGameBufferShowLayer> NAMELESS;

namespace {

class CGameBufferShow : public CCDialogViewUiExt {
    CCSize OnInit() override;
};

}  // namespace

CCSize CGameBufferShow::OnInit() {
    float y = 0;
    for (const CCXMLData& buff : CCDataTools::getCallBuffInfo()) {
        const std::string icon = buff.text("buffIcon"), tip = buff.text("mobiletip");
        // A buff without an icon or an explanation is left out. `y` doesn't move for it, so the
        // list has no gap.
        if (icon.empty() || tip.empty()) continue;
        auto* row = add(m_content, make<CCLayerColor>(ccColor4B{8, 30, 25, 255}, 475.f, 60.f), {140, y});
        CCSprite* frame = addSprite(row, "UI/a/a634.png", {40, 30});
        frame->setScale(0.7f);
        addSprite(frame, "Image/BuffIcon/" + icon, middle(frame))->setScale(0.5f);
        addLabel(row, buff.text("name"), {430, 45}, {0, 245, 0}, AlignLeft, 15);
        addMultiLineLabel(m_content, tip, {390, 0}, {215, y + 30}, {242, 240, 200}, AlignLeft, 15, TopLeft);
        y -= 62;
    }
    // `y` falls by 62 for each row, 60 for the row and 2 for the space below it. Three rows end at
    // -186, which gives a height of 186.
    return {0, -y};
}

CGameBufferShowLayer::CGameBufferShowLayer() {
    setTouchEnabled(false);
    buildWith({"UI/a/a754_1.png", "UI/a/a634.png", "UI/a/a847.png"}, {this, &CGameBufferShowLayer::build});
}
void CGameBufferShowLayer::build() {
    CCSprite* panel = addSprite(this, "UI/a/a754_1.png", {400, 240});
    addPlate(panel, "UI/a/a847.png", {251, 300}, game_str("battle.menuitem.bufferMsgTitle"), {254, 251, 164});
    addSpriteFrame(panel, "d1006.png", {251, 10});
    addTextBtn(add(panel, make<MyMenu>()), {0, "c272", "", {500, 300}},
               {this, &CGameBufferShowLayer::menuCloseCallback});
    addList(make<CGameBufferShow>(), {155, 100}, {480, 260});
}
