// Fetches what a dialog or scene needs before it opens, under a bar that shows how far it is. The player may close it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "ui/Widgets.h"

class CCLabelBMFont;
class CCProgressBar;

// Whoever opens something meanwhile shares the layer, and is answered for his own files.
class CCResourceDownload : public CCLayer, Widgets {
public:
    // Fetches what the device lacks of these, and tells whether all are there. Names may stand for several:
    // "UI/a/a{1-3}.png". A sheet brings its texture.
    static void need(const std::vector<const char*>& names, Callback<bool> answer, CCScene* scene = nullptr,
                     const std::string& titleKey = "");

    explicit CCResourceDownload(bool isCompact) : m_isCompact(isCompact) {}
    // The scene's own one. A compact one lies in the middle, without the amounts.
    static CCResourceDownload* sharedResourceDownload(CCScene* scene, bool isCompact);

    // Where many files are compared one by one, the bar also shows how many are left.
    void setTotalNum(float files);
    void addCheckFile(const std::string& name, bool alsoInPackage, const std::string& remotePrefix, bool countsPresent,
                      bool verifiesMd5);
    // Whether all files are there in the end, with the code 0, or 1 where a download failed or the player
    // did not want to wait.
    void beginCheck(Callback<bool, int32_t> answer, const std::string& titleKey);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return true; }

private:
    void build();
    void placeTitle();
    void advance(float done, float all);
    void downloadTimer(float);
    void textTimer(float);
    void cancel();  // the files still come, but nobody waits for them

    const bool m_isCompact;
    float m_totalNum = 0, m_checkedNum = 0, m_showPercent = 0;
    std::map<std::string, std::string> m_missingFiles;  // with their remote names, for the next check
    struct Check {
        std::vector<std::string> files;
        Callback<bool, int32_t> answer;
    };
    std::vector<Check> m_checks;  // that run
    int64_t m_receivedBefore = 0, m_receivedLast = 0;

    // Built when there is something to show.
    CCSprite* m_panel = nullptr;
    CCProgressBar* m_progress = nullptr;
    CCLabel *m_titleLabel = nullptr, *m_speedLabel = nullptr, *m_sizeLabel = nullptr;
    CCLabelBMFont* m_percentLabel = nullptr;
};
