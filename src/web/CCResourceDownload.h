// Downloads files that a screen needs, and shows a progress bar. The player can cancel.
//
//     CCResourceDownload::need({"Image/Medal.plist"}, [this](bool areThere) { if (areThere) build(); });
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "ui/Widgets.h"

class CCLabelBMFont;
class CCProgressBar;

// Each scene has one such layer at most. If several screens need files at the same time, each gets its own answer.
class CCResourceDownload : public CCLayer, Widgets {
public:
    // Downloads the listed files that are missing on the device. `answer` gets true if all of them are there in the
    // end. A name like "UI/a/a{1-3}.png" stands for several files. The texture of a sprite sheet is downloaded with it.
    static void need(const std::vector<const char*>& names, Callback<bool> answer, CCScene* scene = nullptr,
                     const std::string& titleKey = "");

    static constexpr int Tag = 1004;  // the layer's tag on its scene

    explicit CCResourceDownload(bool isCompact) : m_isCompact(isCompact) {}
    // Returns the scene's layer, or creates it. A compact layer is for screens of the game. It is smaller, doesn't show
    // the speed and the size, and tells the player if a download fails.
    static CCResourceDownload* sharedResourceDownload(CCScene* scene, bool isCompact);

    // Lets the bar show the progress of the following calls of `addCheckFile`. `files` is their number.
    void setTotalNum(float files);
    void addCheckFile(const std::string& name, bool alsoInPackage, const std::string& remotePrefix, bool countsPresent,
                      bool verifiesMd5);
    // Downloads the missing files. When all downloads have ended, `answer` gets true and the code 0. If one of them has
    // failed or the player cancels, it gets false and 1.
    void beginCheck(Callback<bool, int32_t> answer, const std::string& titleKey);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return true; }

private:
    void build();
    void placeTitle();
    void advance(float done, float all);
    void downloadTimer(float);
    void textTimer(float);
    void cancel();  // the downloads continue, but the screens are told that files are missing

    const bool m_isCompact;
    float m_totalNum = 0, m_checkedNum = 0, m_showPercent = 0;
    // The files for the next `beginCheck`, with their names on the host.
    std::map<std::string, std::string> m_missingFiles;
    struct Check {
        std::vector<std::string> files;
        Callback<bool, int32_t> answer;
    };
    std::vector<Check> m_checks;  // checks that wait for downloads
    int64_t m_receivedBefore = 0, m_receivedLast = 0;

    // The parts of the bar, which are null until it is shown.
    CCSprite* m_panel = nullptr;
    CCProgressBar* m_progress = nullptr;
    CCLabel *m_titleLabel = nullptr, *m_speedLabel = nullptr, *m_sizeLabel = nullptr;
    CCLabelBMFont* m_percentLabel = nullptr;
};
