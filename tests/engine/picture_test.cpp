#include "engine/Picture.h"

#include <gtest/gtest.h>
#include <jpeglib.h>

namespace {

// One that sharpens while it loads, and repeats its last step so often.
std::string sharpening(int side, int repeated) {
    jpeg_compress_struct writer;
    jpeg_error_mgr error;
    writer.err = jpeg_std_error(&error);
    jpeg_create_compress(&writer);
    unsigned char* bytes = nullptr;
    unsigned long length = 0;
    jpeg_mem_dest(&writer, &bytes, &length);
    writer.image_width = writer.image_height = JDIMENSION(side);
    writer.input_components = 3, writer.in_color_space = JCS_RGB;
    jpeg_set_defaults(&writer);
    jpeg_simple_progression(&writer);
    jpeg_start_compress(&writer, TRUE);
    std::vector<JSAMPLE> row(size_t(side) * 3, 200);
    for (JSAMPROW start = row.data(); writer.next_scanline < writer.image_height;)
        jpeg_write_scanlines(&writer, &start, 1);
    jpeg_finish_compress(&writer);
    std::string picture(reinterpret_cast<const char*>(bytes), length);
    jpeg_destroy_compress(&writer);
    std::free(bytes);
    const std::string end = picture.substr(picture.size() - 2), last = picture.substr(picture.rfind("\xff\xda"));
    picture.resize(picture.size() - 2);
    while (repeated--) picture += last.substr(0, last.size() - 2);
    return picture + end;
}
TEST(PortraitFromTheWeb, IsTakenWhereItIsSmallAndQuicklyUnpacked) {
    const auto isTaken = [](int side, int repeated) {
        return Picture::portrait(sharpening(side, repeated)).has_value();
    };
    EXPECT_TRUE(isTaken(640, 0));
    EXPECT_TRUE(isTaken(640, 5));
    EXPECT_FALSE(isTaken(640, 5000));
    EXPECT_FALSE(isTaken(4096, 0));
}

}  // namespace
