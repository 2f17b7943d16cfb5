/*
 * Writes, checks and reads packs: a head, an index and then the bytes of all files in one, with
 * everything behind the head optionally gzipped. Single files are read by offset, which needs the
 * open form, so PackFile::Open inflates a compressed pack into memory and UnpackPack writes the
 * open form to disk. Both go through ReadContent, which passes the content piece by piece through
 * a running checksum to a sink.
 */
#include "engine/assets/pack_file.h"

#include "engine/assets/gzip.h"
#include "engine/base/error.h"
#include "engine/base/files.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <fcntl.h>
#include <functional>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

namespace Lib::Engine
{

// Owns a file descriptor, hence no copies. When opening failed it holds a negative one: Length
// then gives 0 and Read gives false, so a missing file shows as a pack without a valid head.
class PackFile::Handle
{
public:
    explicit Handle(int file) : _file(file) {}
    explicit Handle(const std::filesystem::path& path) : _file(open(path.c_str(), O_RDONLY | O_CLOEXEC)) {}
    Handle(const Handle&) = delete;
    ~Handle()
    {
        if (_file >= 0)
            close(_file);
    }

    std::size_t Length() const
    {
        struct stat status{};
        return fstat(_file, &status) == 0 ? static_cast<std::size_t>(status.st_size) : 0;
    }

    // false when the file ends before
    bool Read(std::size_t offset, std::span<char> into) const
    {
        // pread may bring fewer bytes than asked for, so it is repeated until the span is full; 0
        // means the end of the file. It leaves the descriptor's position alone, so reads do not
        // disturb each other.
        while (!into.empty())
        {
            const auto count = pread(_file, into.data(), into.size(), static_cast<off_t>(offset));
            if (count < 0 && errno == EINTR)
                continue;
            if (count <= 0)
                return false;
            offset += static_cast<std::size_t>(count);
            into = into.subspan(static_cast<std::size_t>(count));
        }
        return true;
    }

    bool Append(std::string_view bytes) const { return WriteAll(_file, bytes); }

private:
    int _file;
};

namespace
{

using Handle = PackFile::Handle;

// gets the pieces in order, and answers whether it wants more
using Sink = std::function<bool(std::string_view piece)>;

constexpr std::size_t headLength = 5;
constexpr std::size_t numberLength = 4;
constexpr std::size_t pieceLength = 1 << 14; // stays in the processor's cache

// far above any real one: a damaged or hostile file must fill neither disk nor memory
constexpr std::size_t mostBytes = std::size_t{1} << 30;
constexpr std::size_t longestIndex = std::size_t{1} << 24;

// The fifth byte tells the form: 0 for open, 1 for compressed.
std::string HeadOf(PackForm form) { return std::string("PACK") + static_cast<char>(form == PackForm::Compressed); }

std::optional<PackForm> FormOf(const Handle& file)
{
    std::string head(headLength, 0);
    if (file.Read(0, head))
        for (auto form : {PackForm::Open, PackForm::Compressed})
            if (head == HeadOf(form))
                return form;
    return {};
}

std::string BytesOf(std::size_t number)
{
    std::string bytes;
    // Lowest byte first on any machine: 300 becomes 2C 01 00 00.
    for (std::size_t i = 0; i < numberLength; ++i)
        bytes += static_cast<char>(number >> 8 * i & 0xff);
    return bytes;
}

// Cuts it off the front.
std::optional<std::size_t> TakeNumber(std::string_view& bytes)
{
    if (bytes.size() < numberLength)
        return {};
    std::size_t number = 0;
    // The cast to an unsigned byte comes first, because a negative char would set all the higher
    // bits.
    for (std::size_t i = 0; i < numberLength; ++i)
        number |= std::size_t{static_cast<std::uint8_t>(bytes[i])} << 8 * i;
    bytes.remove_prefix(numberLength);
    return number;
}

// with its length in front
std::string IndexOf(const PackFiles& files)
{
    // Each entry is path length, path and file length; "a.txt" with 3 bytes takes 4 + 5 + 4 = 13.
    // Offsets are not stored: ReadIndex adds up the lengths, so the files' bytes must follow in
    // this same order.
    std::string index;
    for (auto& [path, bytes] : files)
        index += BytesOf(path.size()) + path + BytesOf(bytes.size());
    return BytesOf(index.size()) + index;
}

std::string OpenFormOf(const PackFiles& files)
{
    auto whole = HeadOf(PackForm::Open) + IndexOf(files);
    auto length = whole.size();
    for (auto& [path, bytes] : files)
        length += bytes.size();
    whole.reserve(length);
    for (auto& [path, bytes] : files)
        whole += bytes;
    return whole;
}

std::uint32_t Checksum(std::uint32_t before, std::string_view bytes)
{
    // Given the sum so far, crc32_z continues it, so pieces yield the same result as the whole
    // text; a new sum starts from 0.
    return static_cast<std::uint32_t>(crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

bool ReadBehindHead(const Handle& file, const Sink& sink)
{
    std::string piece;
    // The last piece is shorter, and the step uses its real size. Without any content the sink is
    // never called and the answer is true.
    for (std::size_t at = headLength, length = file.Length(); at < length; at += piece.size())
    {
        piece.resize(std::min(pieceLength, length - at));
        if (!file.Read(at, piece) || !sink(piece))
            return false;
    }
    return true;
}

bool Inflate(const Handle& file, const Sink& sink)
{
    // Adding 16 to the window bits makes zlib expect a gzip header and trailer.
    constexpr int gzipWindow = 16 + MAX_WBITS;
    z_stream stream{};
    if (inflateInit2(&stream, gzipWindow) != Z_OK)
        return false;
    // Frees zlib's state on every way out.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> ends(&stream, &inflateEnd);

    int state = Z_OK;
    std::string made(pieceLength, 0);
    auto take = [&](std::string_view piece) {
        stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(piece.data()));
        stream.avail_in = static_cast<uInt>(piece.size());
        // One piece of input can yield many of output. A full buffer means that more may be
        // waiting, so inflate is called again; if nothing was left, it answers Z_BUF_ERROR, which
        // is no fault here.
        do
        {
            stream.next_out = reinterpret_cast<Bytef*>(made.data());
            stream.avail_out = static_cast<uInt>(made.size());
            state = inflate(&stream, Z_NO_FLUSH);
            const bool isSound = state == Z_OK || state == Z_STREAM_END || state == Z_BUF_ERROR;
            if (!isSound || stream.total_out > mostBytes || !sink({made.data(), made.size() - stream.avail_out}))
                return false;
        } while (stream.avail_out == 0 && state != Z_STREAM_END);
        // Input left over lies behind the end of the gzip stream, and such a pack is refused.
        return stream.avail_in == 0;
    };
    // A file that was cut off inflates without complaint up to its last byte; only the missing
    // stream end gives it away.
    return ReadBehindHead(file, take) && state == Z_STREAM_END;
}

// False when it is damaged or has another checksum, which shows only after the last piece.
bool ReadContent(const Handle& file, PackForm form, std::uint32_t crc, const Sink& sink)
{
    std::uint32_t found = 0;
    auto count = [&](std::string_view piece) {
        found = Checksum(found, piece);
        return sink(piece);
    };
    // The sum covers the content as it is when inflated, so both forms of a pack share one
    // checksum, the one PackChecksum gives. A crc of 0 skips the comparison.
    const bool isWhole = form == PackForm::Open ? ReadBehindHead(file, count) : Inflate(file, count);
    return isWhole && (crc == 0 || found == crc);
}

// for a pack that is used where it lies, but compressed
std::unique_ptr<Handle> OpenFormInMemory(const Handle& file, std::uint32_t crc)
{
    // The file has no place on disk and vanishes when its descriptor is closed.
    auto open = std::make_unique<Handle>(memfd_create("pack", MFD_CLOEXEC));
    auto append = [&](std::string_view piece) { return open->Append(piece); };
    // ReadContent leaves the head out, but ReadIndex counts its offsets from the start of the
    // file, so an open head is written first.
    const bool isWhole = append(HeadOf(PackForm::Open)) && ReadContent(file, PackForm::Compressed, crc, append);
    return isWhole ? std::move(open) : nullptr;
}

}

std::string WritePack(const PackFiles& files, PackForm form)
{
    auto open = OpenFormOf(files);
    if (form == PackForm::Open)
        return open;
    // The head stays uncompressed, so that FormOf can tell the form before anything is inflated.
    const auto content = std::string_view(open).substr(headLength);
    const auto packed =
        Gzip({reinterpret_cast<const std::uint8_t*>(content.data()), content.size()}, GzipLevel::Smallest);
    return HeadOf(form).append(packed.begin(), packed.end());
}

std::uint32_t PackChecksum(const PackFiles& files)
{
    // Index first, then the files in their given order, as OpenFormOf lays them out; this saves
    // building the whole pack.
    auto sum = Checksum(0, IndexOf(files));
    for (auto& [path, bytes] : files)
        sum = Checksum(sum, bytes);
    return sum;
}

bool UnpackPack(const std::filesystem::path& from, const std::filesystem::path& to, std::uint32_t crc)
{
    const Handle file(from);
    const auto form = FormOf(file);
    if (!form)
        return false;

    // Process id and counter keep two unpackings to the same target from writing into one part
    // file.
    static std::atomic<int> count = 0;
    struct Unfinished
    {
        // Removes the part file on failure. After the move the name no longer exists, and unlink
        // has nothing to do.
        ~Unfinished() { unlink(Path.c_str()); }
        std::string Path;
    } const part{to.string() + "." + std::to_string(getpid()) + "-u" + std::to_string(++count) + ".part"};

    OutputFile open(part.Path, OpenMode::Truncate);
    auto write = [&](std::string_view piece) { return open.Write(piece), true; };
    write(HeadOf(PackForm::Open));
    // A wrong checksum shows only when everything is written, so the target is not touched before
    // this has succeeded.
    if (!ReadContent(file, *form, crc, write))
        return false;
    // callers delete the other form then
    open.FlushToDisk();
    open.Close();
    Files::Move(part.Path, to);
    return true;
}

PackFile::PackFile(std::filesystem::path path, std::unique_ptr<Handle> file)
    : _path(std::move(path)),
      _file(std::move(file))
{}

PackFile::~PackFile() = default;

std::shared_ptr<const PackFile> PackFile::Open(const std::filesystem::path& path, std::uint32_t crc)
{
    auto file = std::make_unique<Handle>(path);
    const auto form = FormOf(*file);
    // A compressed pack is read whole in any case. An open one is read through only when a crc is
    // given, with a sink that keeps nothing.
    if (form == PackForm::Compressed)
        file = OpenFormInMemory(*file, crc);
    else if (!form || (crc != 0 && !ReadContent(*file, *form, crc, [](auto) { return true; })))
        file = nullptr;
    if (!file)
        return nullptr;

    auto pack = std::make_shared<PackFile>(path, std::move(file));
    return pack->ReadIndex() ? pack : nullptr;
}

bool PackFile::ReadIndex()
{
    std::string number(numberLength, 0);
    std::string_view rest = number;
    const auto length = _file->Read(headLength, number) ? TakeNumber(rest) : std::nullopt;
    // The limit is tested before the resize, so a damaged length cannot claim huge amounts of
    // memory.
    if (!length || *length > longestIndex)
        return false;
    // The views taken in the loop point into this text, so it gets its full size first and must
    // not change afterwards.
    _indexText.resize(*length);
    if (!_file->Read(headLength + numberLength, _indexText))
        return false;

    // The first file starts behind the index: with 13 bytes of index at 5 + 4 + 13 = 22, and if it
    // has 3 bytes, the next one starts at 25.
    auto offset = headLength + numberLength + *length;
    for (rest = _indexText; !rest.empty();)
    {
        const auto pathLength = TakeNumber(rest);
        if (!pathLength || *pathLength > rest.size())
            return false;
        const auto path = rest.substr(0, *pathLength);
        rest.remove_prefix(*pathLength);
        const auto fileLength = TakeNumber(rest);
        if (!fileLength)
            return false;
        _index.push_back({path, offset, *fileLength});
        offset += *fileLength;
    }
    // a damaged one may have lost its order
    std::ranges::sort(_index, {}, &Entry::Path);
    _index.shrink_to_fit();
    // The lengths must add up to exactly the end of the file, so a pack with bytes missing or
    // added is refused.
    return offset == _file->Length();
}

std::vector<std::string> PackFile::List() const
{
    std::vector<std::string> paths;
    for (auto& entry : _index)
        paths.emplace_back(entry.Path);
    return paths;
}

std::optional<std::string> PackFile::Read(const std::string& path) const
{
    // The binary search relies on the sorting in ReadIndex. It finds the first path that is not
    // less, which may be another one, hence the comparison.
    const auto found = std::ranges::lower_bound(_index, path, {}, &Entry::Path);
    if (found == _index.end() || found->Path != path)
        return {};
    std::string bytes(found->Length, 0);
    // The length was checked when the pack was opened, so a failure here is an error of the file
    // and throws; an empty answer is kept for unknown paths.
    if (!_file->Read(found->Offset, bytes))
        throw IoError("A content pack ends before its file " + path, _path.string());
    return bytes;
}

}
