// Shows what somebody says at the school, with a portrait. A tap leads to the next page, or closes the layer after the
// last one. The first page also ends after two seconds. A new layer replaces the previous one.
#pragma once
#include "features/school/School.h"
#include "ui/Dialog.h"

class showConmentLayer : public Dialog {
public:
    // Replaces "XX" in the texts by the child's name. All pages after the first show `secondPortrait`, if there is one.
    static void say(const School::Child& child, std::vector<std::string> pages, const std::string& portrait,
                    const std::string& secondPortrait = "");
    static void say(const School::Child& child, const std::string& text) {
        say(child, {text}, School::portraitOf(child));
    }
    showConmentLayer(std::vector<std::string> pages, const std::string& portrait, std::string secondPortrait);

private:
    void ccTouchEnded(CCTouch*) override { closeSchedule(0); }
    void closeSchedule(float);
    void showPortrait(const std::string& file);

    const std::vector<std::string> m_pages;
    const std::string m_secondPortrait;
    size_t m_page = 0;
    CCSprite* m_frame;
    CCLabel* m_text;
};
