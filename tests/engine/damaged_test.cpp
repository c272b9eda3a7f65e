// Reads files that were cut short or changed. If a reader can't use such a file, it must report that. It must never
// crash.
#include <SDL2/SDL.h>
#include <zlib.h>

#include <filesystem>
#include <random>

#include "Art.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Log.h"
#include "engine/PropertyList.h"
#include "engine/Sound.h"
#include "engine/XmlParser.h"
#include "support/Stage.h"
#include "ui/Widgets.h"

// Lets `malloc` return null if a damaged file makes a decoder ask for far too much memory. By default, the address
// sanitizer would end the test.
extern "C" const char* __asan_default_options() { return "allocator_may_return_null=1"; }

namespace {

std::string logged;

struct Silent : XmlHandler {
    int depth = 0;
    void startElement(const char*, const char**) override { ++depth; }
    void endElement(const char*) override { --depth; }
    void characters(const std::string&) override {}
};

bool readsPicture(const std::string& name) {
    const bool good = TextureCache::shared().add(name);
    TextureCache::shared().removeUnused();
    return good;
}
bool readsSheet(const std::string& name) {
    const bool good = SpriteFrameCache::shared().addSheet(name);
    SpriteFrameCache::shared().removeSheet(name);
    TextureCache::shared().removeUnused();
    return good;
}
bool readsFont(const std::string& name) { return BitmapFont::load(name); }
bool readsXml(const std::string& name) {
    Silent handler;
    const bool good = parseXml(*Files::read(name), handler);
    EXPECT_TRUE(!good || handler.depth == 0);
    if (!good) logLine("%s is damaged", name.c_str());
    return good;
}
bool readsEffect(const std::string& name) {
    const bool good = Sound::playEffect(name) > 0;
    Sound::unloadEffect(name);
    return good;
}
bool readsMusic(const std::string& name) {
    Sound::playMusic(name);  // if the file can be played, Sound::music() now returns its name
    const bool good = !Sound::music().empty();
    Sound::stopMusic(true);
    return good;
}

struct Reader {
    const char* name;
    // The name of a file in the package, or only an ending: ".jpg" stands for any such file of the package, and ".mp3"
    // for silence that the test creates.
    const char* sample;
    const char* beside;  // the picture that belongs to this file, if it needs one
    bool (*reads)(const std::string& name);
    bool isChecked;  // true if the reader must notice that a file was cut short
};
std::ostream& operator<<(std::ostream& out, const Reader& reader) { return out << reader.name; }

class DamagedFile : public testing::TestWithParam<Reader> {
protected:
    DamagedFile() {
        watchLogLines([](const std::string& line) { logged += line; });
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        Sound::open();
    }
    ~DamagedFile() override { Sound::close(); }
    static std::string sample() {
        const std::string name = GetParam().sample, folder = Files::package() + "assets/";
        if (name == ".mp3") {  // an MP3 file without a sound
            std::string frames;
            for (int i = 0; i < 20; ++i) frames += "\xff\xfb\x90" + std::string(414, '\0');
            return frames;
        }
        if (!name.starts_with('.')) return *Files::read(name);
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().extension() == name) return *Files::read(entry.path().string());
        return {};
    }
    // Each call uses a new file name. Otherwise the font or texture that is still in memory would be used.
    bool reads(const std::string& bytes) {
        const std::string name = "try" + std::to_string(++s_tries), ending = GetParam().sample;
        const std::string file = name + ending.substr(ending.rfind('.'));
        art.write(file, bytes);
        if (const std::string beside = GetParam().beside; !beside.empty()) {
            art.write(beside.substr(beside.rfind('/') + 1), *Files::read(beside));
            art.write(name + beside.substr(beside.find('.')), *Files::read(beside));
        }
        logged.clear();
        const bool good = GetParam().reads(file);
        EXPECT_TRUE(good || logged.find(name) != std::string::npos) << "nothing said about it: " << logged;
        return good;
    }

    Stage stage;
    Art art;

private:
    static inline int s_tries = 0;
};

TEST_P(DamagedFile, CausesNoCrashIfItWasCutShort) {
    const std::string whole = sample();
    ASSERT_TRUE(reads(whole));
    for (int part = 0; part < 10; ++part) {
        const size_t length = whole.size() * size_t(part) / 10;
        const bool good = reads(whole.substr(0, length));
        EXPECT_FALSE(good && GetParam().isChecked) << length << " of " << whole.size();
    }
}

TEST_P(DamagedFile, CausesNoCrashIfSomeBitsWereChanged) {
    const std::string whole = sample();
    std::mt19937 random(1);
    for (int i = 0; i < 40; ++i) {
        std::string changed = whole;
        for (int bits = i % 3 * 5 + 1; bits > 0; --bits)
            changed[random() % (i % 2 ? std::min<size_t>(whole.size(), 200) : whole.size())] ^= char(1 << random() % 8);
        reads(changed);
    }
}

// The game prefers pictures and sheets in its storage folder to those of the package. So it must delete damaged copies
// there. Otherwise they would hide the good files.
TEST(DamagedDownload, IsDeletedAndReplacedByTheFileOfThePackage) {
    Stage stage;
    Art art;
    const std::string folder = Files::storage() + "UI";
    std::filesystem::create_directory(folder);
    art.write("UI/loading1.plist", "<script>a web page</script>");
    art.write("UI/loading1.pvr.ccz", "damaged");
    EXPECT_TRUE(readsSheet("UI/loading1.plist"));
    EXPECT_TRUE(std::filesystem::is_empty(folder));
}

// Returns a small file that claims to contain a huge picture.
std::string hugePicture(uint32_t side) {
    std::string png = paint({"r"}).toPng();
    const auto put = [&](size_t at, uint32_t value) {
        for (int byte = 0; byte < 4; ++byte) png[at + size_t(byte)] = char(value >> (24 - 8 * byte));
    };
    put(16, side), put(20, side);
    put(29, uint32_t(crc32(0, reinterpret_cast<const Bytef*>(&png[12]), 17)));
    return png;
}
TEST(HugePicture, IsRefusedWhenItsSizeIsRead) {
    EXPECT_TRUE(Picture::outline(hugePicture(4096)));
    EXPECT_FALSE(Picture::outline(hugePicture(8192)));
}

TEST(UnreadableSheet, TheLogNamesTheFileAndItsFault) {
    Stage stage;
    Art art;
    const std::string png = paint({"rg"}).toPng();
    const struct {
        const char* name;
        std::string texture;
        const char* fault;
    } cases[] = {{"other", "ABC!1234567890", "picture other.pvr.ccz has an unknown format"},
                 {"huge", hugePicture(8192), "picture huge.pvr.ccz is too large"},
                 {"damaged", png.substr(0, png.size() / 2), "picture damaged.pvr.ccz is damaged"},
                 {"good", png, ""}};
    for (const auto& [name, texture, fault] : cases) {
        const std::string frame = std::string(name) + "_1.png", sheet = name + std::string(".plist");
        art.write(sheet, "<plist><dict><key>frames</key><dict><key>" + frame +
                             "</key><dict><key>frame</key><string>{{0,0},{1,1}}</string></dict></dict>"
                             "<key>metadata</key><dict><key>format</key><integer>2</integer></dict></dict></plist>");
        art.write(name + std::string(".pvr.ccz"), texture);
        Stage::mayMissPictures = true;
        logged.clear();
        watchLogLines([](const std::string& line) { logged += line + '\n'; });
        SpriteFrameCache::shared().addSheet(sheet);
        makeSprite(frame);
        Stage::mayMissPictures = false;
        const std::string missing = "frame " + frame + " of " + name + ".pvr.ccz is missing\n";
        EXPECT_TRUE(*fault ? logged.starts_with(fault) && logged.ends_with(missing) : logged.empty()) << logged;
    }
    logged.clear();
    SpriteFrameCache::shared().addSheet("nowhere.plist");
    EXPECT_EQ(logged, "sheet nowhere.plist is missing\n");
}

TEST(ResizedSheet, TheLogNamesBothSizesAndDoesNotBlameTheFrames) {
    Stage stage;
    Art art;
    art.write("small.plist",
              "<plist><dict><key>frames</key><dict><key>small_1.png</key><dict><key>frame</key>"
              "<string>{{2,0},{2,2}}</string></dict></dict><key>metadata</key><dict><key>format</key>"
              "<integer>2</integer><key>size</key><string>{4,2}</string></dict></dict></plist>");
    art.write("small.pvr.ccz", paint({"rg"}).toPng());
    logged.clear();
    watchLogLines([](const std::string& line) { logged += line + '\n'; });
    SpriteFrameCache::shared().addSheet("small.plist");
    EXPECT_EQ(logged, "picture small.pvr.ccz has 2×1 pixels instead of 4×2. Convert it again, but keep its size\n");
}

TEST(UnreadableFont, TheLogNamesItsFault) {
    Stage stage;
    Art art;
    art.write("a.png", paint({"rg"}).toPng());
    const std::string package = Files::package();
    std::filesystem::create_directory(Files::storage() + "assets");
    Files::setPackage(Files::storage());
    art.write("assets/unknown.png", "ABC!");  // in the package, where the game can't delete it
    const std::string page = "page id=0 file=\"a.png\"\n", digit = "char id=48 width=1 height=1\n";
    const struct {
        const char* name;
        std::string text;
        const char* fault;
    } cases[] = {
        {"good.fnt", page + digit, ""},
        {"lonely.fnt", "page id=0 file=\"b.png\"\n" + digit, "font lonely.fnt needs the picture b.png"},
        {"unread.fnt", "page id=0 file=\"unknown.png\"\n" + digit,
         "picture unknown.png has an unknown format. Convert it to PNG, but keep its name"
         "font unread.fnt needs the picture unknown.png"},
        {"pages.fnt", page + "page id=1 file=\"a.png\"\n" + digit,
         "font pages.fnt has several pages. Export it with one page"},
        {"xml.fnt", "<font>\n<page id=\"0\" file=\"a.png\"/>\n<char id=\"48\" width=\"1\" height=\"1\"/>\n</font>",
         "font xml.fnt has an unknown format. Export it as text"},
        {"binary.fnt", std::string("BMF\3\1\20\0\0\0 \0\n\0", 13),
         "font binary.fnt has an unknown format. Export it as text"},
        {"small.fnt", page + "char id=48 x=1 width=2 height=1\n",
         "font small.fnt has characters outside of its picture"}};
    for (const auto& [name, text, fault] : cases) {
        art.write(name, text);
        logged.clear();
        watchLogLines([](const std::string& line) { logged += line; });
        make<CCLabelBMFont>("0", name), make<CCLabelBMFont>("0", name);  // the second label must not log it again
        EXPECT_EQ(logged, fault);
    }
    Files::setPackage(package);
}

// The size of a sheet must be readable from the first part of its file. Otherwise the game can't unpack the sheet in
// the background.
TEST(LargeSpriteSheet, ItsSizeCanBeReadFromTheFirst32Kilobytes) {
    const std::string sheet = Picture{4096, 4096, Pixels(4096 * 4096 * 4)}.toSheet();
    EXPECT_TRUE(Picture::outline(sheet.substr(0, 32768)));
}

INSTANTIATE_TEST_SUITE_P(, DamagedFile,
                         testing::Values(Reader{"Png", "UI/a124.png", "", readsPicture, true},
                                         Reader{"Jpeg", ".jpg", "", readsPicture, true},
                                         Reader{"Packed", "UI/c_1.pvr.ccz", "", readsPicture, true},
                                         Reader{"Sheet", "Image/Medal.plist", "Image/Medal.pvr.ccz", readsSheet, true},
                                         Reader{"Font", "fonts/arial16.fnt", "fonts/arial16.png", readsFont, false},
                                         Reader{"Xml", "UI/c_1.plist", "", readsXml, true},
                                         Reader{"Effect", "Sound/click.mp3", "", readsEffect, false},
                                         Reader{"Mp3Effect", ".mp3", "", readsEffect, false},
                                         Reader{"Music", "Sound/click.mp3", "", readsMusic, false},
                                         Reader{"Mp3Music", ".mp3", "", readsMusic, false}),
                         [](const auto& reader) { return reader.param.name; });

}  // namespace
