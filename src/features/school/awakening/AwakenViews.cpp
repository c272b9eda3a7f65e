/*
 * Builds two windows that inform the player about an awakening and change nothing. One shows the
 * events collected so far and the chains that earn a reward, the other the progress, talents and
 * possible skills of one child. Both read `Awakening::info()` once, while they are being built.
 * They send no request of their own, so the data must have arrived before they open, and a later
 * change shows up when they are opened again.
 */
#include "features/school/awakening/AwakenViews.h"

#include "app/wholePercent.h"
#include "features/school/awakening/Awakening.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"

static const Opens<CCAwakenNoticeDialog> NAMELESS;
static const Opens<CCAwakenProgressDialog> NAMELESS;

static constexpr ccColor3B AwakenHeading{250, 157, 47};

static std::string rewardOfChain(CCXMLData hit) {
    const int type = hit.number("eventRewardType");
    // A type of 0 means that the chain gives goods, not an effect.
    if (!type) return Awakening::goodsOf(hit);
    const double value = hit.decimal("eventRewardValue");
    const std::string name = CCDataTools::getEventRewardInfo(type).text("name");
    // Types 2 and 3 show a percentage and type 6 an added whole number. For the other types the
    // name alone is the text.
    if (type == 2 || type == 3) return name + to_str(wholePercent(value)) + "%";
    return type == 6 ? name + "+" + to_str(School::whole(value)) : name;
}

void CCAwakenNoticeDialog::build() {
    CCSprite* panel = addSprite(this, "UI/a/a514.png", {400, 240}, Middle, 1);
    // `middle` is half the panel's size, so twice that is the top right corner. The title and the
    // close button are measured from it.
    const CCPoint corner = middle(panel) * 2;
    addLabel(panel, game_str("wifeandson.awaken.text69"), {corner.x / 2, corner.y - 13}, Sand, 12);
    Awakening::addLeft(*this, panel, game_str("wifeandson.awaken.text15"), {260, 255}, 500, AwakenHeading, 19);
    addTextBtn(add(panel, make<MyMenuNotPass>(), {}, 1), {0, "c52", "", corner - CCPoint{20, 20}},
               [this] { menuCloseCallback(); });

    const std::vector<int> events = Awakening::chain();
    for (size_t i = 0; i < 5; ++i) {
        CCSprite* slot = addSized(panel, "UI/a/a634.png", {78, 78}, {float(63 + 87 * i), 310});
        // All five slots get a frame. A slot beyond the end of the chain looks up the id 0 and
        // stays empty if that finds no row.
        if (const CCXMLData event = CCDataTools::getAwakenInfoById(i < events.size() ? events[i] : 0))
            addPicture(slot, "Image/" + event.text("icon"), {.scale = 0.62f, .z = 1, .placeholder = ""});
    }
    float y = 230;
    int line = 0;
    for (const CCXMLData& hit : CCDataTools::getEventHitInfo()) {
        std::string text;
        // A reward chain turns green if it agrees with the player's events so far. With the events
        // 3 and 5, the chain 3+5+2 is green and 3+4 is white. Without any events all chains stay
        // white.
        bool isBegun = !events.empty();
        for (size_t i = 0; i < 5; ++i) {
            const int event = hit.number("event" + to_str(i + 1));
            // The first missing event ends the chain, so a chain may have fewer than five events.
            if (!event) break;
            if (i < events.size() && events[i] != event) isBegun = false;
            text += (i ? "+" : "") + CCDataTools::getEventInfo(event).text("name");
        }
        // The lines start at 230, 212 and 194. The third is moved down to 184 to make room for its
        // second line, and the fourth follows at 156.
        const bool isLong = ++line == 3;  // the third chain has room for two lines
        addMultiLineLabel(panel, text + "=" + rewardOfChain(hit), {460, 0}, {250, isLong ? y - 10 : y},
                          isBegun ? ccColor3B{33, 234, 0} : White, AlignLeft);
        y -= isLong ? 38 : 18;
    }
}

CCAwakenProgressDialog::CCAwakenProgressDialog(uint32_t index) {
    const School::Child& child = School::child(index);
    CCSprite* panel = addSized(this, "UI/a/a674.png", {525, 400}, {400, 240}, Middle, 1);
    addLabel(panel, game_str("wifeandson.awaken.text12"), {262.5f, 375}, Sand, 20);
    Awakening::addLeft(*this, panel, game_str("wifeandson.awaken.text12"), {380, 345}, 500, AwakenHeading, 18);
    addLabel(panel, game_str("wifeandson.awaken.text11"), {260, 289}, Sand, 18);
    addLabel(panel, game_str("wifeandson.awaken.text10"), {460, 347}, Sand, 18);
    CCSprite* frame = addSprite(panel, "UI/a/a113.png", {65, 300});
    School::addPortrait(frame, School::portraitOf(child), middle(frame), 0.8f, 1);
    addTextBtn(add(panel, make<MyMenuNotPass>(), {}, 1),
               Awakening::button({"c47", 3}, "wifeandson.awaken.text13", {227.5f, 42}),
               [this] { menuCloseCallback(); });

    // The fill is anchored near its left edge, so stretching it makes it grow to the right. `value
    // / most` is the scale, so `most` must not be 0, and a value above `most` would reach beyond
    // the track.
    const auto addBar = [&](CCPoint at, const char* trackFrame, const char* fillFrame, double value, double most) {
        CCSprite* track = addSpriteFrame(panel, trackFrame, at, Middle, 2);
        addSpriteFrame(track, fillFrame, {3, middle(track).y}, {0.012f, 0.5f})->setScaleX(float(value / most));
        addNumber(track, middle(track) - CCPoint{10, 0}, Middle, Cream)->setString(to_str(value) + "/" + to_str(most));
    };
    // Progress runs up to 600 and is shown as a part of 100. These are whole numbers, so 305 gives
    // 50. The limit keeps the bar inside its track.
    addBar({255, 323}, "b42_1.png", "b42_2.png", std::min(Awakening::info().progress, Awakening::Complete) / 6, 100);
    float y = 292;
    int caption = 16;
    // Each call moves one row down and takes the next caption, so the order of the calls decides
    // which caption a bar gets. The first row is text16 at 263.
    const auto nextRow = [&](float x) {
        Awakening::addLeft(*this, panel, game_str(numberedKey("wifeandson.awaken.text%d", caption++)), {370, y -= 29},
                           500, White, 16);
        return CCPoint{x, y};
    };
    for (const School::Talent& talent : School::talentsOf(child)) {
        addBar(nextRow(295), "b43_1.png", "b43_2.png", School::whole(talent.value), 103);
        addBar(nextRow(262), "b45_1.png", "b45_2.png", School::tenths(talent.growth), 3.2);
    }
    // This caption depends on the number of talents above. Three talents use six rows, which makes
    // this one text22 at 89.
    addBar(nextRow(295), "b43_1.png", "b43_2.png", child.awakening, 35000);

    const auto& skills = Awakening::info().skillIds;
    Harem::List* list = Harem::addList(this, {530, 60, 120, 310}, float(38 * skills.size()), 2);
    // Without a callback the skills can be looked at here but not selected.
    for (size_t i = 0; i < skills.size(); ++i)
        Awakening::addSkill(list, skills[i], {597.5f, 350 - float(38 * i)}, nullptr);
}
