/*
 * Puts a speech on the screen and pages through it. `say` prepares the texts and keeps to one
 * layer at a time by means of a fixed tag, and `closeSchedule` serves both the timer and the taps.
 */
#include "features/school/showConmentLayer.h"

#include "ui/Overlay.h"

void showConmentLayer::say(const School::Child& child, std::vector<std::string> pages, const std::string& portrait,
                           const std::string& secondPortrait) {
    constexpr int commentTag = 880705;
    // The constructor reads the first page, so there must be one. An empty speech also leaves a
    // layer that is already open alone.
    if (pages.empty()) return;
    for (std::string& page : pages) CCDataTools::replaceStr(page, "XX", child.name.str());
    closeOverlay(commentTag);
    addToScene(make<showConmentLayer>(std::move(pages), portrait, secondPortrait), 56)->setTag(commentTag);
}

showConmentLayer::showConmentLayer(std::vector<std::string> pages, const std::string& portrait,
                                   std::string secondPortrait)
    : m_pages(std::move(pages)), m_secondPortrait(std::move(secondPortrait)) {
    const Harem::SpeechPanel speech(*this, m_pages[0]);
    m_frame = speech.frame;
    m_text = speech.text;
    showPortrait(portrait);
    scheduleOnce(&showConmentLayer::closeSchedule, 2);
}

void showConmentLayer::showPortrait(const std::string& file) {
    // A path that ends in a slash names no picture. In both cases the present portrait stays.
    if (file.empty() || file.ends_with('/')) return;
    m_frame->removeAllChildren();
    addPicture(m_frame, file, {.scale = 0.8f})->setContentSize({96, 96});
}

void showConmentLayer::closeSchedule(float) {
    // After an early tap the timer would still be running and would cut the second page short.
    unschedule(&showConmentLayer::closeSchedule);
    if (++m_page >= m_pages.size()) return removeFromParent();
    m_text->setString(m_pages[m_page]);
    showPortrait(m_secondPortrait);
}
