#include "start/Crowding.h"

#include <algorithm>
#include <map>

#include "engine/CCDirector.h"
#include "engine/CCMenu.h"
#include "engine/CCNinePart.h"
#include "engine/CCScrollView.h"
#include "engine/CCTextNode.h"
#include "engine/Files.h"
#include "hud/CCPublicNoticeLayer.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCProgress.h"

namespace crowding {
namespace {

constexpr float Slack = 2;  // in points; smaller faults are ignored
constexpr float SmallestCard = 120, ThickestBar = 24;
constexpr CCRect DesignScreen{0, 0, 800, 480};

CCRect common(const CCRect& a, const CCRect& b) {
    const float left = std::max(a.origin.x, b.origin.x), low = std::max(a.origin.y, b.origin.y);
    return {left, low, std::min(a.right(), b.right()) - left, std::min(a.top(), b.top()) - low};
}
CCRect around(const CCRect& a, const CCRect& b) {
    const float left = std::min(a.origin.x, b.origin.x), low = std::min(a.origin.y, b.origin.y);
    return {left, low, std::max(a.right(), b.right()) - left, std::max(a.top(), b.top()) - low};
}
bool isMoreThanSlack(const CCRect& box) { return box.size.width > Slack && box.size.height > Slack; }
CCPoint middleOf(const CCRect& box) { return box.origin + CCPoint{box.size.width / 2, box.size.height / 2}; }
float overhang(const CCRect& inner, const CCRect& outer) {
    return std::max({outer.origin.x - inner.origin.x, inner.right() - outer.right(), outer.origin.y - inner.origin.y,
                     inner.top() - outer.top()});
}

// True for toasts, announcements, the wait indicator and maps. They may lie over or under everything else.
bool passesBy(const CCNode& node) {
    return dynamic_cast<const CCNoticeLayer*>(&node) || dynamic_cast<const CCPublicNoticeLayer*>(&node) ||
           dynamic_cast<const CCProgress*>(&node) || dynamic_cast<const CCLayerPanZoom*>(&node);
}

// True for a row of dashes, which strikes out a price.
bool isStroke(const std::string& text) { return text.size() > 1 && text.find_first_not_of('-') == text.npos; }

// Finds the area of the letters. The box of a label is often much larger.
struct Ink : CCTextNode {
    static std::vector<CCRect> rowsOf(const CCTextNode& label) {
        std::map<float, CCRect> byBaseLine;
        for (const auto& [glyph, pen] : label.*&Ink::m_glyphs) {
            if (!glyph->page) continue;
            const CCRect box{pen + glyph->box.origin, glyph->box.size};
            CCRect& row = byBaseLine.try_emplace(pen.y, box).first->second;
            row = around(row, box);
        }
        std::vector<CCRect> rows;
        for (const auto& [baseLine, row] : byBaseLine) rows.push_back(row);
        return rows;
    }
};

enum Scrolls { Never, Upwards, Sideways };

// A visible text or picture.
struct Drawn {
    const CCNode* node;
    Transform place;
    CCRect view;               // the visible part of the list around the node, or the screen
    Scrolls scrolls;           // the direction in which the list around the node scrolls
    CCRect box;                // the area of the picture or letters; in a list, only the visible part of a text
    std::vector<CCRect> rows;  // the visible part of each line of a text
    // How much of the text's width lies beyond the side of its list. Scrolling up or down doesn't show this part.
    float lost = 0;
};

class Survey {
public:
    explicit Survey(const CCNode& root) {
        const CCSize window = CCDirector::shared().getWinSize();
        m_toDesign = Transform().placed({}, 800 / window.width, 480 / window.height);
        collect(root, DesignScreen, Never);
    }
    bool hasTexts() const { return std::ranges::any_of(m_drawn, isText); }

    std::string complaints() {
        std::string lines;
        for (auto text = m_drawn.begin(); text != m_drawn.end(); ++text) {
            if (!isText(*text)) continue;
            const auto complain = [&](const std::string& what) { lines += nameOf(*text) + ' ' + what + '\n'; };
            const Drawn* ground = groundOf(*text);
            if (const float out = ground ? overhang(text->box, ground->box) : 0; out > Slack)
                complain("sticks out of " + nameOf(*ground) + " by " + std::to_string(int(out)) + " points");
            else if (!text->scrolls && overhang(text->box, DesignScreen) > Slack)
                complain("leaves the screen");
            if (text->lost > Slack) complain("is cut by its list by " + std::to_string(int(text->lost)) + " points");
            for (auto above = text + 1; above != m_drawn.end(); ++above)
                if (isText(*above) ? collide(*text, *above) : covers(*above, *text))
                    complain("lies under " + nameOf(*above));
        }
        return lines;
    }

private:
    static bool isText(const Drawn& drawn) { return !drawn.rows.empty(); }

    void collect(const CCNode& node, CCRect view, Scrolls scrolls) {
        if (!node.isVisible() || passesBy(node)) return;
        if (const auto* list = dynamic_cast<const CCScrollView*>(&node)) {
            view = m_toDesign.around({list->getPosition(), list->getViewSize()});
            scrolls = list->getDirection() == CCScrollView::Vertical ? Upwards : Sideways;
        }
        const auto& children = node.getChildren();
        const auto front = std::ranges::find_if(children, [](const CCNode* child) { return child->getZOrder() >= 0; });
        for (auto child = children.begin(); child != front; ++child) collect(**child, view, scrolls);
        if (node.getOpacity() >= 100) note(node, view, scrolls);
        for (auto child = front; child != children.end(); ++child) collect(**child, view, scrolls);
    }

    void note(const CCNode& node, const CCRect& view, Scrolls scrolls) {
        const Transform place = m_toDesign * node.toScreen();
        Drawn drawn{&node, place, view, scrolls, place.around({CCPointZero, node.getContentSize()}), {}};
        if (const auto* label = dynamic_cast<const CCTextNode*>(&node)) {
            if (isStroke(label->shownText())) return;
            for (const CCRect& inLabel : Ink::rowsOf(*label)) {
                const CCRect row = place.around(inLabel), seen = common(row, view);
                if (!isMoreThanSlack(seen)) continue;
                drawn.box = drawn.rows.empty() ? seen : around(drawn.box, seen);
                if (!scrolls) drawn.box = around(drawn.box, row);
                if (scrolls == Upwards) drawn.lost = std::max(drawn.lost, row.size.width - seen.size.width);
                drawn.rows.push_back(seen);
            }
            if (isText(drawn)) m_drawn.push_back(drawn);
        } else if (const auto* sprite = dynamic_cast<const CCSprite*>(&node); sprite && sprite->getTexture()) {
            // A large picture may be a card or a list that has just opened. It may hide what lies below.
            if (std::min(drawn.box.size.width, drawn.box.size.height) >= SmallestCard)
                std::erase_if(m_drawn, [&](const Drawn& below) { return isText(below) && covers(drawn, below); });
            std::erase_if(m_drawn, [&](const Drawn& below) { return isText(below) && replaces(drawn, below); });
            m_drawn.push_back(drawn);
        } else if (dynamic_cast<const CCLayerColor*>(&node) && overhang(DesignScreen, drawn.box) <= Slack) {
            m_drawn.clear();  // texts under a dark layer needn't be readable
        }
    }

    // True if a button lies exactly on another one, and so replaces it.
    static bool replaces(const Drawn& look, const Drawn& caption) {
        const auto* upper = dynamic_cast<const CCMenuItem*>(look.node->getParent());
        const auto* lower = dynamic_cast<const CCMenuItem*>(caption.node->getParent());
        return upper && lower && upper != lower && upper->getParent() == lower->getParent() &&
               upper->getPosition() == lower->getPosition() && upper->getContentSize() == lower->getContentSize();
    }

    // True if the picture is opaque at this point. A `CCNinePart` is stretched, so check its middle instead.
    bool isSolidAt(const Drawn& picture, CCPoint at) {
        if (!picture.box.contains(at) || !picture.view.contains(at)) return false;
        if (dynamic_cast<const CCNinePart*>(picture.node)) at = middleOf(picture.box);
        const auto& sprite = static_cast<const CCSprite&>(*picture.node);
        static std::map<std::string, std::optional<Picture>> unpacked;
        const auto [known, isNew] = unpacked.try_emplace(sprite.getTexture()->name());
        if (isNew) known->second = Picture::decode(Files::read(known->first).value_or(""));
        if (!known->second) return false;
        const Picture& pixels = *known->second;
        const CCPoint inside = picture.place.inverse() * at;
        const CCSize size = sprite.getContentSize();
        const float across = inside.x / size.width, up = inside.y / size.height;
        if (!(across >= 0 && across < 1 && up > 0 && up < 1)) return false;
        const CCRect part = sprite.getTextureRect();
        const int x = int(part.origin.x + part.size.width * (sprite.isFlipX() ? 1 - across : across));
        const int y = int(part.origin.y + part.size.height * (sprite.isFlipY() ? up : 1 - up));
        return x >= 0 && y >= 0 && x < pixels.width && y < pixels.height &&
               pixels.pixels[size_t(y * pixels.width + x) * 4 + 3] > 200;
    }

    // Finds the button or background on which a text is written. Skips icons and thin bars, because numbers and names
    // may be wider than they are. But doesn't skip a button as small as an icon if the text is in its middle.
    const Drawn* groundOf(const Drawn& text) {
        for (const Drawn* below = &text; below-- != m_drawn.data();) {
            if (isText(*below) || !isSolidAt(*below, middleOf(text.box))) continue;
            const CCSize size = below->box.size;
            const CCPoint off = middleOf(text.box) - middleOf(below->box);
            const bool isIcon = size.width < 1.4f * size.height && size.height < 130;
            const bool isFilling = size.height < ThickestBar && below->node->getScaleX() < below->node->getScaleY();
            const bool isBar = isFilling || size.height < text.rows[0].size.height + Slack;
            const bool isCaption =
                dynamic_cast<const CCMenuItem*>(below->node->getParent()) && std::hypot(off.x, off.y) < 8;
            if (!isBar && (!isIcon || isCaption)) return below;
        }
        return nullptr;
    }

    static bool collide(const Drawn& one, const Drawn& other) {
        const bool isShadow = one.node->shownText() == other.node->shownText() && overhang(one.box, other.box) < 4;
        for (const CCRect& row : one.rows)
            for (const CCRect& otherRow : other.rows)
                if (!isShadow && isMoreThanSlack(common(row, otherRow))) return true;
        return false;
    }

    bool covers(const Drawn& picture, const Drawn& text) {
        // An emoticon is part of the text, which leaves a gap for it.
        if (picture.node->getParent() == text.node && picture.node->pictureName().starts_with("UI/emoji/"))
            return false;
        // A thin line that isn't much longer than the text strikes out a price.
        const CCSize line = picture.box.size;
        if (line.height < 2 * Slack && line.width < text.box.size.width + 20) return false;
        for (const CCRect& row : text.rows) {
            const CCRect both = common(row, picture.box);
            if (!isMoreThanSlack(both)) continue;
            for (float x = both.origin.x + Slack; x < both.right() - Slack; x += Slack)
                if (isSolidAt(picture, {x, middleOf(row).y})) return true;
        }
        return false;
    }

    static std::string nameOf(const Drawn& drawn) {
        const auto whole = [](float length) { return std::to_string(std::lround(length)); };
        if (!isText(drawn))
            return drawn.node->pictureName() + " (" + whole(drawn.box.size.width) + 'x' + whole(drawn.box.size.height) +
                   ')';
        const std::string text = drawn.node->shownText();
        const CCPoint at = middleOf(drawn.box);
        return '"' + text.substr(0, text.find('\n')) + "\" at " + whole(at.x) + ',' + whole(at.y);
    }

    Transform m_toDesign;
    std::vector<Drawn> m_drawn;  // in drawing order
};

}  // namespace
}  // namespace crowding

std::string crowdedTexts() {
    const CCScene* scene = CCDirector::shared().getRunningScene();
    if (!scene) return {};
    const auto& layers = scene->getChildren();
    for (auto child = layers.rbegin(); child != layers.rend(); ++child) {
        const auto* layer = dynamic_cast<const CCLayer*>(*child);
        if (!layer || !layer->isTouchEnabled()) continue;
        if (crowding::Survey dialog(*layer); dialog.hasTexts()) return dialog.complaints();
    }
    return crowding::Survey(*scene).complaints();
}
