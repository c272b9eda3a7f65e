// What a child or its teacher says. It goes on to its next page, or closes, at a tap; the first page also after two
// seconds. A new one takes the place of the last.
#pragma once
#include "features/school/School.h"
#include "ui/Dialog.h"

class showConmentLayer : public Dialog {
public:
    // "XX" stands for the child's name. The later pages have the second portrait, if there is one.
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
