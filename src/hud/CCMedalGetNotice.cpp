/*
 * Builds a popup for one medal as soon as the two medal sheets are on the device. The constructor
 * only asks for the files. `resCheck` gets the answer and either closes the notice with a message
 * or builds the panel, which `showMedal` then fills with picture, name and effect.
 */
#include "hud/CCMedalGetNotice.h"

#include <cstdio>

#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "engine/CCLabelBMFont.h"
#include "state/EffectType.h"
#include "state/medals.h"
#include "web/CCResourceDownload.h"

CCMedalGetNotice::CCMedalGetNotice(uint32_t medalId) : m_medalId(int(medalId)) {
    CCResourceDownload::need({"Image/Medal.plist", "Image/Medal2.plist"}, {this, &CCMedalGetNotice::resCheck});
}

void CCMedalGetNotice::resCheck(bool areThere) {
    if (!areThere) {
        // This path closes the notice like the player would, so the medal is taken off
        // `G::newMedals` even though it was never seen.
        tell(game_str("download.texttext1"), OneLine, 100);
        return menuCloseCallback();
    }
    // The sheets are created only here, once the files are there, and before `showMedal` asks for
    // a sprite frame.
    m_sheets.emplace();
    CCSprite* panel = addSprite(this, "UI/a/a141.png", {400, 240});
    const CCSize size = panel->getContentSize();
    addLabel(panel, game_str("dialog.medal.title3"), {size.width / 2, size.height - 20}, Straw, 20);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(menu, {1, "c57", "cities.battle.text28", {400, 170}}, {this, &CCMedalGetNotice::menuCloseCallback});
    showMedal();
}

// The medal counts as new until the player closes the notice. So if the map changes before that, the next map shows the
// notice again.
void CCMedalGetNotice::menuCloseCallback(CCObject*) {
    std::erase(G::newMedals, uint32_t(m_medalId));
    removeFromParent();
}

void CCMedalGetNotice::showMedal() {
    const CCXMLData medal = CCDataTools::getMedalInfo(m_medalId);
    // An unknown id leaves a panel with just its title and the close button.
    if (!medal) return;
    addSpriteFrame(this, Medals::frameOf(medal), {300, 270})->setScale(1.2f);
    addLabel(this, medal.text("name"), {365, 290}, {247, 149, 0}, AlignLeft, 18);

    const CCXMLData effect = medal.child("Effects").child("Effect");
    const int type = effect.number("effectType"), techId = effect.number("techId");
    const bool isPercentage = EffectType::isRateOfMedal(type);
    std::string text = CCDataTools::getEffectType(type).text(isPercentage ? "display" : "name");
    if (techId) text = "(" + CCDataTools::getGameTech(techId).text("name") + ")" + text;
    const float width = addLabel(this, text, {365, 260}, White, AlignLeft, 18)->getContentSize().width;

    // A rate is stored as a fraction: 0.05 becomes "+5%", while a plain value of 30 becomes "+30".
    // The format rounds to whole numbers.
    char value[32];
    std::snprintf(value, sizeof value, "+%1.0f%s", effect.decimal("value") * (isPercentage ? 100 : 1),
                  isPercentage ? "%" : "");
    // The value starts where the effect's text ends. With a text 120 wide, that is x = 485.
    auto* label = add(this, make<CCLabelBMFont>(value, "fonts/arial16.fnt"), {365 + width, 260});
    label->setAnchorPoint(LeftMiddle);
    label->setScale(1.1f);
    label->setColor({255, 102, 0});
}

static const Opens<CCMedalGetNotice> NAMELESS{[] { addToScene(make<CCMedalGetNotice>(G::s_getMedal.medalId)); }};
