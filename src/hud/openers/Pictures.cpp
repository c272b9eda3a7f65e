#include "hud/openers/Pictures.h"

#include "engine/Files.h"
#include "hud/CCGamePublicWidget.h"
#include "web/CCResourceDownload.h"
#include "web/GetFile.h"

void Openers::withPictures(CCGamePublicWidget& hud, std::initializer_list<const char*> names, Callback<> open,
                           IfMissing ifMissing) {
    auto* check = CCResourceDownload::sharedResourceDownload(nullptr, true);
    const auto need = [&](const std::string& file) { check->addCheckFile(file, false, "", false, false); };
    for (const char* pattern : names)
        for (const std::string& name : Files::expanded(pattern)) {
            need(name);
            if (name.ends_with(".plist")) need(GetFile::textureOf(name));
        }
    const auto go = [overlay = Weak<CCGamePublicWidget>(&hud), open, ifMissing](bool areThere, int32_t) {
        if (!overlay) return;
        if (areThere || ifMissing == OpenAnyway)
            open();
        else if (ifMissing == SayIt)
            overlay->tell(game_str("download.texttext1"));
    };
    check->beginCheck(go, "");
}
