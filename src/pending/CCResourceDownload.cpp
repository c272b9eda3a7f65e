#include "web/CCResourceDownload.h"

#include "ui/Overlay.h"

CCResourceDownload* CCResourceDownload::sharedResourceDownload(CCScene* scene, bool) {
    return openOverlay<CCResourceDownload>(1004, 1004, scene);
}
void CCResourceDownload::setTotalNum(float) {}
void CCResourceDownload::addCheckFile(const std::string&, bool, const std::string&, bool, bool) {}
void CCResourceDownload::beginCheck(Callback<bool, int32_t> answer, const std::string&) {
    removeFromParent();
    answer(true, 0);  // until it can fetch any, no file counts as missing
}
