// Opens all screens without sprite sheets. In a real package, they may be missing or not yet converted.
#include <filesystem>

#include "engine/CCSprite.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "support/Apart.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

namespace fs = std::filesystem;

struct MissingSheets : VeteranTest {
    const std::string bare = testing::TempDir() + "bare_package/";  // has links to all other files

    MissingSheets() {
        for (const auto& file : fs::recursive_directory_iterator(Files::package())) {
            const fs::path copy = bare / fs::relative(file, Files::package());
            fs::create_directories(copy.parent_path());
            if (file.is_regular_file() && copy.extension() != ".plist") fs::create_symlink(file, copy);
        }
    }
    ~MissingSheets() override { fs::remove_all(bare); }
};

TEST_F(MissingSheets, NoScreenCrashes) {
    stage.framesPerSecond = 4;
    apart([this] {  // because other tests need the sheets
        Stage::mayMissPictures = true;
        Files::setPackage(bare);
        SpriteFrameCache::shared() = {};
        for (const std::string& screen : Openable::names()) {
            logLine("opening %s", screen.c_str());  // after a crash, the last of these lines names the screen
            Openable::open(screen);
            stage.run(1);
            CCDirector::shared().purge();
            CCDirector::shared().runScene(make<CCScene>());
            stage.frame();
        }
    });
}

}  // namespace
