#include "features/economy/CCSmeltDilaog.h"

#include "app/DebugLog.h"
#include "engine/CCLabelBMFont.h"
#include "net/messages/character.h"
#include "state/production.h"
#include "ui/CheckBox.h"

using namespace Protocol;

static const DialogTab<CCSmeltDilaog> NAMELESS{Tab::TowerSouls};

static uint32_t soulsOfBatch() { return std::min(G::loadTowerMeltInfo.soulsLeft, 10u); }

CCSmeltDilaog::CCSmeltDilaog() {
    buildWith({"UI/a/a380.png"}, {this, &CCSmeltDilaog::build}, [this] { giveUp(100); });
}
void CCSmeltDilaog::build() {
    constexpr ccColor3B blue{0, 153, 204};
    addSprite(this, "UI/a/a380.png", {400, 222}, Middle, 1);
    CCNode* texts = add(this, make<CCNode>(), {}, 2);
    float y = 402;
    for (const char* key : {"tower.smelt.notice2", "tower.smelt.notice3", "tower.smelt.notice4", "tower.smelt.notice5"})
        addLabel(texts, game_str(key), {400, y -= 20}, Cream, 18)->setAnchorPoint(BottomLeft);
    const float width = addLabel(texts, game_str("tower.smelt.notice6"), {640, 262}, blue, 18)->getContentSize().width;
    m_soulsLabel = addLabel(texts, " ", {590 + width, 262}, blue, AlignLeft, 18);
    addLabel(texts, game_str("tower.smelt.notice7"), {620, 180}, Yellow, 18);
    addLabel(texts, game_str("tower.smelt.notice8"), {550, 128}, Straw, AlignLeft, 18);
    addLabel(texts, game_str("tower.smelt.notice9"), {550, 56}, Straw, AlignLeft, 18);
    m_totalLabel = add(texts, make<CCLabelBMFont>("", "fonts/num.fnt"), {243, 182});
    m_totalLabel->setScale(0.4f);
    addLabel(texts, game_str("tower.smelt.notice10"), {245, 216}, Straw, 18);

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 20);
    m_meltButton =
        addTextBtn(menu, {0, {"c231_1.png", "c231_2.png", "c231_1.png"}, "tower.smelt.notice1", {530, 262}, White},
                   {this, &CCSmeltDilaog::melt});
    m_highBox = addCheckBox(*this, menu, {High, "c206", "", {515, 128}});
    m_topBox = addCheckBox(*this, menu, {Top, "c206", "", {515, 56}});
    load();
}
void CCSmeltDilaog::load() {
    request(Packet_C2S_LoadTowerMeltInfo(), {S_2_C_LOAD_TOWER_MELT_INFO}, &CCSmeltDilaog::showSouls, Quietly);
}
void CCSmeltDilaog::showSouls() {
    m_isLoaded = true;
    m_soulsLabel->setString(to_str(G::loadTowerMeltInfo.soulsLeft));
    m_totalLabel->setString(to_str(G::loadTowerMeltInfo.meltTotal));
    m_meltButton->setEnabled(G::loadTowerMeltInfo.soulsLeft > 0);
}

void CCSmeltDilaog::OnClick(int mode) {
    if (G::charInfo.vipLevel < (mode == High ? 1 : 4))
        return toast(game_str(mode == High ? "tower.smelt.notice12" : "tower.smelt.notice13"));
    m_mode = m_mode == mode ? Normal : Mode(mode);
    tick(m_highBox, m_mode == High);
    tick(m_topBox, m_mode == Top);
}
void CCSmeltDilaog::melt() {
    if (!m_isLoaded) return load();  // ask again, in case the first reply got lost
    if (isAsking(S_2_C_MELT_SOUL)) return;
    debugLog("CCSmeltDilaog: mode %d", int(m_mode));
    request(
        Packet_C2S_MeltSoul{m_mode, soulsOfBatch()}, {S_2_C_MELT_SOUL},
        [this, souls = soulsOfBatch()] { melted(souls); }, Quietly);
}
void CCSmeltDilaog::melted(uint32_t souls) {
    // Never subtract more than what is left. Otherwise the unsigned number would wrap around.
    G::loadTowerMeltInfo.soulsLeft -= std::min(souls, G::loadTowerMeltInfo.soulsLeft);
    G::loadTowerMeltInfo.meltTotal += G::meltSoul.meltGain;
    showSouls();
    toast(game_str("tower.smelt.notice11") + to_str(G::meltSoul.meltGain));
}
