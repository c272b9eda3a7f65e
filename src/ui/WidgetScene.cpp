// Shows most widgets on four pages. Look at these pages after you have changed a widget. The script command
// `open WidgetScene` opens them (docs/driving.md).
#include "engine/CCDirector.h"
#include "engine/CCLabelBMFont.h"
#include "engine/CCProgressBar.h"
#include "state/Reward.h"
#include "ui/AmountBox.h"
#include "ui/BlockTouchLayer.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogBase2.h"
#include "ui/CCDialogUiExt.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCEnterProgress.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCProgress.h"
#include "ui/CCScrollLayer.h"
#include "ui/CCSuspensionLayer.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/CNoTouchProgress.h"
#include "ui/HelpText.h"
#include "ui/PanelDialog.h"
#include "ui/Slider.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "ui/TextLines.h"
#include "ui/VerticalLabel.h"

namespace {

// Background and title that the pages share. Both base classes are complete before the body of the
// constructor runs, so it can already add children and labels. `Widgets` keeps its default box
// width of 0, so the alignment of a label sets its anchor.
class Page : public CCLayer, public Widgets {
protected:
    explicit Page(const std::string& title) {
        addSprite(this, "UI/a/a107.png", {400, 240});
        addLabel(this, title, {400, 455}, Gold, 20);
    }
};

class PicturesPage : public Page {
public:
    PicturesPage() : Page("Texts and pictures") {
        addLabel(this, "Left", {60, 410}, Straw, AlignLeft);
        addLabel(this, "Centre", {60, 385}, Cream, AlignCentre);
        addLabel(this, "Right", {60, 360}, Sand, AlignRight);
        // The box is 200 points wide and has the height 0, so the label grows with the number of
        // its lines.
        addMultiLineLabel(this, "Several lines, as many as the text needs, wrapped at the width of their box", {200, 0},
                          {220, 385}, White, AlignLeft);
        addRow(this, {{"Zhao ", Red}, {"beats ", White}, {"Cao", Lime}}, {440, 410});
        addLabelLine(this, {370, 392}, 16, LeftMiddle, {{"Level ", Cream}, {"12", Amber}});
        addLabels(this, {{"These words ", Straw}, {"take ", Leaf}, {"two lines", Red}}, {370, 360}, 120, 16);
        add(this, CCMutableLabel::create({{"Merit ", "0xffffcc"}, {"640", "0xffcc00"}}), {370, 315});
        add(this, make<CCLabelAtlas>("2048", "UI/atlas_d873.png", 22, 26, '0'), {560, 395});
        add(this, make<CCLabelBMFont>("1024", "fonts/arial16.fnt"), {680, 408});
        // The box is 9 bytes × 16 = 144 points wide and centred at 600, so the text ends at 672
        // and not at 600.
        addRightLabel(this, "Ends here", {600, 360}, Yellow);

        CCSprite* frame = addSprite(this, "UI/a/a645.png", {90, 250});
        CDialogButtonWidget::addGeneralTag(addPicture(frame, "Image/General/zhaofeng.png"), 5);
        addSpriteFrame(this, "d696.png", {190, 250});
        // Uses the defaults: the tag is -1 and the animation loops, so `OnAnimationEnd` isn't
        // called for it.
        addAnimation(this, "Image/Anim/QT125.plist", "QT125_00", 11, {280, 250});
        // This object lives only until the constructor ends. What stays on the page is the sprite
        // that it hands out.
        CDialogProPertyWidget property;
        property.setSprite("UI/a/a542_01.png", 14);
        property.setPropertyName("Points");
        property.setPropertyValue("75");
        add(this, property.getSprite(), {350, 265});

        // The bars stand at x = 120, 300 and 480. All have the same percentage, so only the
        // direction of filling differs.
        float x = 120;
        for (auto type : {CCProgressBar::LeftToRight, CCProgressBar::Clockwise, CCProgressBar::Counterclockwise}) {
            add(this, make<CCProgressBar>(makeSprite("c57_1.png"), type), {x, 140})->setPercentage(70);
            x += 180;
        }
        add(this, make<BlockTouchLayer>(ccColor4B{255, 0, 0, 125}, CCRect{640, 100, 100, 80}), {640, 100});
    }
};

// Puts several menu classes side by side with the same two buttons each, so that their handling of
// touches can be compared. Presses that arrive at `OnClick` are written into one label.
class ButtonsPage : public Page {
public:
    // The label is made in the initializer list, after `Page` and before any button exists, so
    // `OnClick` always finds it.
    ButtonsPage() : Page("Buttons and typing"), m_said(addLabel(this, "Press something", {400, 60}, Lime, 18)) {
        auto* longPress = make<MyMenuLongPress>();
        longPress->setNeedLong(true);
        addRowOf(make<MyMenu>(), "Does not swallow", 0);
        addRowOf(make<MyMenuNotPass>(), "Swallows", 1);
        addRowOf(make<MyMenuHighProperty>(), "Above all dialogs", 2);
        addRowOf(make<MyRadioMenu>(), "One stays chosen", 3);
        addRowOf(longPress, "Held or tapped", 4);
        addRowOf(make<MyTouchEventMenu>(), "Down and up", 5);

        // The tags here start at 20, because the rows above use 0 to 11. A shared tag would make
        // two buttons look alike in the message.
        auto* menu = add(this, make<MyMenuNotPass>());
        addTextBtn(menu, {20, {"c68", 3}, "comfirm", {700, 400}, White});
        // The 3 in the frames adds a picture for the disabled state, which this button shows.
        addTextBtn(menu, {21, {"c68", 3}, "cancel", {700, 350}, White})->setEnabled(false);
        addLabelBtn(menu, 22, "Only a text", {700, 310}, Lime, 18);

        // The touch area is centred on the frame: from 620 to 780 horizontally, and 20 points up
        // and down from `y`. If you move the frame, move the area with it.
        const auto addField = [this](float y, const std::string& prompt) {
            addSpriteFrame(this, "c57_1.png", {700, y});
            return addTextField(
                this, {.at = {700, y}, .touchArea = {620, y - 20, 160, 40}, .placeholder = prompt, .most = 8});
        };
        addField(250, "Name");
        addField(190, "Number")->setIsOnlyNum(true);
        addField(130, "Password")->setIsPassWordMode(true);
    }
    // The running number changes with each press. Without it, a second press of the same button
    // would leave the text as it is.
    void OnClick(int tag) override {
        m_said->setString("Pressed: " + to_str(tag) + " for the " + to_str(++m_times) + ". time");
    }

private:
    // Gives each row two tags of its own: row 3 gets 6 and 7. Row 0 lies at y = 400, and row 5 at
    // 400 - 52 × 5 = 140.
    void addRowOf(CCMenu* menu, const std::string& name, int row) {
        const float y = 400 - 52 * float(row);
        addLabel(this, name, {40, y}, Straw, AlignLeft);
        add(this, menu);
        addTextBtn(menu, {2 * row, "c57", "comfirm", {290, y}});
        addTextBtn(menu, {2 * row + 1, "c57", "cancel", {460, y}});
    }

    CCLabel* m_said;
    int m_times = 0;
};

// A list for the example dialogs below.
class Rows : public CCDialogViewUiExt {
public:
    explicit Rows(CCPoint first) : m_first(first) {}

private:
    // The direction decides both the step between rows and the returned size. Twelve rows of 30
    // points need 360 in height, and twelve steps of 90 points need 1080, which 1100 covers.
    // Change the number of rows and these sizes together.
    CCSize OnInit() override {
        auto* menu = add(m_content, make<MyMenu>());
        const bool isWide = getDirection() == Horizontal;
        for (int i = 0; i < 12; ++i)
            addLabelBtn(menu, i, "Row " + to_str(i + 1),
                        m_first + (isWide ? CCPoint{90, 0} : CCPoint{0, -30}) * float(i), White, 18);
        return isWide ? CCSize{1100, 0} : CCSize{0, 360};
    }
    // The list doesn't know its dialog, so it posts the row under a name. Tags start at 0 but the
    // captions at 1, hence the addition: tag 0 is reported as row 1. `PagedDialog` uses the same
    // list without subscribing.
    void OnClick(int tag) override { PostObserver("WidgetScene::row", tag + 1); }

    CCPoint m_first;  // position of the first row in `m_content`
};

// Exercises rebuilding, two scrolling lists and observers in one dialog. The enumerators are the
// tags of its buttons.
class NewerDialog : public CCDialogUiExt<NewerDialog> {
    enum { CloseButton, Question, Again };

    void OnInit() override {
        // This name must be the same as in `Rows::OnClick`, or the taps on rows don't arrive here.
        AddObserver("WidgetScene::row");
        CCSprite* panel = addSprite(this, "UI/a/a141.png", {400, 240});
        addLabel(panel, "Built " + to_str(++m_built) + " times", {middle(panel).x, 268}, Straw, 18);
        // The z-order 50 keeps the buttons above the panel, which has 0.
        auto* menu = add(this, make<MyMenuNotPass>(), {}, 50);
        addTextBtn(menu, {CloseButton, "c52", "", {630, 375}});
        addTextBtn(menu, {Question, "c57", "notice", {540, 290}});
        addTextBtn(menu, {Again, "c57", "comfirm", {540, 230}});
    }
    // Both lists post under the same name, so `OnObserver` learns the row but not which list it
    // came from.
    void OnInitScrollView(std::vector<InitViewStu>& views) override {
        views.push_back({make<Rows>(CCPoint{210, 110}), {180, 165}, {200, 180}, 1});
        views.push_back({make<Rows>(CCPoint{200, 47}), {180, 110}, {440, 45}, 2, CCScrollView::Horizontal});
    }
    // Rebuilding is tried in two ways: from the callback of a message box, and directly from the
    // press of a button that belongs to the dialog being rebuilt.
    void OnClick(int tag) override {
        if (tag == CloseButton) Close();
        if (tag == Question) ask("Build it anew?", [this] { Refresh(); });
        if (tag == Again) Refresh();
    }
    // The row already counts from 1, so it is shown unchanged.
    void OnObserver(const std::string&, int row) override {
        m_notices->showMsgCont("Row " + to_str(row), "0x66ff00", {400, 240});
    }

    // Counts the runs of `OnInit` on this object. If a rebuild created a new object instead, the
    // text would stay at 1.
    int m_built = 0;
};

class OlderDialog : public CCDialogBase1 {
public:
    OlderDialog() : CCDialogBase1(false) {
        addLabel(this, "A full-screen dialog with its tabs", {400, 240}, Straw, 18);
    }
};

// Shows a panel, a list and a pager together. The list doesn't depend on the chosen page.
class PagedDialog : public PanelDialog {
public:
    PagedDialog() {
        addPanel("UI/a/a656.png");
        addList(make<Rows>(CCPoint{190, 65}), {150, 120}, {400, 250});
        // The callback reads `m_pager` through `this` when it runs. Capturing the pointer itself
        // would copy it before it is set, because the pager is still being made here. It must
        // therefore not run before the assignment is done.
        m_pager = add(this, make<Pager>(CCPoint{330, 80}, CCPoint{470, 80}, CCPoint{400, 80},
                                        [this](int page) { m_pager->show(page, 7); }));
        m_pager->show(1, 7);
    }

private:
    Pager* m_pager;
};

class ExplainingDialog : public CCDialogUiExt<ExplainingDialog> {
    void OnInit() override {
        std::vector<std::string> rules;
        // Counts from 1 because the number becomes part of the text, from "1." to "12.".
        for (int i = 1; i <= 12; ++i)
            rules.push_back(to_str(i) +
                            ". A rule of the game, told at such length that it takes more than one line of the list, "
                            "which scrolls once the rules are many.");
        addHelp(*this, {.titleKey = "notice"}, {.paragraphs = rules, .gap = 8});
    }
};

// Offers one button for each box, toast or dialog. Openers that call `ask`, `askOnce` or `tell`
// capture the page, because it is the asker to which their boxes belong. The others work without
// it.
class DialogsPage : public Page {
public:
    DialogsPage() : Page("Boxes, toasts and dialogs") {
        // These helpers fetch the shared layers at each press, not once when the page is built.
        // They are locals of the constructor, so the openers below copy them with `[=]`. A
        // reference would dangle as soon as the constructor has returned.
        const auto notices = [] { return CCNoticeLayer::sharedNoticeLayer(); };
        const auto tips = [] { return CCSuspensionLayer::sharedLayer(); };

        // Uses a real kind of question. A tick in the box sets the flag that the game itself reads
        // for this kind, and from then on this button only shows the toast.
        addOpener("Question", [this] { askOnce(CostNotice::LevyCoolDown, [] { toast("Bought"); })->costNotice(20); });
        addOpener("Warning", [this] {
            ask([] {})
                ->setStr1("Two armies stand at the gate. Whoever leaves now loses the city with all that is in it.")
                ->OkNoticeExt("There is no way back");
        });
        addOpener("Sale", [this] { ask([] {})->setItemOp("lk.appiont.text1", 3, "lk.appiont.text2"); });
        // The amount box needs a dialog to live in, so a bare `Dialog` is put on the scene first.
        // The amount starts at 1 and may rise to 40.
        addOpener("How many?", [] {
            const auto order = [](int amount) { toast("Ordered: " + to_str(amount)); };
            addAmountBox(*addToScene(make<Dialog>()), {.most = 40}, nullptr, order)->inKhaki()->set(1);
        });
        addOpener("Recharge", [this] { ask([] {})->prePayNotice(); });
        addOpener("Notice", [this] { tell("The harvest is in."); });
        // Fires several kinds of messages in one press. The first three are aimed at the same
        // point, which shows how they get along.
        addOpener("Toasts", [=] {
            toast("A toast", Straw);
            notices()->showReward(Reward::Item, 3, {400, 240});
            notices()->showBattleReward("You get ", " for it", "merit*5", "0xffffcc", "0xffcc00", {400, 240});
            notices()->showCollectionRes4(120);
        });
        addOpener("Power", [=] { notices()->showFightForceIncrease(1, 1000, 80); });
        addOpener("Tip", [=] { tips()->showSuspensionMsg("Bronze sword*2", {780, 240}, false); });
        addOpener("Long tip", [=] {
            tips()->showSuspensionMsgMultiLine(
                "What it does takes more than one line to tell, so that the plate has to "
                "grow with its text.",
                {400, 470}, false);
        });
        // The indicator is opened first, and then the text is set on the one that is open.
        addOpener("Waiting", [] {
            CCProgress::openProgress();
            CCProgress::getProgress()->setText("pretext.entergame.text2", "3/12");
        });
        addOpener("Automatic", [] { CNoTouchProgress::openProgress(); });
        addOpener("Loading bar", [] { addToScene(make<CCEnterProgress>())->setStep(60, false); });
        addOpener("Newer dialog", [] { NewerDialog::addDialogToScene(); });
        // `addToScene` returns the node with its own type, so the tab can be chosen in the same
        // expression, after the dialog has joined the scene.
        addOpener("Older dialog", [] { addToScene(make<OlderDialog>())->setDialogTopTag(Tab::Storage); });
        addOpener("Panel with pages", [] { addToScene(make<PagedDialog>()); });
        addOpener("Titled dialog", [] { addToScene(make<CCDialogBase2>())->setTitle("A dialog with a title"); });
        addOpener("Help", [] { ExplainingDialog::addDialogToScene(); });
        // Makes one toast for each reward that the text yields, so several are requested at once.
        addOpener("Rewards", [] {
            for (const Reward& reward : Reward::readAll("6x3x2,1x0x500")) toast("You get " + reward.caption());
        });
        addOpener("Dialog layer", [] { addToScene(make<CCDialogLayer>()); });
    }

private:
    // Fills a grid of four columns from the top left. The first button is at {130, 380}, the fifth
    // begins the second row at {130, 315}, and the twentieth is at {670, 120}. The row comes from
    // an integer division, which must happen before the conversion to float. A seventh row would
    // lie at y = -10, below the page.
    void addOpener(const std::string& name, Callback<CCObject*> open) {
        const CCPoint at{130 + 180 * float(m_openers % 4), 380 - 65 * float(m_openers / 4)};
        // Calls `makeButton` directly, because the name is the caption itself. `addTextBtn` would
        // look it up as a key in the text tables.
        add(m_menu, makeButton({"c57"}, name, Straw, 16, {}, std::move(open)), at);
        ++m_openers;
    }

    // This initializer runs after `Page` has been built and before the constructor's body, so
    // `addOpener` can use the menu from its first call.
    CCMenu* m_menu = add(this, make<MyMenuNotPass>());
    int m_openers = 0;
};

class AmountsPage : public Page {
public:
    AmountsPage() : Page("Amounts and rewards") {
        // The z-order 2 keeps the buttons above the sprites that are added later with 0.
        auto* menu = add(this, make<MyMenu>(), {}, 2);
        // Made before the amount input, whose callback keeps this pointer. For a count of 40 it
        // writes "40 for 400 gold".
        CCLabel* cost = addLabel(this, "", {400, 335}, Cream, 18);
        auto* amount = addAmountInput(this, {.most = 40, .repeats = true}, [cost](int count) {
            cost->setString(to_str(count) + " for " + to_str(10 * count) + " gold");
        });
        addSprite(this, "UI/a/a318.png", {290, 385});
        amount->addField(this, {.at = {168, 385}, .touchArea = {160, 365, 250, 40}, .anchor = LeftMiddle, .size = 26},
                         Sand);
        amount->addButton(menu, {AmountInput::Plus, "c63", "", {470, 385}}, "d388.png");
        amount->addButton(menu, {AmountInput::Minus, "c63", "", {545, 385}, White, 24}, "-");
        amount->addButton(menu, {AmountInput::Most, "c62", "dialog.cg.text16", {630, 385}});
        amount->set(1);

        CCLabel* percent = addLabel(this, "40%", {520, 270}, Cream, 18);
        CCSprite* track = addSpriteFrame(this, "b51_1.png", {400, 270});
        // Anchored at its left edge, so that the bar grows to the right when it is stretched. It
        // is a child of the track, so its position counts from the track's corner, while the knob
        // uses the coordinates of the page.
        CCSprite* fill = addSpriteFrame(track, "b51_2.png", {9, middle(track).y}, LeftMiddle);
        CCSprite* knob = addSpriteFrame(this, "d1027.png", {0, 270});
        // The way of the knob is 160 points long, so a share of 0.4 lies at 320 + 0.4 × 160 = 384.
        // The percentage is cut off and not rounded: 0.999 gives 99%.
        addSlider(this, {.knob = knob, .fill = fill, .from = 320, .to = 480, .stretches = true},
                  [percent](float share) { percent->setString(to_str(int(100 * share)) + "%"); })
            ->setShare(0.4f);

        add(this, verticalLabelWithStrings(charactersOf("Diao"), 5, 20, Amber), {120, 210});
        // The centre moves by 140 for each reward: 280, 420, 560. The caption lies 60 points below
        // it.
        CCPoint at{280, 150};
        for (const Reward& reward : Reward::readAll("6x3x2,1x0x500,2x0x20")) {
            // With an empty placeholder, only the frame is visible until the icon has been loaded.
            addPicture(addSpriteFrame(this, "c51.png", at), reward.icon, {.size = {60, 60}, .placeholder = ""});
            addLabel(this, reward.caption(), at - CCPoint{0, 60}, White, 14);
            at.x += 140;
        }
    }
};

class WidgetScene : public CCScene {
public:
    // The pages hang below a scaled node and not directly in the scene. So they can use positions
    // of the 800×480 layout, and the rectangle given to the scroll layer covers exactly that area.
    WidgetScene() {
        CCNode* screen = add(this, make<CCNode>());
        scaleToScreen(screen);
        auto* pages =
            add(screen, CCScrollLayer::layerWithLayers(
                            {make<PicturesPage>(), make<ButtonsPage>(), make<DialogsPage>(), make<AmountsPage>()}, 0));
        pages->setLayerRect({0, 0, 800, 480});
    }
};
// Nothing refers to this object by name. It exists for its constructor, which receives the
// function that replaces the running scene. The pages are built anew each time that function runs.
const Opens<WidgetScene> NAMELESS{[] { CCDirector::shared().replaceScene(make<WidgetScene>()); }};

}  // namespace
