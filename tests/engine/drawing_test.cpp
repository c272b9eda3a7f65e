// Checks what is drawn on the screen, pixel by pixel.
#include "Art.h"
#include "engine/CCLabel.h"
#include "engine/CCLabelBMFont.h"
#include "engine/CCNinePart.h"
#include "engine/CCProgressBar.h"
#include "engine/CCRenderTexture.h"
#include "engine/Window.h"
#include "support/Stage.h"

namespace {

using Rows = std::vector<std::string>;

class Drawing : public testing::Test {
protected:
    // Adds a node with its lower left corner at (100, 100).
    template <class Node>
    Node* put(Node* node) {
        node->setAnchorPoint({0, 0});
        node->setPosition(100, 100);
        stage.scene()->addChild(node);
        return node;
    }
    Rows look(int width, int height) { return ::look(stage.picture(), 100, 100, width, height); }
    static CCTexture* texture(const Rows& rows) { return make<CCTexture>(paint(rows)); }

    Stage stage{{800, 480}};
    Art art;
};

const Rows letter{"rrgg", "r..b", "wwwb"};
const Rows letterOnBlack{"rrgg", "rkkb", "wwwb"};

TEST_F(Drawing, AFlippedSpriteIsDrawnMirrored) {
    CCSprite* sprite = put(make<CCSprite>(texture(letter)));
    EXPECT_EQ(look(4, 3), letterOnBlack);
    sprite->setFlipX(true);
    EXPECT_EQ(look(4, 3), (Rows{"ggrr", "bkkr", "bwww"}));
    sprite->setFlipY(true);
    EXPECT_EQ(look(4, 3), (Rows{"bwww", "bkkr", "ggrr"}));
}

// Another thread may still be unpacking a large picture when the first frame draws it. Even so, this frame must show
// the whole picture.
TEST_F(Drawing, ALargePictureIsCompleteInItsFirstFrame) {
    Rows rows(256, std::string(256, 'g'));
    for (size_t row = 0; row < 3; ++row) rows[253 + row].replace(0, 4, letter[row]);
    const std::string package = Files::package();
    Files::setPackage(Files::storage());
    for (const std::string name : {"early.png", "late.pvr.ccz"}) {
        art.write(name, name.ends_with("png") ? paint(rows).toPng() : paint(rows).toSheet());
        CCSprite* sprite = put(make<CCSprite>(TextureCache::shared().add(name)));
        EXPECT_EQ(sprite->getContentSize(), CCSize(256, 256));
        EXPECT_EQ(look(4, 3), letterOnBlack) << name;
        sprite->setVisible(false);
    }
    Files::setPackage(package);
}

// The sheet has the same picture twice: upright, and turned by 90 degrees. The picture's transparent border was cut
// off: one column on the left, two on the right, and one row at the bottom.
TEST_F(Drawing, SpriteSheetsOfAllFourFormatsShowTheSamePicture) {
    const Picture sheet = paint({".........", ".rrgg.wrr", ".r..b.w.r", ".wwwb.w.g", "......bbg", "........."});
    const char* records[] = {
        "<key>x</key><integer>1</integer><key>y</key><integer>1</integer><key>width</key><integer>4</integer>"
        "<key>height</key><integer>3</integer><key>offsetX</key><real>-0.5</real><key>offsetY</key><real>0.5</real>"
        "<key>originalWidth</key><integer>-7</integer><key>originalHeight</key><integer>4</integer>",
        "<key>frame</key><string>{{1,1},{4,3}}</string><key>offset</key><string>{-0.5,0.5}</string>"
        "<key>sourceSize</key><string>{7,4}</string>",
        "<key>frame</key><string>{{6,1},{4,3}}</string><key>offset</key><string>{-0.5,0.5}</string>"
        "<key>sourceSize</key><string>{7,4}</string><key>rotated</key><true/>",
        "<key>spriteSize</key><string>{4,3}</string><key>spriteOffset</key><string>{-0.5,0.5}</string>"
        "<key>spriteSourceSize</key><string>{7,4}</string><key>textureRect</key><string>{{6,1},{4,3}}</string>"
        "<key>textureRotated</key><true/>"};
    for (int format = 0; format < 4; ++format) {
        SCOPED_TRACE(format);
        art.write("letter.pvr.ccz", sheet.toSheet());
        art.write("letter.plist", "<plist><dict><key>metadata</key><dict><key>format</key><integer>" +
                                      std::to_string(format) + "</integer></dict><key>frames</key><dict>" +
                                      "<key>letter</key><dict>" + records[format] + "</dict></dict></dict></plist>");
        ASSERT_TRUE(SpriteFrameCache::shared().addSheet("letter.plist"));
        CCSprite* sprite = put(CCSprite::fromFrame("letter"));
        SpriteFrameCache::shared().addSheet("letter.plist");  // as if a second screen used it
        SpriteFrameCache::shared().removeSheet("letter.plist");
        EXPECT_TRUE(CCSprite::fromFrame("letter"));
        SpriteFrameCache::shared().removeSheet("letter.plist");
        EXPECT_EQ(CCSprite::fromFrame("letter"), nullptr);
        EXPECT_EQ(sprite->getContentSize(), (CCSize{7, 4}));
        EXPECT_EQ(look(7, 4), (Rows{"krrggkk", "krkkbkk", "kwwwbkk", "kkkkkkk"}));
        sprite->removeFromParent();
    }
}

// Two screens use the same sheet. Its texture arrives after the first screen has loaded the sheet. When the first
// screen closes, the second one still needs the sheet.
TEST_F(Drawing, ASpriteSheetStaysLoadedWhileASecondScreenNeedsIt) {
    SpriteFrameCache& cache = SpriteFrameCache::shared();
    art.write(
        "late.plist",
        "<plist><dict><key>metadata</key><dict><key>format</key><integer>1</integer></dict><key>frames</key><dict>"
        "<key>late</key><dict><key>frame</key><string>{{0,0},{1,1}}</string></dict></dict></dict></plist>");
    ASSERT_TRUE(cache.addSheet("late.plist", texture({"w"})));
    art.write("late.pvr.ccz", paint({"r"}).toSheet());
    ASSERT_TRUE(cache.addSheet("late.plist"));
    EXPECT_EQ(cache.find("late")->texture->name(), "late.pvr.ccz");
    cache.textureCame("late.plist");
    cache.removeSheet("late.plist");
    EXPECT_TRUE(cache.find("late"));
    cache.removeSheet("late.plist");
    EXPECT_FALSE(cache.find("late"));
}

// Two sheets can have a frame with the same name, like those for the seasons of the city.
TEST_F(Drawing, APictureInTwoSheetsStaysAvailableWhenTheOlderSheetIsRemoved) {
    SpriteFrameCache& cache = SpriteFrameCache::shared();
    for (const char* season : {"summer", "autumn"}) {
        art.write(season + std::string(".pvr.ccz"), paint({"r"}).toSheet());
        art.write(
            season + std::string(".plist"),
            "<plist><dict><key>metadata</key><dict><key>format</key><integer>1</integer></dict><key>frames</key><dict>"
            "<key>tree</key><dict><key>frame</key><string>{{0,0},{1,1}}</string></dict></dict></dict></plist>");
        ASSERT_TRUE(cache.addSheet(season + std::string(".plist")));
    }
    cache.removeSheet("summer.plist");
    EXPECT_TRUE(cache.find("tree"));
    cache.removeSheet("autumn.plist");
    EXPECT_FALSE(cache.find("tree"));
}

TEST_F(Drawing, StretchingANinePartPictureDoesNotStretchItsCorners) {
    const Rows plate{"rrggrr", "rrggrr", "ggbbgg", "ggbbgg", "rrggrr", "rrggrr"};
    CCSprite* sprite = put(make<CCNinePart>(make<CCSpriteFrame>(texture(plate), CCRect(0, 0, 6, 6)), 2.f));
    EXPECT_EQ(look(6, 6), plate);
    sprite->setContentSize({12, 8});
    const Rows drawn = look(12, 8);
    for (int row : {0, 1, 6, 7}) {
        EXPECT_EQ(drawn[size_t(row)].substr(0, 2), "rr");
        EXPECT_EQ(drawn[size_t(row)].substr(4, 4), "gggg");
        EXPECT_EQ(drawn[size_t(row)].substr(10), "rr");
    }
    EXPECT_EQ(drawn[3].substr(4, 4), "bbbb");
}

// `CCReourceManager` masks pictures in this way: a picture is only visible where the mask is opaque.
TEST_F(Drawing, AMaskedPictureIsVisibleOnlyWhereTheMaskIsOpaque) {
    stage.picture();  // opens the window. Without one, nothing is drawn into the texture
    CCSprite* mask = make<CCSprite>(texture({"ww..", "ww..", "w..."}));
    mask->setBlend({1, 0});
    CCSprite* picture = make<CCSprite>(texture(letter));
    picture->setBlend({0x0304, 0});  // multiplies the picture by the alpha of the mask
    auto* portrait = make<CCRenderTexture>(4, 3);
    portrait->begin();
    for (CCSprite* sprite : {mask, picture}) {
        sprite->setPosition(2, 1.5f);
        sprite->visit();
    }
    portrait->end();
    put(portrait);
    const Rows masked{"rrkk", "rkkk", "wkkk"};
    EXPECT_EQ(look(4, 3), masked);
    portrait->removeFromParent();
    CCSprite* sprite = put(make<CCSprite>(portrait->getTexture()));
    sprite->setFlipY(true);
    EXPECT_EQ(look(4, 3), masked);
}

// Draws the same sprite at four places. Its colours are added to what the texture already contains.
TEST_F(Drawing, ARenderTextureKeepsWhatWasDrawnIntoItBefore) {
    stage.picture();  // opens the window
    CCSprite* dot = make<CCSprite>(texture({"w"}));
    dot->setColor({255, 0, 0});
    dot->setBlend({0x0302, 1});
    auto* ring = make<CCRenderTexture>(3, 3);
    for (CCPoint at : {CCPoint{0.5f, 1.5f}, CCPoint{1.5f, 0.5f}, CCPoint{1.5f, 2.5f}, CCPoint{2.5f, 1.5f}}) {
        dot->setPosition(at);
        ring->begin();
        dot->visit();
        ring->end();
    }
    put(ring);
    EXPECT_EQ(look(3, 3), (Rows{"krk", "rkr", "krk"}));
}

TEST_F(Drawing, AClippedLayerIsVisibleOnlyInsideTheRectangle) {
    struct Window : CCLayer {
        void visit() override {
            const Clip clip({102, 101, 3, 2});
            CCLayer::visit();
        }
    };
    auto* window = make<Window>();
    window->addChild(make<CCLayerColor>(ccColor4B{255, 0, 0, 255}));
    stage.scene()->addChild(window);
    put(make<CCLayerColor>(ccColor4B{0, 255, 0, 255}, 1.f, 1.f));
    EXPECT_EQ(look(6, 4), (Rows{"kkkkkk", "kkrrrk", "kkrrrk", "gkkkkk"}));
}

TEST_F(Drawing, AnOutlineIsDrawnWithSmoothEdges) {
    struct Lines : CCNode {
        void draw() override { Renderer::shared().outline({{2, 2}, {2, 12}, {16, 12}, {16, 2}}, {255, 0, 0, 255}, 3); }
    };
    put(make<Lines>());
    const Rows drawn = look(19, 15);
    EXPECT_EQ(drawn[7].substr(0, 8), "?rr?kkkk");
    EXPECT_EQ(drawn[12].substr(2, 15), std::string(15, 'r'));
}

TEST_F(Drawing, AProgressBarShowsThePartGivenInPercent) {
    const Rows red(8, "rrrrrrrr");
    struct {
        CCProgressBar::Type type;
        float percent;
        std::string low, high;  // the pixels of the second row from below, and of the second one from above
    } cases[] = {{CCProgressBar::LeftToRight, 25, "rrkkkkkk", "rrkkkkkk"},
                 {CCProgressBar::LeftToRight, 130, "rrrrrrrr", "rrrrrrrr"},
                 {CCProgressBar::Clockwise, 25, "kkkkkkkk", "kkkkrrrr"},
                 {CCProgressBar::Clockwise, 50, "kkkkrrrr", "kkkkrrrr"},
                 {CCProgressBar::Counterclockwise, 25, "kkkkkkkk", "rrrrkkkk"}};
    for (const auto& one : cases) {
        auto* bar = put(make<CCProgressBar>(make<CCSprite>(texture(red)), one.type));
        bar->setPercentage(one.percent);
        const Rows drawn = look(8, 8);
        EXPECT_EQ(drawn[6], one.low) << one.type << ' ' << one.percent;
        EXPECT_EQ(drawn[1], one.high) << one.type << ' ' << one.percent;
        bar->removeFromParent();
    }
}

// The device may destroy the drawing surface. On the next one, everything must look as before.
TEST_F(Drawing, TheScreenLooksTheSameAfterTheDrawingSurfaceWasLost) {
    art.write("letter.png", paint(letter).toPng());
    stage.picture();
    auto* portrait = make<CCRenderTexture>(8, 8);
    portrait->begin();
    make<CCLayerColor>(ccColor4B{0, 0, 255, 255})->visit();
    portrait->end();
    CCNode* all[] = {portrait, CCSprite::fromFile("letter.png"), make<CCSprite>(texture(letter)),
                     make<CCLabel>("战 label", 20.f), make<CCLabelBMFont>("12:30", "fonts/arial16.fnt")};
    float x = 100;
    for (CCNode* node : all) {
        node->setPosition(x += 70, 300);
        stage.scene()->addChild(node);
    }
    const Picture before = stage.picture();
    Window::close();
    ASSERT_TRUE(Window::open("stage", {800, 480}));
    EXPECT_EQ(stage.picture().pixels, before.pixels);
    EXPECT_EQ(::look(before, 168, 298, 1, 1), Rows{"b"});
}

}  // namespace
