#include "features/items/CCEtchInfoPanel.h"

#include "config/lookups/equipment.h"
#include "engine/Touches.h"
#include "ui/Overlay.h"

static const Opens<CCEtchInfoPanel> NAMELESS{[] {
    CCEtchInfoPanel::sharedEtchInfoPanel(true)->showEtchInfo(EtchingKind::First, 2, {320, 50});
}};
static constexpr int SharedTag = 19891006;

CCEtchInfoPanel::CCEtchInfoPanel(bool showsClose, bool floats) {
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    m_close = addTextBtn(menu, {0, "c212", "", {m_size.width - 12, m_size.height - 12}}, [this] { close(); });
    m_close->setScale(0.8f);
    showCloseItem(showsClose);
    addRow("baoxiang.text1");
    addRow("baoxiang.text2");
    addNote(game_str("etched.limit"), White);
    setTouchEnabled(true);
    if (floats) scaleToScreen(this);
}
CCEtchInfoPanel* CCEtchInfoPanel::sharedEtchInfoPanel(bool showsClose) {
    auto* panel = openOverlay<CCEtchInfoPanel>(SharedTag, 200, nullptr, showsClose, true);
    panel->showCloseItem(showsClose);
    return panel;
}
void CCEtchInfoPanel::closeShared() {
    if (auto* panel = findOverlay<CCEtchInfoPanel>(SharedTag)) panel->close();
}

void CCEtchInfoPanel::showEtchInfo(int kind, int etchId, CCPoint at) {
    if (at.x != 0 && at.y != 0) moveTo(at);
    setVisible(true);
    clearRows();
    const CCXMLData level = CCDataTools::getEtchXmlInfo(kind, etchId);
    setIcon(level ? "Image/Item/" + level.text("icon") : "");
    addRow("baoxiang.text1");
    if (level) addText(CCDataTools::getEtchName(kind, etchId), Straw);
    addRow("baoxiang.text2");
    if (!level) return addNote("");
    static constexpr const char* attributes[] = {"etched.text3", "etched.text4", "etched.text5"};
    const int notch = EtchingKind::notchOf(kind);
    addText((notch >= 0 && notch < 3 ? game_str(attributes[notch]) : "") + "+" + level.text("value"), Straw);
    addNote(game_str("etched.limit"), White);
}

// Takes only the touches on the card itself.
void CCEtchInfoPanel::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, true); }
bool CCEtchInfoPanel::ccTouchBegan(CCTouch* touch) {
    return isShown() && CCRect{{}, m_size}.contains(convertToNodeSpace(touch->getLocation()));
}
