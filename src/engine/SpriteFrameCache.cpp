/*
 * Keeps sprite frames by name and fills them from property lists, each of which describes the
 * frames in one texture. `addSheet` counts the uses of a sheet, and `removeSheet` drops its frames
 * when the last use ends. Each frame name is listed under at most one sheet, so that removing one
 * sheet doesn't take frames from another. A sheet whose texture can't be loaded yet may start with
 * `standIn`; `textureCame` later puts the real texture into its frames.
 */
#include <cmath>
#include <cstdlib>

#include "engine/CCSprite.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/PropertyList.h"

SpriteFrameCache& SpriteFrameCache::shared() {
    static SpriteFrameCache* cache = new SpriteFrameCache;
    return *cache;
}

CCSpriteFrame* SpriteFrameCache::find(const std::string& name) const {
    const auto found = m_frames.find(name);
    return found == m_frames.end() ? nullptr : found->second.get();
}

void SpriteFrameCache::add(CCSpriteFrame* frame, const std::string& name) {
    if (!frame) return;
    frame->name = name;
    m_frames[name] = frame;
}

// Reads the record of a frame. Records have one of four forms, and `format` is the number of the form.
static CCSpriteFrame* readFrame(CCTexture* texture, const PropertyList& record, int format) {
    // This form has a key for each number, while the others pack several numbers into one text. A
    // minus sign in the original size is dropped: -64 gives 64.
    if (format == 0) {
        const CCSize size{record["width"].number(), record["height"].number()};
        return make<CCSpriteFrame>(
            texture, CCRect({record["x"].number(), record["y"].number()}, size), false,
            CCPoint{record["offsetX"].number(), record["offsetY"].number()},
            CCSize{std::abs(record["originalWidth"].number()), std::abs(record["originalHeight"].number())});
    }
    auto numbers = [&](const char* key, size_t count) {
        auto found = record[key].numbers();
        // Missing numbers become 0, so the indexes used below are valid even for a damaged record.
        found.resize(count);
        return found;
    };
    const bool third = format == 3;
    const auto part = numbers(third ? "textureRect" : "frame", 4);
    const auto offset = numbers(third ? "spriteOffset" : "offset", 2);
    const auto whole = numbers(third ? "spriteSourceSize" : "sourceSize", 2);
    CCSize size{part[2], part[3]};
    // Form 3 takes only the corner from `textureRect`, and the size from `spriteSize`.
    if (third) {
        const auto upright = numbers("spriteSize", 2);
        size = {upright[0], upright[1]};
    }
    // Forms 2 and 3 use different keys for this, and frames of form 1 are never turned.
    const bool turned = format == 2 ? record["rotated"].truth() : third && record["textureRotated"].truth();
    return make<CCSpriteFrame>(texture, CCRect({part[0], part[1]}, size), turned, CCPoint{offset[0], offset[1]},
                               CCSize{whole[0], whole[1]});
}

std::string SpriteFrameCache::missingTextureOf(const std::string& frame) const {
    const auto found = m_missingTextures.find(frame);
    return found == m_missingTextures.end() ? "" : found->second;
}

// "menu.plist" gives "menu.pvr.ccz". A name without a dot is kept whole.
static std::string textureName(const std::string& plist) { return plist.substr(0, plist.rfind('.')) + ".pvr.ccz"; }
static CCTexture* textureOf(const std::string& plist) { return TextureCache::shared().add(textureName(plist)); }

// `wanted` is the size that the property list names, if it names one.
static bool hasOtherSize(const CCTexture& texture, const std::vector<float>& wanted) {
    if (wanted.size() < 2 || texture.size() == CCSize{wanted[0], wanted[1]}) return false;
    logLine("picture %s has %d×%d pixels instead of %.0f×%.0f. Convert it again, but keep its size",
            texture.name().c_str(), texture.width(), texture.height(), wanted[0], wanted[1]);
    return true;
}

bool SpriteFrameCache::addSheet(const std::string& plist, CCTexture* standIn) {
    // A sheet that is already there isn't read again. The call counts one more use and tries to
    // get a texture that is still missing.
    if (m_sheets.contains(plist)) {
        ++m_uses[plist];
        textureCame(plist);
        return true;
    }
    const auto sheet = PropertyList::read(plist);
    if (!sheet) {
        if (Files::fullPath(plist).empty()) logLine("sheet %s is missing", plist.c_str());
        return false;
    }
    const std::string& number = (*sheet)["metadata"]["format"].text;
    // An empty text gives 0, so a list that names no format is read in form 0.
    const int format = std::atoi(number.c_str());
    if (format < 0 || format > 3) {
        logLine("sheet %s has the unknown format %s", plist.c_str(), number.c_str());
        return false;
    }
    CCTexture* texture = textureOf(plist);
    const bool isLate = !texture && standIn;
    if (isLate) texture = standIn, m_withoutTexture.insert(plist);
    if (!texture) {
        // Remembers for each frame which file it lacks, so that `missingTextureOf` can name it.
        for (const auto& [name, record] : (*sheet)["frames"].entries) m_missingTextures[name] = textureName(plist);
        return false;
    }
    // Set only after the last failure exit, so a call that returned false needs no `removeSheet`.
    m_uses[plist] = 1;
    std::vector<std::string>& names = m_sheets[plist];
    const CCRect whole{CCPointZero, texture->size()};
    const bool isResized = !isLate && hasOtherSize(*texture, (*sheet)["metadata"]["size"].numbers());
    for (const auto& [name, record] : (*sheet)["frames"].entries) {
        // A frame that exists already keeps its name and texture, and isn't replaced by one that
        // still waits for its picture.
        if (isLate && find(name)) continue;
        CCSpriteFrame* frame = readFrame(texture, record, format);
        // The size of `standIn` says nothing about the real texture, so positions are checked only
        // if the texture itself is there.
        const bool isInside = isLate || whole.contains(frame->rect.origin);
        // Written as a negation so that a size that is not a number is refused as well. For a
        // resized picture, `hasOtherSize` has already logged the cause, so its frames aren't
        // reported one by one.
        if (!isInside || !(frame->rect.size.width >= 0 && frame->rect.size.height >= 0)) {
            if (!isResized) logLine("frame %s of sheet %s is damaged", name.c_str(), plist.c_str());
            continue;
        }
        // An older sheet that has a frame of this name must give up the name. Otherwise the new frame would disappear
        // when the older sheet is removed.
        if (find(name))
            for (auto& [other, taken] : m_sheets) std::erase(taken, name);
        add(frame, name);
        names.push_back(name);
    }
    return true;
}

void SpriteFrameCache::textureCame(const std::string& plist) {
    // Does nothing unless the sheet is waiting and its texture can be loaded now, so it may be
    // called at any time and repeatedly. The frame objects stay the same and only their texture
    // changes.
    CCTexture* texture = m_withoutTexture.contains(plist) ? textureOf(plist) : nullptr;
    if (!texture) return;
    m_withoutTexture.erase(plist);
    for (const std::string& name : m_sheets[plist])
        if (CCSpriteFrame* frame = find(name)) frame->texture = texture;
}

void SpriteFrameCache::removeSheet(const std::string& plist) {
    const auto sheet = m_sheets.find(plist);
    // A sheet that was added twice must be removed twice. For an unknown sheet the count isn't
    // touched.
    if (sheet == m_sheets.end() || --m_uses[plist] > 0) return;
    for (const std::string& name : sheet->second) m_frames.erase(name);
    m_sheets.erase(sheet);
    m_withoutTexture.erase(plist);
}
