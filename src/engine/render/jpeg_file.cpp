#include "engine/render/jpeg_file.h"

#include "engine/base/error.h"

#include <csetjmp>
#include <cstdio>
#include <cstdlib>
#include <jpeglib.h>

namespace Lib::Engine
{

namespace
{

constexpr unsigned largestSide = 4096;
constexpr int quality = 80;

// The library reports by a call that must not return.
struct Complaints : jpeg_error_mgr
{
    Complaints()
    {
        jpeg_std_error(this);
        error_exit = [](j_common_ptr coder) {
            auto& self = *static_cast<Complaints*>(coder->err);
            self.format_message(coder, self.Text);
            std::longjmp(self.Back, 1);
        };
        // a warning is about damaged data, which it would make up
        emit_message = [](j_common_ptr coder, int level) {
            if (level < 0)
                coder->err->error_exit(coder);
        };
    }

    // The work may have no locals with destructors.
    bool Succeeds(const auto& work)
    {
        if (setjmp(Back) != 0)
            return false;
        work();
        return true;
    }

    std::jmp_buf Back;
    char Text[JMSG_LENGTH_MAX] = "It is too large.";
};

JSAMPROW RowFromTop(const JpegPicture& picture, unsigned row)
{
    auto* first = &picture.Pixels[std::size_t(picture.Height - 1 - row) * picture.Width];
    return reinterpret_cast<JSAMPROW>(const_cast<Color32*>(first));
}

}

JpegPicture ReadJpeg(std::string_view bytes)
{
    JpegPicture picture;
    Complaints complaints;
    jpeg_decompress_struct coder{};
    coder.err = &complaints;
    const bool isRead = complaints.Succeeds([&] {
        jpeg_create_decompress(&coder);
        jpeg_mem_src(&coder, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
        jpeg_read_header(&coder, true);
        if (coder.image_width > largestSide || coder.image_height > largestSide)
            return;
        coder.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&coder);
        picture.Width = int(coder.output_width), picture.Height = int(coder.output_height);
        picture.Pixels.resize(std::size_t(picture.Width) * picture.Height);
        while (coder.output_scanline < coder.output_height)
        {
            auto row = RowFromTop(picture, coder.output_scanline);
            jpeg_read_scanlines(&coder, &row, 1);
        }
    });
    jpeg_destroy_decompress(&coder);
    if (!isRead || picture.Pixels.empty())
        throw FormatError(complaints.Text);
    return picture;
}

std::string WriteJpeg(const JpegPicture& picture)
{
    if (std::ssize(picture.Pixels) != std::int64_t(picture.Width) * picture.Height)
        throw ArgumentError("The picture has another number of pixels than its size says.");

    unsigned char* bytes = nullptr;
    unsigned long length = 0;
    Complaints complaints;
    jpeg_compress_struct coder{};
    coder.err = &complaints;
    const bool isWritten = complaints.Succeeds([&] {
        jpeg_create_compress(&coder);
        jpeg_mem_dest(&coder, &bytes, &length);
        coder.image_width = picture.Width, coder.image_height = picture.Height;
        coder.input_components = 4, coder.in_color_space = JCS_EXT_RGBA;
        jpeg_set_defaults(&coder);
        jpeg_set_quality(&coder, quality, true);
        jpeg_start_compress(&coder, true);
        while (coder.next_scanline < coder.image_height)
        {
            auto row = RowFromTop(picture, coder.next_scanline);
            jpeg_write_scanlines(&coder, &row, 1);
        }
        jpeg_finish_compress(&coder);
    });
    jpeg_destroy_compress(&coder);
    const std::unique_ptr<unsigned char, void (*)(void*)> owner(bytes, std::free);
    if (!isWritten)
        throw ArgumentError(complaints.Text);
    return {reinterpret_cast<const char*>(bytes), length};
}

}
