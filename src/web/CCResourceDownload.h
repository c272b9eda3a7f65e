// Fetches what a dialog or scene needs before it opens, under a bar that shows how far it is.
#pragma once
#include <string>

#include "engine/CCLayer.h"
#include "engine/Callback.h"

class CCResourceDownload : public CCLayer {
public:
    // The scene's own one. A compact one lies in the middle, without the amounts.
    static CCResourceDownload* sharedResourceDownload(CCScene* scene, bool isCompact);

    void setTotalNum(float files);
    void addCheckFile(const std::string& name, bool alsoInPackage, const std::string& remotePrefix, bool countsPresent,
                      bool verifiesMd5);
    // Whether all files are there in the end, with the code 0, or 1 where a download failed.
    void beginCheck(Callback<bool, int32_t> answer, const std::string& titleKey);
};
