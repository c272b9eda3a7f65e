/*
 * Shows a text and a title on a plate in the director's overlay, above a dimmed background. The
 * box sizes the plate to fit its words, takes touches itself and removes itself when one ends.
 */
#include "engine/MessageBox.h"

#include <limits>

#include "engine/CCDirector.h"
#include "engine/CCLabel.h"
#include "engine/Log.h"

namespace {

class MessageBox : public CCLayerColor {
public:
    MessageBox(const std::string& text, const std::string& title) : CCLayerColor({0, 0, 0, 150}) {
        const CCSize window = getContentSize();
        const float width = std::fmin(window.width * 0.7f, 560);
        auto* heading = make<CCLabel>(title, 22.f);
        auto* words = make<CCLabel>(text, 18.f, CCSize{width - 40, 0}, AlignLeft);
        // For a heading 26 high and a text 100 high, the plate is 186 high, with the heading at
        // 156 and the text at 70.
        const float height = words->getContentSize().height + heading->getContentSize().height + 60;
        auto* plate = make<CCLayerColor>(ccColor4B{40, 40, 44, 255}, width, height);
        plate->setPosition((window.width - width) / 2, (window.height - height) / 2);
        heading->setPosition(width / 2, height - 30);
        words->setPosition(width / 2, 20 + words->getContentSize().height / 2);
        plate->addChild(heading);
        plate->addChild(words);
        addChild(plate);
        setTouchEnabled(true);
    }
    void registerWithTouchDispatcher() override {
        TouchDispatcher::shared().addTargeted(this, std::numeric_limits<int>::min(), true);
    }
    // Doesn't look at the position, so a tap beside the plate closes the box, too.
    bool ccTouchBegan(CCTouch*) override { return true; }
    void ccTouchEnded(CCTouch*) override { removeFromParent(); }
};

}  // namespace

void showMessageBox(const std::string& text, const std::string& title) {
    logLine("%s%s%s", title.c_str(), title.empty() ? "" : ": ", text.c_str());
    CCDirector::shared().getOverlay()->addChild(make<MessageBox>(text, title));
}
