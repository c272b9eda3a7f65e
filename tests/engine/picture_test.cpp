#include "engine/Picture.h"

#include <gtest/gtest.h>
#include <jpeglib.h>
#include <sys/resource.h>
#include <zlib.h>

#include <functional>

namespace {

// Makes a JPEG with the given side, in which all pixels are equal. `setUp` can change how it is written.
std::string jpeg(int side, std::vector<JSAMPLE> pixel, J_COLOR_SPACE space,
                 const std::function<void(jpeg_compress_struct&)>& setUp) {
    jpeg_compress_struct writer;
    jpeg_error_mgr error;
    writer.err = jpeg_std_error(&error);
    jpeg_create_compress(&writer);
    unsigned char* bytes = nullptr;
    unsigned long length = 0;
    jpeg_mem_dest(&writer, &bytes, &length);
    writer.image_width = writer.image_height = JDIMENSION(side);
    writer.input_components = int(pixel.size()), writer.in_color_space = space;
    jpeg_set_defaults(&writer);
    setUp(writer);
    jpeg_start_compress(&writer, TRUE);
    std::vector<JSAMPLE> row;
    for (int x = 0; x < side; ++x) row.insert(row.end(), pixel.begin(), pixel.end());
    for (JSAMPROW start = row.data(); writer.next_scanline < writer.image_height;)
        jpeg_write_scanlines(&writer, &start, 1);
    jpeg_finish_compress(&writer);
    const std::string picture(reinterpret_cast<const char*>(bytes), length);
    jpeg_destroy_compress(&writer);
    std::free(bytes);
    return picture;
}
// Makes a progressive JPEG, which consists of several scans, and appends the last scan `repeated` more times.
std::string sharpening(int side, int repeated) {
    std::string picture =
        jpeg(side, {200, 200, 200}, JCS_RGB, [](jpeg_compress_struct& writer) { jpeg_simple_progression(&writer); });
    const std::string end = picture.substr(picture.size() - 2), last = picture.substr(picture.rfind("\xff\xda"));
    picture.resize(picture.size() - 2);
    while (repeated--) picture += last.substr(0, last.size() - 2);
    return picture + end;
}
TEST(PortraitFromTheWeb, IsRefusedIfItIsHugeOrSlowToUnpack) {
    const auto isTaken = [](int side, int repeated) {
        return Picture::portrait(sharpening(side, repeated)).has_value();
    };
    EXPECT_TRUE(isTaken(640, 0));
    EXPECT_TRUE(isTaken(640, 5));
    EXPECT_FALSE(isTaken(640, 5000));
    EXPECT_FALSE(isTaken(4096, 0));
}

// Makes a JPEG of one pixel for printing. Its values are cyan, magenta, yellow and black.
std::string printed(std::vector<JSAMPLE> inks, J_COLOR_SPACE space, bool hasAdobeMarker) {
    return jpeg(1, std::move(inks), JCS_CMYK, [=](jpeg_compress_struct& writer) {
        jpeg_set_colorspace(&writer, space);
        jpeg_set_quality(&writer, 100, TRUE);
        writer.write_Adobe_marker = hasAdobeMarker;
    });
}
TEST(JpegForPrinting, ADarkRedStaysDarkRed) {
    const std::string files[] = {printed({0, 255, 255, 155}, JCS_CMYK, false),
                                 // Files with this marker store the values inverted.
                                 printed({255, 0, 0, 100}, JCS_CMYK, true), printed({255, 0, 0, 100}, JCS_YCCK, true)};
    for (const std::string& file : files) {
        const auto picture = Picture::decode(file);
        ASSERT_TRUE(picture);
        const int darkRed[] = {100, 0, 0, 255};
        for (size_t i = 0; i < 4; ++i) EXPECT_NEAR(picture->pixels[i], darkRed[i], 3) << i;
    }
}

long mostMemory() {  // the most memory that the process has used until now, in KB
    rusage use;
    getrusage(RUSAGE_SELF, &use);
    return use.ru_maxrss;
}
TEST(PortraitFromTheWeb, LongTextsInItsFileDoNotFillTheMemory) {
    const std::string text(7'900'000, 'a');
    std::string packed(compressBound(text.size()), '\0');
    uLongf size = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(text.data()), text.size());
    const std::string chunk = std::string("zTXtComment\0\0", 13) + packed.substr(0, size);
    const auto number = [](uint32_t value) {
        return std::string{char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
    };
    const std::string whole =
        number(uint32_t(chunk.size() - 4)) + chunk +
        number(uint32_t(crc32(0, reinterpret_cast<const Bytef*>(chunk.data()), uInt(chunk.size()))));
    std::string png = Picture{20, 10, Pixels(800, 200)}.toPng();
    for (int i = 0; i < 100; ++i) png.insert(33, whole);  // after the header, which contains the size of the picture

    const long before = mostMemory();
    const auto picture = Picture::portrait(png);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->pixels, Pixels(800, 200));
    EXPECT_LT(mostMemory() - before, 100'000);
}

}  // namespace
