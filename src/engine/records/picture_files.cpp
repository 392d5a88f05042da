#include "picture_files.hpp"

#include <png.h>

#include <csetjmp>
#include <cstdio>
#include <stdexcept>

// jpeglib.h needs <cstdio> before it.
#include <jpeglib.h>

namespace engine {

static void checkSize(const Pixels& picture) {
    const bool fits = picture.Bytes.size() == std::size_t(picture.Width) * picture.Height * 4;
    if (picture.Width < 1 || picture.Height < 1 || !fits) throw std::invalid_argument("this is no whole picture");
}

std::string EncodePng(const Pixels& picture) {
    checkSize(picture);
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = picture.Width;
    image.height = picture.Height;
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, picture.Bytes.data(), 0, nullptr))
        throw std::runtime_error(std::string("the picture cannot become a PNG: ") + image.message);
    bytes.resize(size);
    return bytes;
}

namespace {

// The library reports an error by a jump, so what has to be freed lives outside the function that it jumps to.
struct JpegWriter {
    jpeg_compress_struct Info{};
    jpeg_error_mgr Errors{};
    std::jmp_buf OnError{};
    unsigned char* Bytes = nullptr;
    unsigned long Size = 0;

    ~JpegWriter() {
        jpeg_destroy_compress(&Info);
        std::free(Bytes);
    }

    bool Write(const Pixels& picture, int quality) {
        Info.err = jpeg_std_error(&Errors);
        Info.client_data = this;
        Errors.error_exit = [](j_common_ptr info) {
            std::longjmp(static_cast<JpegWriter*>(info->client_data)->OnError, 1);
        };
        if (setjmp(OnError)) return false;
        jpeg_create_compress(&Info);
        jpeg_mem_dest(&Info, &Bytes, &Size);
        Info.image_width = picture.Width;
        Info.image_height = picture.Height;
        Info.input_components = 4;
        Info.in_color_space = JCS_EXT_RGBX;
        jpeg_set_defaults(&Info);
        jpeg_set_quality(&Info, quality, TRUE);
        jpeg_start_compress(&Info, TRUE);
        while (Info.next_scanline < Info.image_height) {
            JSAMPROW row = const_cast<JSAMPROW>(&picture.Bytes[std::size_t(Info.next_scanline) * picture.Width * 4]);
            jpeg_write_scanlines(&Info, &row, 1);
        }
        jpeg_finish_compress(&Info);
        return true;
    }
};

}

std::string EncodeJpeg(const Pixels& picture, int quality) {
    checkSize(picture);
    JpegWriter writer;
    if (!writer.Write(picture, quality)) throw std::runtime_error("the picture cannot become a JPEG");
    return {writer.Bytes, writer.Bytes + writer.Size};
}

}
