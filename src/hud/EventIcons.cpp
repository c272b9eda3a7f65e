/*
 * Turns the rows of `eventIcons` into buttons and keeps them up to date. `refresh` tests each row,
 * creates a button when it is first needed, hides it when its event is over and moves the visible
 * ones together. A second `refresh` updates the picture, light and countdown of one icon. The fold
 * button hides or shows them all through a flag in `G`, which outlives this object.
 */
#include "hud/EventIcons.h"

#include "engine/CCLabelBMFont.h"
#include "features/newbie_guides/CCNewBieGuide.h"
#include "hud/CCGamePublicWidget.h"
#include "state/overlay.h"

// The position of each icon. The first four lie beside the fold button. Below them are rows of nine.
static CCPoint getRandPos(int k) {
    // Icon 0 is at x = 576, because the fold button occupies 637. Icon 4 starts the first full row
    // at (637, 403), and icon 13 the next one at (637, 342).
    constexpr int first = 4, row = 9, step = 61;
    if (k < first) return {float(637 - step * (k + 1)), 464};
    return {float(637 - step * ((k - first) % row)), float(403 - step * ((k - first) / row))};
}

// `m_icons` has one record for each row of the table, and both are read with the same index.
EventIcons::EventIcons(CCGamePublicWidget& hud) : m_hud(hud), m_icons(eventIcons().size()) {
    const auto addFold = [&](const char* frames) {
        auto* button = hud.addTextBtn(hud.m_topMenu, {0, frames, "", {637, 464}}, {this, &EventIcons::fold});
        button->setAnchorPoint(TopLeft);
        return button;
    };
    // Both buttons lie at the same place, and `showFolded` makes just one of them visible.
    m_foldButton = addFold("f197");
    m_unfoldButton = addFold("f198");
    showFolded();
}

void EventIcons::fold() {
    G::s_isTopWidgetShow = !G::s_isTopWidgetShow;
    showFolded();
}
void EventIcons::showFolded() {
    show(m_foldButton, G::s_isTopWidgetShow);
    show(m_unfoldButton, !G::s_isTopWidgetShow);
    setVisible(G::s_isTopWidgetShow);
}

void EventIcons::refresh() {
    endEvents();
    if (isTouched()) return;  // otherwise the icons could move away under the finger
    const int level = G::mainLevel();
    // Counts only the visible icons, so hidden ones leave no gap.
    int place = 0;
    for (size_t i = 0; i < m_icons.size(); ++i) {
        const EventIcon& icon = eventIcons()[i];
        Shown& shown = m_icons[i];
        const bool isShown = level >= icon.level && icon.isShown();
        // Must be read before the call below, which creates the button.
        const bool comesUp = isShown && !shown.item;
        if (isShown) refresh(icon, shown);
        // A row that has never been shown has no button yet, so there is nothing to hide.
        if (!shown.item) continue;
        show(shown.item, isShown);
        if (isShown) shown.item->setPosition(getRandPos(place++));
        if (comesUp && icon.open == Openers::menuWarFight && isVisible() && CCNewBieGuide::takeFirstVisit("75", 0))
            delayFirstWarFightDialog(shown.item->getPosition());
    }
}

void EventIcons::delayFirstWarFightDialog(CCPoint icon) {
    auto* guide = make<CCNewBieGuide>(false);
    guide->loadStep("75", 0, 0, {400, 160});
    guide->showCircle(icon + CCPoint{27.5f, -28}, 0.75f, true);
    guide->showJT(icon + CCPoint{27.5f, -58}, 180);
    add(&m_hud, guide, {}, 50)->beginShow();
}

void EventIcons::refresh(const EventIcon& icon, Shown& shown) {
    const auto [frames, title] = icon.lookNow ? icon.lookNow() : icon.look;
    // True for a new icon, and also if `lookNow` gives another picture than before. The button is
    // then built anew. Its light and countdown were attached to the old one, so the record is
    // reset and they are added again below.
    if (shown.picture != frames.normal) {
        discard(shown.item);
        shown = {frames.normal};
        shown.item = m_hud.addButton(this, {0, frames, "", {}}, icon.open);
        addSpriteFrame(shown.item, title.frame, {title.x, 5})->setScale(title.scale);
    }
    const CCPoint centre = middle(shown.item);
    if (icon.isMarked) {
        // The light is created once and then only switched on and off, so the animation isn't
        // added again at each refresh.
        if (!shown.light) shown.light = addAnimation(shown.item, "UI/MainUI.plist", "ts_", 13, centre + CCPoint{2, 0});
        shown.light->setVisible(icon.isMarked());
    }
    if (icon.timer.left) {
        const int64_t left = icon.timer.left();
        if (!shown.time) {
            shown.time = add(shown.item, make<CCLabelBMFont>("", icon.timer.font), {centre.x, icon.timer.y});
            shown.time->setScale(icon.timer.scale);
        }
        // When the time is up, the text is emptied instead of showing zero or a negative time.
        shown.time->setString(left > 0 ? icon.timer.write(left) : "");
    }
}
