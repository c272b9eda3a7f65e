// A large background picture, such as a map or a battlefield. It exists in two sizes. The small one is shown until the
// device has the full one.
#pragma once
#include <string>
#include <vector>

#include "engine/CCLayer.h"
#include "ui/CCOKDialog.h"

class MapPicture : public CCNode, public OnOk {
public:
    MapPicture(std::string fullSheet, std::string smallSheet, std::string frame, CCSize size);
    // With the folder "Image/WarBg", the full sheet is "Image/WarBg/NAME.plist" and the small one
    // "Image/WarBg2/NAME.plist". The picture is the frame "NAME.png" of the sheet.
    MapPicture(const std::string& folder, const std::string& name, CCSize size)
        : MapPicture(folder + "/" + name + ".plist", folder + "2/" + name + ".plist", name + ".png", size) {}
    ~MapPicture() override;

    // Downloads the small sheet and `furtherSheets` if they are missing, and then shows the picture. `prepared` gets
    // false if the download fails or the player cancels it. `isDelivered` skips the download.
    void prepare(bool isDelivered, CCScene* scene, std::vector<std::string> furtherSheets, Callback<bool> prepared);
    // Downloads the full picture on Wi-Fi. Without Wi-Fi, the player must allow it first. With `mayAsk`, a dialog asks
    // him, unless he has switched this question off.
    void improve(bool mayAsk = false);
    CCSize naturalSize() const { return m_naturalSize; }  // the size of the picture in its sheet
    // If false, a full picture that is downloaded later keeps its own size.
    bool stretchesFetched = true;

private:
    const std::string& sheet(bool isFull) const { return isFull ? m_full : m_small; }
    bool hasFull() const;
    void checked(bool isThere);
    void show(bool isFull, bool isStretched = true);
    void ask(float);
    void fetch();
    void onOk(bool) override { fetch(); }
    void downloadListener(float);

    const std::string m_full, m_small, m_frame;
    const CCSize m_size;
    CCSize m_naturalSize;
    std::string m_shown;  // the sheet of the picture on the screen
    Callback<bool> m_prepared;
};
