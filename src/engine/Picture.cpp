/*
 * Decodes PNG, JPEG and packed sheets to pixels with four bytes each, and encodes PNG and sheets.
 * `readPicture` picks the decoder from the first bytes of the data. Each decoder checks the size
 * from the header against `most` before it reserves memory for the pixels, and stops there if the
 * caller wants none. `decode`, `outline`, `portrait` and `faultOf` differ in whether they want
 * pixels and in the limit they set.
 */
#include "engine/Picture.h"

#include <jerror.h>
#include <jpeglib.h>
#include <libdeflate.h>
#include <png.h>
#include <zlib.h>

#include <algorithm>
#include <csetjmp>
#include <cstring>
#include <memory>

// A picture with more pixels is refused. Otherwise a wrong size in a file could fill the memory.
static constexpr uint64_t mostPixels = 4096 * 4096;
static constexpr int mostPortraitSide = 1024;
// A progressive JPEG with more scans counts as damaged, because decoding it could take too long. Ordinary files have
// about ten.
static constexpr int mostScans = 100;

static std::optional<Picture> decodePng(std::string_view bytes, bool withPixels, uint64_t most) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return std::nullopt;
    image.format = PNG_FORMAT_RGBA;
    Picture picture{int(image.width), int(image.height), {}};
    // In 64 bits, because 65536 * 65536 would give 0 in 32 bits and pass the check.
    const bool fits = uint64_t(image.width) * image.height <= most;
    if (fits && withPixels) {
        picture.pixels.resize(PNG_IMAGE_SIZE(image));
        if (png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) return picture;
    }
    // Reached if the picture is too large, if its pixels aren't wanted or if reading them failed.
    // `image` may still hold memory of the library then.
    png_image_free(&image);
    if (fits && !withPixels) return picture;
    return std::nullopt;
}

// Keeps only the chunks that the pixels need. Otherwise the library would also unpack the texts in the file, which
// could fill the memory.
static std::string pixelsOfPng(std::string_view bytes) {
    constexpr std::string_view needed[] = {"IHDR", "PLTE", "tRNS", "gAMA", "sRGB", "IDAT", "IEND"};
    std::string kept(bytes.substr(0, 8));
    // A chunk has a length, a type, the data and a checksum, which makes 12 bytes plus the data.
    // An IHDR chunk with 13 bytes of data at 8 thus ends at 33. A length beyond the end keeps what
    // is there and ends the loop, and 64 bits keep `at` from wrapping round.
    for (uint64_t at = 8, size; at + 12 <= bytes.size(); at += size) {
        const std::string_view rest = bytes.substr(size_t(at));
        size = 12 + uint64_t(png_get_uint_32(reinterpret_cast<png_const_bytep>(rest.data())));
        if (std::ranges::count(needed, rest.substr(4, 4))) kept += rest.substr(0, size_t(size));
    }
    return kept;
}

namespace {
// The library's struct is the base, so the `err` pointer that callbacks get can be cast back to
// this type to reach `away`.
struct JpegError : jpeg_error_mgr {
    std::jmp_buf away;
    jpeg_progress_mgr progress;
};
}  // namespace

// Treats a file with missing data as damaged. The library itself only warns of it.
static void failOnMissingData(j_common_ptr info, int level) {
    const int what = info->err->msg_code;
    // Warnings have a negative level. Others than these two are ignored, so the decoder goes on.
    if (level < 0 && (what == JWRN_JPEG_EOF || what == JWRN_HIT_MARKER)) info->err->error_exit(info);
}

static void failOnManyScans(j_common_ptr info) {
    if (reinterpret_cast<j_decompress_ptr>(info)->input_scan_number > mostScans) info->err->error_exit(info);
}

// Converts cyan, magenta, yellow and black to red, green, blue and alpha. Programs that write the Adobe marker store
// the four values inverted.
static void mixInks(Pixels& pixels, bool areInverted) {
    const uint8_t flipped = areInverted ? 0 : 255;
    for (size_t at = 0; at < pixels.size(); at += 4) {
        const int black = pixels[at + 3] ^ flipped;
        // If 0 means no ink, cyan 0 and black 51 are flipped to 255 and 204, and red becomes 255 *
        // 204 / 255 = 204. Inverted files hold 255 and 204 already.
        for (size_t ink = at; ink < at + 3; ++ink) pixels[ink] = uint8_t((pixels[ink] ^ flipped) * black / 255);
        pixels[at + 3] = 255;
    }
}

// On an error, `longjmp` jumps back to the `setjmp` below without calling destructors. So objects with destructors must
// belong to the caller.
static bool readJpeg(jpeg_decompress_struct& reader, JpegError& error, std::string_view bytes, Picture& picture,
                     bool withPixels, uint64_t most) {
    // Must come before the first call into the library, since an error there jumps to `away`.
    if (setjmp(error.away)) return false;
    jpeg_create_decompress(&reader);
    error.progress.progress_monitor = failOnManyScans;
    reader.progress = &error.progress;
    jpeg_mem_src(&reader, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&reader, TRUE);
    if (uint64_t(reader.image_width) * reader.image_height > most) return false;
    picture.width = int(reader.image_width), picture.height = int(reader.image_height);
    if (!withPixels) return true;
    const bool hasInks = reader.num_components == 4;
    reader.out_color_space = hasInks ? JCS_CMYK : JCS_EXT_RGBA;
    jpeg_start_decompress(&reader);
    picture.pixels.resize(size_t(picture.width) * size_t(picture.height) * 4);
    while (reader.output_scanline < reader.output_height) {
        JSAMPROW row = &picture.pixels[size_t(reader.output_scanline) * size_t(picture.width) * 4];
        jpeg_read_scanlines(&reader, &row, 1);
    }
    jpeg_finish_decompress(&reader);
    if (hasInks) mixInks(picture.pixels, reader.saw_Adobe_marker);
    return true;
}

static std::optional<Picture> decodeJpeg(std::string_view bytes, bool withPixels, uint64_t most) {
    // Zeroed, so that `jpeg_destroy_decompress` finds no memory to free if `readJpeg` fails before
    // the reader is set up.
    jpeg_decompress_struct reader{};
    JpegError error;
    reader.err = jpeg_std_error(&error);
    error.error_exit = [](j_common_ptr info) { std::longjmp(static_cast<JpegError*>(info->err)->away, 1); };
    error.emit_message = failOnMissingData;
    error.output_message = [](j_common_ptr) {};
    Picture picture;
    const bool whole = readJpeg(reader, error, bytes, picture, withPixels, most);
    jpeg_destroy_decompress(&reader);
    if (!whole) return std::nullopt;
    return picture;
}

static constexpr std::string_view sheetMark = "PSHT";

static std::optional<Picture> decodeSheet(std::string_view bytes, bool withPixels, uint64_t most) {
    uint32_t size[2];
    if (bytes.size() < 12) return std::nullopt;
    std::memcpy(size, bytes.data() + 4, 8);
    if (size[0] == 0 || size[1] == 0 || uint64_t(size[0]) * size[1] > most) return std::nullopt;
    Picture picture{int(size[0]), int(size[1]), {}};
    if (!withPixels) return picture;
    // Unpacking makes data at most 1032 times as large. If the file claims to have more pixels, refuse it before memory
    // is reserved for them.
    if (uint64_t(size[0]) * size[1] * 4 > bytes.size() * uint64_t(1032)) return std::nullopt;
    picture.pixels.resize(size_t(size[0]) * size[1] * 4);
    const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> unpacker(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    // Without a pointer for the real length, unpacking succeeds only if the data fills the pixels
    // exactly. A stream that is too short or too long for the size is refused.
    if (!unpacker ||
        libdeflate_zlib_decompress(unpacker.get(), bytes.data() + 12, bytes.size() - 12, picture.pixels.data(),
                                   picture.pixels.size(), nullptr) != LIBDEFLATE_SUCCESS)
        return std::nullopt;
    return picture;
}

static constexpr std::string_view pngMark = "\x89PNG";

static constexpr std::string_view jpegMark = "\xff\xd8";

static std::optional<Picture> readPicture(std::string_view bytes, bool withPixels, uint64_t most = mostPixels) {
    if (bytes.starts_with(pngMark)) return decodePng(bytes, withPixels, most);
    if (bytes.starts_with(jpegMark)) return decodeJpeg(bytes, withPixels, most);
    if (bytes.starts_with(sheetMark)) return decodeSheet(bytes, withPixels, most);
    return std::nullopt;
}
// Reads the size once without a limit and once with it. A PNG of 5000 * 5000 has 25,000,000
// pixels, above the limit of 16,777,216, so the first succeeds and the second fails. Empty data
// skips the message about the format and counts as damaged.
const char* Picture::faultOf(std::string_view bytes) {
    const auto begins = [bytes](std::string_view mark) { return bytes.starts_with(mark); };
    if (!bytes.empty() && !begins(pngMark) && !begins(jpegMark) && !begins(sheetMark))
        return "has an unknown format. Convert it to PNG, but keep its name";
    const bool hasSize = readPicture(bytes, false, UINT64_MAX).has_value();
    return hasSize && !outline(bytes) ? "is too large" : "is damaged";
}
std::optional<Picture> Picture::decode(std::string_view bytes) { return readPicture(bytes, true); }
std::optional<Picture> Picture::outline(std::string_view bytes) { return readPicture(bytes, false); }
// Drops the extra chunks first, so that neither pass below unpacks them. Both sides count: 1024 *
// 1024 is within the limit, 1025 * 10 is not.
std::optional<Picture> Picture::portrait(std::string_view bytes) {
    const std::string pixels = bytes.starts_with(pngMark) ? pixelsOfPng(bytes) : std::string(bytes);
    const auto whole = outline(pixels);
    const bool fits = whole && std::max(whole->width, whole->height) <= mostPortraitSide;
    return fits ? decode(pixels) : std::nullopt;
}

std::string Picture::toPng() const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.format = PNG_FORMAT_RGBA;
    image.width = png_uint_32(width), image.height = png_uint_32(height);
    // An upper bound. The library replaces `size` by the length it wrote, and the string is cut to
    // that.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), 0, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

std::string Picture::toSheet() const {
    // `compressBound` gives room for the worst case, and `compress2` puts the real length into
    // `size`. Width and height are in the byte order of the machine, as `decodeSheet` reads them.
    uLongf size = compressBound(pixels.size());
    std::string bytes(12 + size, '\0');
    const uint32_t sizes[] = {uint32_t(width), uint32_t(height)};
    std::memcpy(bytes.data(), sheetMark.data(), 4);
    std::memcpy(bytes.data() + 4, sizes, 8);
    compress2(reinterpret_cast<Bytef*>(bytes.data()) + 12, &size, pixels.data(), pixels.size(), 6);
    bytes.resize(12 + size);
    return bytes;
}
