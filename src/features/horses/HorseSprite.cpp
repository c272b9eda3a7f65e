/*
 * Shows one horse as a looping animation and lays training effects over it. updateHorse works out
 * the sheet and frame names from the configured icon and asks for the file; resourceCheck starts
 * the loop once the file is there. Effects are children of the sprite, placed around its middle.
 */
#include "features/horses/HorseSprite.h"

#include "config/lookups/horses.h"
#include "engine/CCAction.h"
#include "engine/Clock.h"
#include "features/horses/Horses.h"
#include "ui/FrameAnimation.h"
#include "web/CCResourceDownload.h"

void HorseSprite::updateHorse(int horseId) {
    static constexpr size_t folder = std::string_view("Image/Horses/").size(), extension = 4;
    stopAllActions();
    const CCXMLData horse = CCDataTools::getHorseCfgByIdent(horseId);
    m_bloodId = horse.number("blood");
    std::string path = "Image/" + horse.text("icon");
    // Cuts the path at the first space or before the extension, whichever comes first.
    // "Image/Horses/ZM1001_00.png" gives the sheet "Image/Horses/ZM1001_00.plist" and the frame
    // prefix "ZM1001_00". An empty icon leaves only "Im", and the next line returns.
    path.resize(std::min(path.size() - extension, path.find(' ')));
    if (path.size() <= folder) return;
    m_plistFile = path + ".plist";
    m_framePrefix = path.substr(folder);
    CCResourceDownload::need({m_plistFile.c_str()}, {this, &HorseSprite::resourceCheck});
}
void HorseSprite::resourceCheck(bool isThere) {
    if (!isThere) return;
    // The new sheet is taken before the old one is let go, so reloading the same horse keeps it in
    // use throughout.
    m_sheet = std::make_unique<SheetInUse>(m_plistFile);
    CCSpriteFrame* first = SpriteFrameCache::shared().find(m_framePrefix + "_1_" + "0001.png");
    if (!first) return;
    setDisplayFrame(first);
    runAction(Do::forever(playFrames4(m_framePrefix + "_1_", 10, 2)));
}

void HorseSprite::loop(Weak<CCSprite>& effect, const char* prefix, int frames, bool stop) {
    discard(effect);
    // Before the first frame is set the sprite has no size, so the middle of a 394 by 267 picture
    // is used.
    effect =
        stop ? nullptr
             : Horses::addLoop(this, prefix, frames, getContentSize().width > 0 ? middle(this) : CCPoint{197, 133.5f});
}

void HorseSprite::palyTrainPush() {
    // A push is ignored while the burst of the previous one is still playing.
    if (m_pushEffect) return;
    const struct {
        const char* prefix;
        int frames;
        CCPoint offset;
        bool rears;
    } pushes[] = {{"QT164_", 27, {-100, -20}, true},
                  {"QT165_", 18, m_bloodId == 5 ? CCPoint{-260, -44} : CCPoint{-248, -18}, false},
                  {"QT166_", 23, {50, 0}, true}};
    const auto& push = pushes[Chance::below(3)];
    m_pushEffect = Horses::addBurst(this, push.prefix, push.frames, middle(this) + push.offset, 2);
    if (push.rears) playTrainPushTwo();
}
// The horse rears up once, and keeps its last pose until `updateHorse` is called.
void HorseSprite::playTrainPushTwo() {
    stopAllActions();
    runAction(playFrames4(m_framePrefix + "_2_", 10, 2));
    Horses::addBurst(this, "QT171_", 7, {90, 40}, 2);
}
