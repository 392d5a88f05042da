/*
 * Tests how encoded pictures become RGBA pixels. Small PNG and JPEG files are made in memory with
 * SDL_image, or with the engine's own encoders, and handed to the decoder, whose size, colours and
 * opacity are then checked. Damaged or oversized files are derived from valid ones by cutting,
 * patching or appending bytes, and must end in an exception. SVG drawing is checked at the edge of
 * a coloured shape.
 */
#include "engine/device/pictures.hpp"

#include <SDL2/SDL_image.h>
#include <gtest/gtest.h>

#include "engine/records/picture_files.hpp"

using namespace engine;

// The bytes of a file with a red picture.
static std::string picture(int width, int height, int (*save)(SDL_Surface*, SDL_RWops*)) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(surface, nullptr, SDL_MapRGBA(surface->format, 255, 0, 0, 255));
    // SDL_RWFromMem cannot grow its memory, so the buffer has a megabyte from the start and is cut
    // to the written length afterwards.
    std::string bytes(1 << 20, '\0');
    SDL_RWops* file = SDL_RWFromMem(bytes.data(), bytes.size());
    save(surface, file);
    // The position after saving is the length of the file. It can be read here because the save
    // functions get 0 as their freesrc argument and so leave the stream open.
    bytes.resize(SDL_RWtell(file));
    SDL_RWclose(file);
    SDL_FreeSurface(surface);
    return bytes;
}
static std::string png(int width, int height) {
    return picture(width, height, [](auto* surface, auto* file) { return IMG_SavePNG_RW(surface, file, 0); });
}
static std::string jpeg(int width, int height) {
    return picture(width, height, [](auto* surface, auto* file) { return IMG_SaveJPG_RW(surface, file, 0, 90); });
}

TEST(Pictures, ComeBackFromWhatTheEngineEncodes) {
    DevicePictureDecoder decoder;
    // The second pixel is half transparent, so the exact comparison also shows that PNG keeps
    // opacity.
    const Pixels small{2, 2, {255, 0, 0, 255, 0, 255, 0, 128, 0, 0, 255, 255, 9, 9, 9, 255}};
    EXPECT_EQ(decoder.Decode(EncodePng(small)).Bytes, small.Bytes);
    const Pixels red = decoder.Decode(png(30, 20)), lossy = decoder.Decode(EncodeJpeg(red));
    ASSERT_EQ(lossy.Bytes.size(), red.Bytes.size());
    // JPEG loses detail, hence the margin of 3 for a byte. It stores no opacity, so the decoder
    // has to supply the 255.
    for (std::size_t at = 0; at < red.Bytes.size(); ++at) ASSERT_NEAR(lossy.Bytes[at], red.Bytes[at], 3);
    EXPECT_THROW(EncodeJpeg({2, 2, {}}), std::invalid_argument);
}

TEST(Pictures, AreReadFromPngAndJpeg) {
    DevicePictureDecoder decoder;
    for (const std::string& file : {png(30, 20), jpeg(30, 20)}) {
        const Pixels pixels = decoder.Decode(file);
        EXPECT_EQ(pixels.Width, 30);
        EXPECT_EQ(pixels.Height, 20);
        ASSERT_EQ(pixels.Bytes.size(), 30u * 20 * 4);
        EXPECT_GT(pixels.Bytes[0], 250);
        EXPECT_LT(pixels.Bytes[1], 5);
        EXPECT_EQ(pixels.Bytes[3], 255);
    }
}

TEST(Pictures, AreRefusedWhenTheyAreBrokenOrTooLarge) {
    DevicePictureDecoder decoder;
    std::string hugePng = png(2, 2), hugeJpeg = jpeg(2, 2);
    // The width of a PNG starts at byte 16, after 8 bytes of signature and 8 of chunk length and
    // type. Big-endian 00 01 00 00 makes it 65536. The explicit length 4 is needed because the
    // text contains zero bytes.
    hugePng.replace(16, 4, std::string("\x00\x01\x00\x00", 4));
    // In a JPEG the frame marker FF C0 is followed by two bytes of length and one of precision, so
    // height and width start at offset 5. Both become 65535.
    hugeJpeg.replace(hugeJpeg.find("\xFF\xC0") + 5, 4, "\xFF\xFF\xFF\xFF");
    // The 18 bytes of a PNG end within its width, while 60 bytes hold the full header but not the
    // pixels. The JPEGs filled with 1000 equal bytes contain no frame marker, so a search for it
    // must end with the data. In the last case the picture is tiny and the file itself is too
    // long.
    const std::map<std::string, std::string> files{{"empty", ""},
                                                   {"text", "<html>not found</html>"},
                                                   {"head of a PNG", png(30, 20).substr(0, 18)},
                                                   {"half a PNG", png(300, 200).substr(0, 60)},
                                                   {"head of a JPEG", "\xFF\xD8\xFF\xE0"},
                                                   {"JPEG without a frame", "\xFF\xD8" + std::string(1000, '\xFF')},
                                                   {"JPEG with endless segments", "\xFF\xD8" + std::string(1000, '\0')},
                                                   {"huge PNG", hugePng},
                                                   {"huge JPEG", hugeJpeg},
                                                   {"many bytes", png(2, 2) + std::string(9 << 20, 'x')}};
    for (const auto& [what, bytes] : files) EXPECT_THROW(decoder.Decode(bytes), std::exception) << what;
}

TEST(Pictures, AreDrawnFromSvgInTheWantedSize) {
    const Pixels pixels = DevicePictureDecoder().DrawSvg(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4" viewBox="0 0 4 4"><rect width="2" height="4" fill="#FF0000"/></svg>)",
        {8, 2});
    ASSERT_EQ(pixels.Bytes.size(), 8u * 2 * 4);
    // The red rectangle covers the left half, so in a width of 8 it ends at column 4. Column 3 of
    // the first row is opaque, column 4 is clear.
    EXPECT_EQ(pixels.Bytes[3 * 4 + 3], 255);
    EXPECT_EQ(pixels.Bytes[4 * 4 + 3], 0);
}
