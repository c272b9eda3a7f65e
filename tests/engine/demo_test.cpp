// Tests a dialog with most kinds of nodes that the engine has. Saves two pictures of it in the build folder:
// demo_800x480.png and demo_1280x720.png.
#include <gtest/gtest.h>

#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/CCMenu.h"
#include "engine/CCNinePart.h"
#include "engine/CCProgressBar.h"
#include "engine/CCScrollView.h"
#include "engine/CCTextField.h"
#include "engine/Files.h"
#include "engine/Notifications.h"
#include "engine/Sound.h"
#include "support/Stage.h"

namespace {

constexpr ccColor3B cream{255, 255, 204}, amber{255, 204, 0};

// A dialog laid out for 800×480 units and stretched to the window. Its constructor builds the
// parts, and the public fields let the test read what taps, timers and actions have changed.
class DemoDialog : public CCLayer, public CCKeyHandler {
public:
    DemoDialog() {
        const CCSize window = CCDirector::shared().getWinSize();
        setAnchorPoint({0, 0});
        // The two factors can differ: a window of 1280×720 gives 1.6 and 1.5.
        setScale(window.width / 800, window.height / 480);
        setTouchEnabled(true);
        addChild(make<CCLayerColor>(ccColor4B{20, 30, 45, 255}, 800.f, 480.f), -1);
        put(make<CCLabel>("Engine · 战国 · 전국 · Chiến quốc", 24.f), {400, 455})->setColor(amber);
        // The menu must exist before addButtons runs, because button() adds its items to it.
        m_buttons = put(make<CCMenu>(std::initializer_list<CCMenuItem*>{}, 0, true), {});
        addList();
        addChat();
        addFigures();
        addBars();
        addButtons();
        CCDirector::shared().addKeyHandler(this);
        Notifications::shared().add(this, "paid", Callback<CCObject*>(this, &DemoDialog::paid));
        schedule(&DemoDialog::second, 1);
    }
    // Together with ccTouchBegan, which claims every touch it is offered, this keeps touches on
    // the dialog from reaching nodes behind it.
    void registerWithTouchDispatcher() override { TouchDispatcher::shared().addTargeted(this, 0, true); }
    bool ccTouchBegan(CCTouch*) override { return true; }
    void keyBackClicked() override { removeFromParent(); }
    // Also runs when another scene covers the dialog, so a covered dialog no longer reacts to the
    // back key.
    void onExit() override {
        CCDirector::shared().removeKeyHandler(this);
        CCLayer::onExit();
    }

    int seconds = 0, gold = 1250, chosen = 0;
    CCScrollView* list = nullptr;
    CCTextField* name = nullptr;
    CCSprite* hero = nullptr;

private:
    // Returns the node with its own type, so that a caller can go on with setters that only this
    // type has.
    template <class Node>
    Node* put(Node* node, CCPoint at, int z = 0) {
        node->setPosition(at);
        addChild(node, z);
        return node;
    }
    CCMenuItemSprite* button(const char* caption, CCPoint at, Callback<CCObject*> pressed) {
        auto* item = make<CCMenuItemSprite>(CCSprite::fromFrame("c68_1.png"), CCSprite::fromFrame("c68_2.png"),
                                            CCSprite::fromFrame("c68_3.png"), std::move(pressed));
        auto* label = make<CCLabel>(caption, 18.f);
        // Puts the caption on the item's anchor point. As a child of the item, it moves along with
        // it.
        label->setPosition(item->anchorInPoints());
        item->addChild(label, 1);
        item->setPosition(at);
        m_buttons->addChild(item);
        return item;
    }

    // A list of rows that can be pressed. The size of its visible part is in pixels of the screen, not in points.
    void addList() {
        // In a window of 800×480 both factors are 1 and the corrections below vanish. At 1280×720
        // the visible part becomes 384×315 pixels, and the rows are shifted by -12 and -107.5.
        const float x = getScaleX(), y = getScaleY();
        list = make<CCScrollView>(CCSize{240 * x, 210 * y});
        list->setDirection(CCScrollView::Vertical);
        list->setDivisors(x, y);
        auto* rows = make<CCLayer>();
        auto* menu = make<CCMenu>(std::initializer_list<CCMenuItem*>{}, 0, false);
        for (int i = 0; i < 12; ++i) {
            // Rows count from the top, but y grows upwards: row 1 lies at 440 and row 12 at 0.
            // Twelve rows of 40 fill the content height of 480, and plates of 38 leave a gap of 2.
            const float low = float(11 - i) * 40;
            auto* plate =
                make<CCLayerColor>(i % 2 ? ccColor4B{60, 80, 110, 255} : ccColor4B{45, 60, 85, 255}, 240.f, 38.f);
            plate->setPosition(0, low);
            rows->addChild(plate);
            auto* row =
                make<CCMenuItemLabel>(make<CCLabel>("Row " + std::to_string(i + 1), 18.f), [this, i](CCObject*) {
                    // Rows that are scrolled out of the visible part still exist in the menu.
                    // Without this check, a tap beside the list could choose one of them.
                    if (list->isTouchInView()) chosen = i + 1;
                });
            row->setPosition(50, low + 19);
            menu->addChild(row);
        }
        rows->addChild(menu, 1);
        // The scale moves the rows away from the list's visible part. Move them back.
        rows->setPosition(20 * (1 - x), 215 * (1 - y));
        list->addChild(rows);
        list->setContentSize({240 * x, 480 * y});
        list->setPosition(20 * x, 215 * y);
        // The content is taller than the visible part, so the lowest offset shows its upper end.
        // The list therefore starts with row 1.
        list->setContentOffset(list->minOffset());
        put(list, list->getPosition());
    }

    // Adds a chat line with coloured parts and emoticons, a ticker whose text is clipped at both ends, and a text
    // field.
    void addChat() {
        struct Ticker : CCLayer {
            void visit() override {
                // Both corners are converted, so the clipped area follows the dialog's scale. The
                // Clip object lives until the end of visit and so covers the drawing of the
                // children.
                const CCPoint low = convertToScreen({0, 0}), high = convertToScreen({480, 26});
                const Clip clip({low, {high.x - low.x, high.y - low.y}});
                CCLayer::visit();
            }
        };
        auto* chat = make<CCMarkupLabel>(
            "begin@font @end[World] Zhao: &12 begin@font color=#ffcc00@endthe gates of 邯郸 are "
            "openbegin@/font@end, come all who can &10 begin@font size=26@endnow!begin@/font@end"
            "begin@/font@end",
            18.f, CCSize{480, 0}, AlignLeft);
        chat->setAnchorPoint({0, 1});
        chat->setColor(cream);
        put(chat, {290, 425});
        // The tag text lists the emoticons as "id,x,y", separated by '|'. An empty text skips the
        // loop.
        for (size_t at = 0; at < chat->getTagText().size(); at = chat->getTagText().find('|', at) + 1) {
            int id = 0, x = 0, y = 0;
            std::sscanf(chat->getTagText().c_str() + at, "%d,%d,%d", &id, &x, &y);
            auto* face = CCSprite::fromFile("UI/emoji/emoji_" + std::to_string(id) + ".png");
            // Read the size before setTextureRect below reduces it to one look. The looks are
            // squares side by side, so the strip's height is also the width of a look: a strip of
            // 72×24 would give looks at 0, 24 and 48.
            const CCSize strip = face->getContentSize();
            auto* looks = make<CCAnimation>();
            for (float left = 0; left < strip.width; left += strip.height)
                looks->add(make<CCSpriteFrame>(face->getTexture(), CCRect(left, 0, strip.height, strip.height)));
            face->runAction(Do::forever(Do::animate(looks, 3)));
            // Shows only the first look until the animation sets a frame. Otherwise the whole
            // strip would be visible.
            face->setTextureRect({0, 0, strip.height, strip.height});
            face->setAnchorPoint({0, 0});
            // The y in the tag text is measured down from the top of the label, while a child's
            // position counts up from the bottom.
            face->setPosition(float(x), chat->getContentSize().height - float(y));
            chat->addChild(face);
            // After the last entry, find returns npos, and adding 1 to that gives 0. Without this
            // exit, the loop would start again at the first emoticon and never end.
            if (chat->getTagText().find('|', at) == std::string::npos) break;
        }
        auto* ticker = put(make<Ticker>(), {290, 320});
        ticker->addChild(make<CCLayerColor>(ccColor4B{0, 0, 0, 120}, 480.f, 26.f));
        auto* news = make<CCLabel>("Marquee: this text comes in from the right and leaves on the left", 18.f);
        news->setAnchorPoint({0, 0});
        // Starts just beyond the right end of the ticker, which is 480 wide. At 1500 units in 30
        // seconds it moves 50 units a second and reaches the left end after 9.6 seconds.
        news->setPosition(480, 2);
        news->runAction(Do::moveBy(30, {-1500, 0}));
        ticker->addChild(news);
        name = put(make<CCTextField>("your name", 20.f), {290, 295});
        name->setAnchorPoint({0, 0.5f});
    }

    void addFigures() {
        hero = put(CCSprite::fromFrame("c09_1.png"), {340, 240}, 5);
        // The steps take 0.5 + 0.2 + 0.2 = 0.9 seconds, as the scale and the tint run together.
        // Then arrived stores the 3 as the node's tag, where the test looks for it after 1.2
        // seconds.
        hero->runAction(Do::sequence({Do::moveTo(0.5f, {420, 240}), Do::wait(0.2f),
                                      Do::together({Do::scaleTo(0.2f, 1.4f), Do::tintTo(0.2f, amber)}),
                                      Do::call(this, &DemoDialog::arrived, 3)}));
        auto* twin = put(CCSprite::fromFrame("c09_1.png"), {500, 240});
        twin->setFlipX(true);
        twin->setOpacity(120);
        twin->setRotation(30);
        auto* badge = put(make<CCSprite>(), {580, 240});
        badge->runAction(Do::forever(
            Do::animate(make<CCAnimation>(std::vector<CCSpriteFrame*>{SpriteFrameCache::shared().find("c235_1.png"),
                                                                      SpriteFrameCache::shared().find("c235_2.png")}),
                        0.8f)));
        // Runs beside the animation above. One changes the picture and the other the opacity, so
        // they don't disturb each other.
        badge->runAction(Do::forever(Do::sequence({Do::fadeOut(0.4f), Do::fadeIn(0.4f)})));
    }
    void arrived(CCNode* node, int tag) { node->setTag(tag); }

    void addBars() {
        for (int i = 0; i < 3; ++i) {
            const CCProgressBar::Type types[] = {CCProgressBar::LeftToRight, CCProgressBar::Clockwise,
                                                 CCProgressBar::Counterclockwise};
            auto* bar =
                put(make<CCProgressBar>(CCSprite::fromFrame("c208_1.png"), types[i]), {350 + 140 * float(i), 180});
            // Fills each bar from 0 to 70 percent within a second by calling its setter with the
            // values in between.
            bar->runAction(Do::between(1, 0, 70, Callback<float>(bar, &CCProgressBar::setPercentage)));
        }
        m_clock = put(make<CCLabelBMFont>("0:00", "fonts/arial16.fnt"), {700, 180});
        m_gold = put(make<CCLabelAtlas>("1250", "UI/atlas_d873.png", 22, 26, '0'), {660, 200});
        auto* plate = put(make<CCNinePart>(SpriteFrameCache::shared().find("c68_1.png"), 8.f), {700, 240}, -1);
        plate->setContentSize({130, 70});
        auto* shown = put(CCSprite::fromFrame("c208_1.png"), {610, 130});
        shown->setAnchorPoint({0, 0.5f});
        shown->setShownWidth(60);
    }

    void addButtons() {
        // The button doesn't know the dialog. The notification reaches paid() through the
        // registration in the constructor.
        button("Pay 50", {110, 60}, [](CCObject*) { Notifications::shared().post("paid"); });
        button("Next", {250, 60}, [](CCObject*) { CCDirector::shared().replaceScene(make<CCScene>(), 1.2f); });
        button("Show", {390, 60}, [](CCObject*) { CCDirector::shared().pushScene(make<CCScene>()); });
        // It can do without a callback because it is disabled. The test taps it, and the gold must
        // stay at 1200.
        button("Disabled", {530, 60}, nullptr)->setEnabled(false);
        put(make<CCLabel>("貂\n蝉", 20.f), {740, 80})->setColor(amber);
    }
    void paid(CCObject*) {
        m_gold->setString(std::to_string(gold -= 50));
        auto* note = put(make<CCLabel>("-50", 30.f), {700, 260}, 100);
        // Begins at zero so that the label springs up to full size. It removes itself after 0.5 +
        // 1 seconds, so it is visible 0.3 seconds after the payment and gone 2 seconds later.
        note->setScale(0);
        note->runAction(Do::sequence({Do::elasticOut(Do::scaleTo(0.5f, 1)), Do::fadeOut(1), Do::remove()}));
    }
    void second(float) {
        ++seconds;
        m_clock->setString("0:0" + std::to_string(seconds % 10));
    }

    CCMenu* m_buttons = nullptr;
    CCTextNode *m_clock = nullptr, *m_gold = nullptr;
};

class Demo : public testing::TestWithParam<CCSize> {
protected:
    // The stage must be declared before the dialog, whose constructor already asks the director
    // for the window size. Members are created in this order and destroyed in reverse.
    Stage stage{GetParam()};
    Ref<DemoDialog> dialog = make<DemoDialog>();
    Demo() { stage.scene()->addChild(dialog, 50); }
};

TEST_P(Demo, ADialogWithManyKindsOfNodesReactsToTapsAndDrags) {
    stage.run(1.2f);
    EXPECT_EQ(dialog->seconds, 1);
    EXPECT_EQ(dialog->hero->getTag(), 3);

    // Taps the third row, drags the list, and taps another row.
    stage.tap("Row 3");
    EXPECT_EQ(dialog->chosen, 3);
    // Drags the list up by 80, the height of two rows, in steps of 10 with a frame after each. The
    // touch begins on the rows, but letting go after a drag must not count as a press, so chosen
    // stays 3.
    stage.touchDown({60, 250});
    for (float y = 260; y <= 330; y += 10) {
        stage.touchMove({60, y});
        stage.frame();
    }
    stage.touchUp({60, 330});
    EXPECT_EQ(dialog->chosen, 3);
    stage.run(2);
    // Further rows have moved up by now. Only a number above 3 is required, not a certain row, so
    // the test doesn't depend on where exactly the list comes to rest.
    stage.tap({50, 390});
    EXPECT_GT(dialog->chosen, 3);

    // The inserted text names no field. It goes to the one that is attached to the keyboard, so
    // this call must come first.
    dialog->name->attachToKeyboard();
    Keyboard::shared().insert("王 Zhao");
    stage.tap("Pay 50");
    stage.tap("Disabled");
    stage.run(0.3f);
    EXPECT_TRUE(stage.shows("-50"));
    EXPECT_TRUE(stage.shows("1200"));
    // Taken while the "-50" is still visible, so the picture contains it. The window size in the
    // name keeps the two runs from overwriting each other's picture.
    stage.shoot(Files::package() + "../demo_" + std::to_string(int(GetParam().width)) + 'x' +
                std::to_string(int(GetParam().height)) + ".png");
    stage.run(2);
    EXPECT_FALSE(stage.shows("-50"));

    // The dialog's timers must stop while another scene covers it. Afterwards, the back key closes the dialog.
    stage.tap("Show");
    // Read only after the tap, so that a second that passes during the tap isn't mistaken for one
    // counted under the other scene.
    const int seconds = dialog->seconds;
    stage.run(3);
    EXPECT_EQ(dialog->seconds, seconds);
    EXPECT_FALSE(dialog->isRunning());
    CCDirector::shared().popScene();
    // Long enough for one more tick, but not for two. The 3 seconds under the other scene must not
    // be made up for.
    stage.run(1.1f);
    EXPECT_EQ(dialog->seconds, seconds + 1);
    // onExit removed the dialog as a key handler when it was covered, and only its constructor
    // adds it. Without this line, the back key wouldn't reach it.
    CCDirector::shared().addKeyHandler(dialog);
    CCDirector::shared().backKey();
    EXPECT_EQ(dialog->getParent(), nullptr);
    stage.frame();
    // The one reference left is the fixture's own. A higher count would mean that something still
    // holds the closed dialog.
    EXPECT_EQ(dialog->retainCount(), 1u);
}

// The sizes have different proportions. In the second one the factors for x and y differ, so a
// mix-up of the two can show.
INSTANTIATE_TEST_SUITE_P(, Demo, testing::Values(CCSize{800, 480}, CCSize{1280, 720}),
                         [](const auto& size) { return "Width" + std::to_string(int(size.param.width)); });

}  // namespace
