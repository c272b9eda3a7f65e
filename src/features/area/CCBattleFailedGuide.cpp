/*
 * Shows one of four tutorial pages, each described by an entry of `pages`: screenshots, numbered
 * steps, two lines of text and a button. The constructor draws the page and stores its number in
 * `G::battleFailedGuideType`. Both ways out go through `leave`, which pops the scene and records
 * in `G::isBattleFailed` whether the player chose the recommended feature. `prepare` only sets the
 * global flag that asks for the guide.
 */
#include "features/area/CCBattleFailedGuide.h"

#include "app/DebugLog.h"
#include "engine/CCDirector.h"
#include "state/campaign.h"
#include "web/CCReourceManager.h"

static const Opens<CCBattleFailedGuide> NAMELESS{[] { addToScene(make<CCBattleFailedGuide>(1)); }};

namespace {
struct Screenshot {
    const char* picture;
    CCPoint at;
    float scale;
};
// Starts at 1, so `getStepSprite` subtracts 1 to index its table of arrows. Keep both in the same
// order.
enum Side { Top = 1, Bottom, Left, Right };
// A marker on a screenshot, and a bubble that explains it. `arrow` is the side of the bubble that has the arrow.
struct Step {
    const char* key;
    Side arrow;
    CCPoint marker, bubble;
};
struct Line {
    const char* key;
    CCPoint at;
};
// A value-initialized page has no screenshots or steps and only null texts. The constructor uses
// one for unknown page numbers, which is why it checks `key` and `button` for null.
struct Page {
    std::vector<Screenshot> screenshots;
    std::vector<Step> steps;
    Line lines[2];
    const char* button;
};

// Page numbers start at 1: page 2 is `pages[1]`, with two screenshots and three steps.
const Page pages[] = {
    {{{"UI/xsyd1.jpg", {190, 370}, 0.9f}, {"UI/xsyd2.jpg", {550, 240}, 0.6f}},
     {{"battelfailed.dialog.text2", Top, {184, 370}, {184, 270}},
      {"battelfailed.dialog.text3", Left, {405, 365}, {555, 365}},
      {"battelfailed.dialog.text4", Right, {694, 240}, {544, 240}},
      {"battelfailed.dialog.text5", Right, {694, 173}, {544, 173}}},
     {{"battelfailed.dialog.text6", {148, 160}}, {"battelfailed.dialog.text7", {148, 140}}},
     "battelfailed.dialog.text8"},
    {{{"UI/xsyd3.jpg", {178, 360}, 0.9f}, {"UI/xsyd4.jpg", {550, 240}, 0.85f}},
     {{"battelfailed.dialog.text12", Top, {185, 361}, {185, 261}},
      {"battelfailed.dialog.text13", Left, {475, 378}, {625, 378}},
      {"battelfailed.dialog.text14", Right, {564, 108}, {414, 108}}},
     {{"battelfailed.dialog.text16", {148, 160}}, {"battelfailed.dialog.text17", {168, 140}}},
     "battelfailed.dialog.text18"},
    {{{"UI/xsyd5.jpg", {190, 370}, 0.9f}, {"UI/xsyd6.jpg", {550, 240}, 0.6f}},
     {{"battelfailed.dialog.text22", Top, {195, 370}, {195, 270}},
      {"battelfailed.dialog.text22", Left, {430, 366}, {580, 366}},
      {"battelfailed.dialog.text24", Right, {635, 115}, {485, 115}}},
     {{"battelfailed.dialog.text26", {148, 160}}, {"battelfailed.dialog.text27", {168, 140}}},
     "battelfailed.dialog.text28"},
    {{{"UI/xsyd1.jpg", {150, 340}, 0.9f}, {"UI/xsyd7.jpg", {476, 303}, 0.65f}, {"UI/xsyd8.jpg", {525, 120}, 0.65f}},
     {{"battelfailed.dialog.text2", Top, {145, 340}, {145, 240}},
      // Puts the marker off the screen, because this bubble needs none.
      {"battelfailed.dialog.text33", Left, {1000, 1000}, {575, 326}},
      {"battelfailed.dialog.text34", Right, {630, 115}, {480, 115}}},
     {{"battelfailed.dialog.text36", {148, 160}}, {"battelfailed.dialog.text37", {188, 140}}},
     "battelfailed.dialog.text38"},
};
}  // namespace

CCBattleFailedGuide::CCBattleFailedGuide(int page) {
    G::battleFailedGuideType = page;
    addSprite(this, "UI/a/a114.png", {400, 240});
    addLabel(this, game_str("battelfailed.dialog.text1"), {400, 440}, Straw, 20);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {769, 449}}, [this](CCObject*) { leave(false); });
    const Page none{};
    // A number outside 1 to 4 gives a page with only the frame, the title and the two buttons,
    // instead of a read beyond the array.
    const Page& shown = page >= 1 && page <= int(std::size(pages)) ? pages[page - 1] : none;
    for (const Screenshot& shot : shown.screenshots) addSprite(this, shot.picture, shot.at)->setScale(shot.scale);
    int number = 0;
    for (const Step& step : shown.steps) {
        add(this, CCReourceManager::spriteWithSpriteFrameName("QT012_2.png"), step.marker);
        // The steps are numbered from 1 in the order of the table. Each has a marker on the
        // screenshot and a bubble beside it.
        add(this, getStepSprite(step.key, ++number, step.arrow), step.bubble);
    }
    for (const Line& line : shown.lines)
        if (line.key) addLabel(this, game_str(line.key), line.at, Yellow, 20);
    addTextBtn(menu, {0, "c68", shown.button ? shown.button : "", {170, 75}, Cream, 18},
               [this](CCObject*) { leave(true); });
}

// Returns the bubble without a parent; the caller adds it. `arrow` must be a value of `Side`,
// since it isn't checked before it indexes `arrows`.
CCSprite* CCBattleFailedGuide::getStepSprite(const char* textKey, int step, int arrow) {
    CCSprite* bubble = CCReourceManager::spriteWithSpriteFrameName("d674.png");
    const auto [width, height] = bubble->getContentSize();
    addLabel(bubble, game_str(textKey), {width / 2, height / 2 - 3}, {255, 255, 51}, 18);
    addLabel(bubble, std::to_string(step), {14, height - 13}, Cream, 18);
    // The arrows sit just outside the bubble's edges. For a bubble of 100 x 60, the top arrow is
    // at {50, 65} and the left one at {-7, 25}.
    const struct {
        const char* picture;
        CCPoint at;
    } arrows[] = {{"d676.png", {width / 2, height + 5}},
                  {"d678.png", {width / 2, -10}},
                  {"d675.png", {-7, height / 2 - 5}},
                  {"d677.png", {width + 10, height / 2}}};
    const auto& [picture, at] = arrows[arrow - 1];
    add(bubble, CCReourceManager::spriteWithSpriteFrameName(picture), at);
    return bubble;
}

// Returns to the scene where the battle was started. If `opensFeature` is true, the overlay of that scene opens the
// feature that this page recommends.
void CCBattleFailedGuide::leave(bool opensFeature) {
    debugLog("退出战报播放");
    CCDirector::shared().popScene();
    debugLog("退出战报播放结束");
    // Assigns the flag in both cases, so closing the guide with the corner button also clears an
    // earlier true. It is global, so it can be written after the scene has been popped.
    G::isBattleFailed = opensFeature;
}

// Only ever sets the flag and doesn't clear it. A player whose level equals `battleFailedGuideLvl`
// no longer gets the guide.
void CCBattleFailedGuide::prepare() {
    if (G::mainLevel() < G::battleFailedGuideLvl && G::isNeedToShowBattleFailedGuide) G::showBattleFailedGuide = true;
}
