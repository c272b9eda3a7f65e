/*
 * Lets the player name a character and switch between a man and a woman. The constructor only
 * starts a check of the sheet and its texture, and the screen stays empty until `resCheckRes` gets
 * the result and builds the widgets. `changeSex` then keeps the visible figure, the three texts
 * and `m_choice` in step, while naming and creation run through the base class.
 */
#include "login/creation/CCCreateCharacterNewLayer.h"

#include "web/CCResourceDownload.h"

static const Opens<CCCreateCharacterNewLayer> NAMELESS;
static constexpr const char* NewSheet = "Image/createCharacter_new.plist";

CCCreateCharacterNewLayer::CCCreateCharacterNewLayer() {
    auto* download = CCResourceDownload::sharedResourceDownload(nullptr, true);
    for (const char* file : {NewSheet, "Image/createCharacter_new.pvr.ccz"})
        download->addCheckFile(file, true, "", false, false);
    download->beginCheck({this, &CCCreateCharacterNewLayer::resCheckRes}, "");
}
CCCreateCharacterNewLayer::~CCCreateCharacterNewLayer() {
    // The flag stays false if the check failed or hasn't finished, and then this layer has no
    // sheet to give back.
    if (m_hasSheet) SpriteFrameCache::shared().removeSheet(NewSheet);
}

void CCCreateCharacterNewLayer::resCheckRes(bool areThere, int32_t) {
    // No widgets exist yet at this point, so the layer can simply go.
    if (!areThere) return removeFromParent();
    m_hasSheet = SpriteFrameCache::shared().addSheet(NewSheet);
    CCSprite* back = addSpriteFrame(this, "g3_01.png", {}, BottomLeft);
    const CCSize size = back->getContentSize();
    CCSprite* top = addSpriteFrame(back, "g3_04.png", {size.width / 2, size.height}, TopMiddle);
    addSpriteFrame(top, "g3_10.png", middle(top));
    // Both figures stand on the same spot, and `changeSex` shows one and hides the other.
    m_man = addSpriteFrame(back, "g3_02_1.png", {size.width / 2 + 95, 0}, BottomMiddle);
    m_woman = addSpriteFrame(back, "g3_02_2.png", {size.width / 2 + 95, 0}, BottomMiddle);
    buildText(back);

    CCSprite* frame = addSpriteFrame(back, "g3_05.png", {300, 60});
    m_name = addTextField(frame,
                          {.at = {8, 15}, .touchArea = {8, 15, 175, 25}, .anchor = BottomLeft, .size = 18, .most = 8});
    addLabel(frame, game_str("player.role.create.text1"), {middle(frame).x, -13}, Lime);
    auto* menu = add(back, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "g3_06", "", {400, 60}}, [this] { menuRandomCallBack(); });
    addTextBtn(menu, {0, "g3_09", "", {550, 60}}, [this] { enterGameCallBack(); });
    addTextBtn(menu, {0, "g3_07", "", {730, 200}}, [this] { changeSex(true); });
    addTextBtn(menu, {1, "g3_08", "", {730, 90}}, [this] { changeSex(false); });
    // Runs after the figures and `buildText`, since it uses both figures and the three labels,
    // which are null before.
    changeSex(true);
    menuRandomCallBack();
}
void CCCreateCharacterNewLayer::buildText(CCSprite* back) {
    CCSprite* panel = addSpriteFrame(back, "g3_03.png", {145, back->getContentSize().height}, TopMiddle);
    addSpriteFrame(panel, "g3_11.png", {middle(panel).x, 220});
    m_title = addMultiLineLabel(panel, "", {}, {25, 190}, White, AlignLeft, 14, TopLeft);
    m_text1 = addMultiLineLabel(panel, "", {}, {53, 173}, White, AlignLeft, 14, TopLeft);
    m_text2 = addMultiLineLabel(panel, "", {185, 0}, {25, 156}, White, AlignLeft, 14, TopLeft);
}

void CCCreateCharacterNewLayer::changeSex(bool male) {
    // Goes to the server when `create` runs, so the last button pressed before that counts.
    m_choice = male ? 1728 : 519;
    m_man->setVisible(male);
    m_woman->setVisible(!male);
    m_title->setString(game_str(male ? "player.role.man.name.text" : "player.role.woman.name.text"));
    m_text1->setString(game_str(male ? "player.role.man.text1" : "player.role.woman.text1"));
    m_text2->setString(game_str(male ? "player.role.man.text2" : "player.role.woman.text2"));
}
