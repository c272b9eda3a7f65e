/*
 * Tells a special event: the constructor collects its pages and appends the outcome for the
 * child's temperament, and `turnPage` moves on by tap or, in an automatic run, by timer. After the
 * last page an animation may play, then `animationEnd` reports the gain, calls the callback and
 * removes the layer. `m_next` grows with every call, so further taps during the animation do
 * nothing.
 */
#include "features/school/awakening/CCAwakenSpecialEvtDilog.h"

#include "features/school/awakening/Awakening.h"
#include "ui/AutoRun.h"

CCAwakenSpecialEvtDilog::CCAwakenSpecialEvtDilog(int eventId, const School::Child& child, Callback<> ended)
    : m_ended(std::move(ended)), m_portrait(School::portraitOf(child)) {
    const CCXMLData event = CCDataTools::getSpecialEvtInfoById(eventId);
    CCSprite* panel = addSprite(this, "UI/a/a311.png", {400, 240}, Middle, 1);
    m_frame = addSprite(panel, "UI/a/a168.png", {90, 120});
    m_frame->setScale(1.2f);
    Awakening::addLeft(*this, panel, "<" + event.text("name") + ">", {420, 180}, 500, {255, 226, 151}, 20);
    m_text = addMultiLineLabel(panel, "", {400, 200}, {370, 120}, White, AlignLeft, 18);
    m_pages = event.children("Content");
    m_outcome = event.child("Type", "type", int(child.temperamentId));
    if (m_outcome) m_pages.push_back(m_outcome);
    // Without pages the first call could already end the event and remove the layer. That has to
    // wait until the constructor is done and the layer has a parent.
    if (m_pages.empty())
        scheduleOnce(&CCAwakenSpecialEvtDilog::turnPage);
    else
        turnPage();
}

void CCAwakenSpecialEvtDilog::turnPage(float) {
    const size_t page = m_next++;
    if (page < m_pages.size()) {
        addPicture(m_frame, m_pages[page] == m_outcome ? m_portrait : "Image/ChildTrain/xl049.jpg",
                   {.scale = 0.8f, .z = 1, .placeholder = ""});
        m_text->setString(m_pages[page].text("content"));
        if (AutoRun::training.isOn()) scheduleOnce(&CCAwakenSpecialEvtDilog::turnPage, 0.4f);
    } else if (page == m_pages.size()) {
        static constexpr const char* effects[] = {"QT140_00", "QT139_00", "QT138_00"};
        const int rate = m_outcome.number("rate");
        // Rates 1 to 3 pick an animation, for example QT139_00 for 2. Any other rate ends the
        // event without one.
        if (rate < 1 || rate > 3) return animationEnd();
        School::play(m_frame, Awakening::FirstSheet, effects[rate - 1], 15, {200, 200}, [this] { animationEnd(); });
    }
}
void CCAwakenSpecialEvtDilog::animationEnd() {
    if (m_outcome) toast(game_str("wifeandson.awaken.text35", "+" + m_outcome.text("maxValue")));
    // The callback comes first, because removing the layer may destroy it together with `m_ended`.
    m_ended();
    removeFromParent();
}
